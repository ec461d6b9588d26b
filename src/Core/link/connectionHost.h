#pragma once

#include "Core/link/communication.h"
#include "Project/files/secretBytes.h"

#include <optional>

/// Why the client does not connect to an ECU that has answered.
enum class Refusal {
    otherEdition,       ///< the program has to be started for the other edition
    newerThanClient,    ///< only a newer client knows this firmware
    olderThanSupported, ///< the firmware must be upgraded first
    noDefinitions,      ///< the client has no definition files for this firmware
    unfinishedUpgrade,  ///< only the bootloader runs, or the project has not come back
    projectNotWritten   ///< the project that the user chose did not reach the ECU whole
};

/// Which values a new connection keeps when the ECU and the open project differ.
enum class ImageChoice { ecu, project, neither };

/// The program around the connection: it answers for the user and keeps the windows in step.
///
/// The connection calls it from its ticks, on the GUI thread. Questions may run an event loop of their own;
/// at most live frames are taken meanwhile. In tests a scripted host stands here.
class ConnectionHost {
public:
    virtual ~ConnectionHost() = default;

    /// A dialog, a progress window or a popup menu is open, or the user is typing. A new connection takes the
    /// keyboard, may ask, and may replace definitions and windows, so it waits until he is done.
    virtual bool isUserBusy() const = 0;
    /// Whether he is typing: nothing may change under his fingers then.
    virtual bool isUserTyping() const = 0;

    /// Tells the user, and offers what helps: the program of the other edition.
    /// Afterwards the port is left alone until the ECU was unplugged; only a project that was not written is
    /// tried again.
    virtual void refuse(Refusal reason, const eFirmwareInfo& ecu) = 0;
    /// The same where a firmware upgrade helps. True when one was begun: the link has let go of the ECU then,
    /// which is looked for anew.
    virtual bool offerUpgrade(Refusal reason) = 0;

    /// Whether this ECU was never connected before, so that `selectDevice` asks for its name.
    virtual bool isNewDevice(const wxString& serial, const eFirmwareInfo& ecu) = 0;
    /// An ECU is about to be connected: it becomes the current device. `serial` is what its converter says.
    virtual void selectDevice(const wxString& serial, const eFirmwareInfo& ecu) = 0;

    /// The loaded definitions do not fit this ECU: `eCommunication::firmware` has its record.
    virtual bool needsDefinitionSwitch(int firmwareVersion) const = 0;
    /// Loads the definitions of this firmware; if it is another version, the project then holds their
    /// defaults. False when they cannot be loaded: those in use stay, with their values.
    virtual bool setFirmwareVersion(int firmwareVersion) = 0;
    /// The same for the live channels alone: a locked ECU leaves the project and its definition as they are.
    virtual bool setLiveVersion(int firmwareVersion) = 0;

    /// The key (`hexToKeyBytes`) of the device password that the user enters; nothing: the connection goes on
    /// read-only. `wrongKeys` tells how many the ECU has refused so far.
    virtual std::optional<SecretBytes> askDevicePassword(int wrongKeys) = 0;

    /// The open project cannot be converted to this ECU's firmware, for this reason. True: the user gives it
    /// up for the ECU's values.
    virtual bool askToDropProject(const wxString& reason) = 0;
    virtual ImageChoice askWhichImagesWin() = 0;

    /// The ECU has gone that is behind the password's question or the last one. It is asked anew when it is
    /// back.
    virtual void dropQuestion() = 0;

    /// Something about the ECU that the user has to look after. Nobody waits until he has read it: live data
    /// and alarms go on.
    virtual void warn(const wxString& text) = 0;

    /// The "Connecting" progress: a step from 1 to `connectionSteps`, or 0 when it is over.
    virtual void showProgress(int step) = 0;

    /// The connection has begun, perhaps with other values in the project: desktops, labels and title follow.
    virtual void connected() = 0;

    /// `eCommunication::state` changed: status bar, explorer and commands follow.
    virtual void linkChanged() = 0;

    /// At the end of each tick, every 15 ms while connected: command states, status bar, alarms.
    virtual void ticked() = 0;
};

constexpr int connectionSteps = 8;
