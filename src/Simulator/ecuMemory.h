#pragma once

#include "Core/link/wireFormat.h"
#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <array>
#include <cstdint>
#include <span>
#include <vector>

/// What the simulated ECU remembers: the two images in RAM and in flash, the EEPROM and the logbook.
///
/// The RAM images belong to whoever describes the firmware's memory. EEPROM that was never written holds
/// 0xFF. Everything else can live in a state file, so that an ECU is the same one the next time it is
/// started:
///
///     "QSIM" | firmware version × 1000 (2) | firmware erased (1) | 0 (1) | sizes of the images (2 + 2)
///     variables | tables | EEPROM | logbook | check of all before (2)
class EcuMemory {
public:
    static constexpr int passwordPage = 56;
    static constexpr std::uint8_t passwordMarker = 0x5A;
    static constexpr int keySize = 16;

    explicit EcuMemory(const wxString& stateFile = {}) : m_stateFile(stateFile) { m_eeprom.fill(0xFF); }

    /// Starts with a firmware: its images in RAM also become those in flash.
    void install(int firmwareVersion, std::span<std::uint8_t> variables, std::span<std::uint8_t> tables);

    std::span<std::uint8_t> variables() { return m_variables; }
    std::span<std::uint8_t> tables() { return m_tables; }
    int firmwareVersion() const { return m_firmwareVersion; } ///< × 1000

    /// The flash was erased for a firmware that has not come whole: only the bootloader runs.
    bool isFirmwareErased() const { return m_firmwareErased; }
    void eraseFirmware() { m_firmwareErased = true; }

    void copyFlashToRam();
    void copyRamToFlash();

    std::span<std::uint8_t> eepromPage(int page) {
        return std::span(m_eeprom).subspan(page * eepromPageSize, eepromPageSize);
    }
    bool hasPassword() { return eepromPage(passwordPage)[keySize] == passwordMarker; }
    bool isPassword(std::span<const std::uint8_t> key);

    std::array<std::uint8_t, 32> logbook{};

    /// For tests: variables and tables in RAM, the same in flash, and the EEPROM, as five hexadecimal words.
    wxString dump() const;

    /// Writes the state file, if there is one.
    Result<void> save() const;

    struct Saved {
        int firmwareVersion = 0;
        std::vector<std::uint8_t> content;
    };
    /// The firmware version comes first, because it tells which definition to install before the rest can be
    /// taken over. Nothing when there is no state file yet.
    Result<std::optional<Saved>> readSaved() const;
    Result<void> restore(const Saved& saved);

private:
    wxString m_stateFile;
    int m_firmwareVersion = 0;
    bool m_firmwareErased = false;
    std::span<std::uint8_t> m_variables;
    std::span<std::uint8_t> m_tables;
    std::vector<std::uint8_t> m_flashVariables;
    std::vector<std::uint8_t> m_flashTables;
    std::array<std::uint8_t, eepromPageCount * eepromPageSize> m_eeprom;
};
