#pragma once

#include <wx/string.h>

#include <cstdint>
#include <optional>

/// The way from the application model to a connected ECU.
///
/// Model code (undo, defaults, presets) changes the main memory map's images and then asks the writer to
/// send what changed. The link implements it; tests put a recorder in its place. Each operation is true
/// only when the ECU confirmed what was sent.
class EcuWriter {
public:
    virtual ~EcuWriter() = default;

    /// An ECU is connected that runs on the map's values. A write that fails then leaves it on others than
    /// the screen shows, and the user must hear of it. Otherwise nothing is sent and nobody needs to be told:
    /// there is no connection, or a locked ECU that keeps its values to itself.
    virtual bool runsProject() const = 0;
    /// The identity (`ecuIdentity`) of the ECU that sends live data, whether it runs on these values or not.
    virtual std::optional<wxString> carInSight() const { return {}; }
    /// By a live frame that is newer than this call.
    virtual bool isEngineRunning() { return false; }

    virtual bool writeVariables(int byteOffset, int byteCount) = 0;
    virtual bool writeTables(int byteOffset, int byteCount) = 0;
    virtual bool writeInitMask(std::uint32_t mask) = 0;
};
