#pragma once

#include "Core/link/firmwareInfo.h"
#include "Foundation/helpers/runMode.h"
#include "Project/files/secretBytes.h"

#include <optional>
#include <vector>

/// What the connection wants to know from the user. He may take his time: behind it the engine is watched.
struct LinkQuestion {
    enum class Field { none, name, password };

    wxString text;
    std::vector<wxString> answers; ///< as buttons; an empty one has none
    Field field = Field::none;     ///< a line to type in, too
    wxString proposal = {};        ///< that stands there
    bool operator==(const LinkQuestion&) const = default;
};

struct LinkAnswer {
    int choice = 0; ///< index in `LinkQuestion::answers`
    wxString typed = {};
    SecretBytes key = SecretBytes(0); ///< of the password, which is typed nowhere else
};

/// The program around the connection: it asks the user and keeps the windows in step.
///
/// The connection calls it from its ticks, on the GUI thread. In tests a scripted host stands here.
class ConnectionHost {
public:
    virtual ~ConnectionHost() = default;

    /// A dialog, a progress window or a popup menu is open, or the user is typing: no values, definitions or
    /// windows are replaced now.
    virtual bool isUserBusy() const = 0;

    /// Shows the question in place of the one before, unless it is there already, and returns at once. So
    /// whoever asks goes on asking, until he gets the answer.
    virtual std::optional<LinkAnswer> ask(const LinkQuestion& question) = 0;
    /// The ECU has gone, or the question has settled itself.
    virtual void withdrawQuestion() = 0;
    /// Something about the ECU that the user has to look after. Nobody waits until he has read it.
    virtual void warn(const wxString& text) = 0;
    /// Something to remember. It stands where the questions do, behind them, until the user has read it.
    virtual void remind(const wxString& text) = 0;

    /// The name of the device that this ECU is; empty for one that was never connected before. `serial` is
    /// what its converter says.
    virtual wxString deviceName(const wxString& serial, const eFirmwareInfo& ecu) const = 0;
    /// Makes it the current device. A new one gets this name; false when it cannot be one. That of another
    /// device it gets only with `replacesOther`, and with its folder.
    virtual bool selectDevice(const wxString& serial, const eFirmwareInfo& ecu, const wxString& newName,
                              bool replacesOther) = 0;
    virtual bool isDevice(const wxString& name) const = 0;

    /// The loaded definitions do not fit this ECU: `eCommunication::firmware` has its record.
    virtual bool needsDefinitionSwitch(int firmwareVersion) const = 0;
    /// Loads the definitions of this firmware; if it is another version, the project then holds their
    /// defaults. False when they cannot be loaded: those in use stay, with their values.
    virtual bool setFirmwareVersion(int firmwareVersion) = 0;
    /// The same for the live channels alone: the project and its definition stay as they are.
    virtual bool setLiveVersion(int firmwareVersion) = 0;
    virtual int liveVersion() const = 0;

    /// Starts the program of the ECU's edition in place of this one.
    virtual void startEdition(Edition edition) = 0;
    /// Lets the user replace the ECU's firmware, as soon as the present event is over.
    virtual void upgradeFirmware() = 0;

    /// `eCommunication::state` changed, perhaps with other values in the project: windows and commands
    /// follow.
    virtual void linkChanged() = 0;
    /// At the end of each tick, every 15 ms while connected: command states, status bar, alarms.
    virtual void ticked() = 0;
};
