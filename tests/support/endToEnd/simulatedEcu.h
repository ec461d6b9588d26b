#pragma once

#include "support/common/tempFolder.h"

#include <cstdint>
#include <string>
#include <vector>

/// The simulated ECU program, running on a pseudo terminal for as long as this lives.
///
/// A client finds it when its wanted ports are `port()`; a whole program gets them in the environment
/// variable `QOR_ECU_PORT`.
class SimulatedEcu {
public:
    /// Further switches of the program, such as "--pace" or "--password=abc".
    explicit SimulatedEcu(const std::vector<std::string>& switches = {});
    ~SimulatedEcu();
    SimulatedEcu(const SimulatedEcu&) = delete;
    SimulatedEcu& operator=(const SimulatedEcu&) = delete;

    /// Leads to the same ECU after a hang-up, too.
    wxString port() const { return m_folder.path("ecu"); }

    /// Lets it misbehave: "drop=500", "refuse=wvr", "hangup".
    void setFault(const std::string& text);
    /// What its engine does from now on: "idle", "drive", "off".
    void setEngine(const std::string& mode);
    /// How often this command has come. On a busy machine the client may repeat one that was answered late.
    int count(const std::string& letters);

    /// What the ECU holds, whatever the line does.
    struct Memory {
        std::vector<std::uint8_t> variables, tables, flashVariables, flashTables, eeprom;
        bool operator==(const Memory&) const = default;
    };
    Memory memory();

private:
    void send(const std::string& line);
    std::string receiveLine();

    TempFolder m_folder;
    int m_process = -1;
    int m_toEcu = -1;
    int m_fromEcu = -1;
};
