#pragma once

#include "Foundation/helpers/result.h"

#include <cstdint>

class QorFrame;

/// Loads everything that depends on the ECU's firmware: memory map, configuration tree, live channels and the
/// windows that show them. No other place reads the definition files of the open project.
///
/// After a switch to another version no child window is open, and the memory map holds the defaults. Other
/// features or hardware under the same version leave windows and project alone.
///
/// Project and live channels may be of two versions: the channels are those of an ECU that is only watched,
/// and stay so when it has gone, because its frames are still there. They follow the project again when
/// another project or log is opened.
class DefinitionSwitch {
public:
    explicit DefinitionSwitch(QorFrame& frame);
    ~DefinitionSwitch();

    /// Of the project, × 1000; −1 before the first switch.
    int loadedVersion() const { return m_loadedVersion; }
    /// Of the live channels.
    int liveVersion() const { return m_liveVersion; }

    /// The loaded definitions are not those of this version and of the ECU seen last.
    bool isNeeded(int version) const;

    /// Switches to a version, × 1000. False when nothing had to be done; with `force` everything is loaded
    /// anew. When the definitions cannot be loaded, everything stays as it is.
    Result<bool> switchTo(int version, bool force = false);

    /// The same for the live channels alone; the project stays as it is.
    Result<bool> switchLiveChannels(int version);

    /// `switchTo` for the start of the program: a failure is shown to the user and ends it.
    bool setFirmwareVersion(int version);

    /// Whether the definitions of a version can be loaded. The failure has words for the user.
    Result<void> test(int version) const;

private:
    int liveVersionFor(int projectVersion) const;
    Result<void> loadLiveChannels(int version);

    QorFrame& m_frame;
    int m_loadedVersion = -1;
    int m_liveVersion = -1;
    std::uint8_t m_hardware = 0;
};
