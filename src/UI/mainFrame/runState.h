#pragma once

#include "Application/memoryMap/memoryMap.h"
#include "Core/link/firmwareInfo.h"
#include "Foundation/helpers/runMode.h"

#include <optional>
#include <string>

class QorFrame;

/// What a client that starts itself anew hands on, so that the new one shows what the old one showed: the
/// project with its file name, its marks, its history and what of it is saved, the device, the desktop, the
/// log. All else lies in the user's files.
///
/// It goes from memory to memory, since it may hold what an ECU keeps behind its password. Only the recording
/// lies on the disk, until the new client has read it.
struct RunState {
    int firmwareVersion = 0;
    int liveVersion = 0; ///< of the recorded frames
    eMemoryMap::ProjectState project;
    eFirmwareInfo ecu; ///< seen last
    wxString deviceId;
    int desktop = 0;
    wxString recording; ///< a file with the shown log; empty when there is none
    wxString logName;
    int unsavedFrames = 0;
    wxString liveLogsFolder; ///< of the device whose live frames these are; empty for an opened log

    std::string toBytes() const;
    /// Nothing when these are not the bytes of a state.
    static std::optional<RunState> fromBytes(const std::string& bytes);
};

/// Brings it back into a run that shows no windows yet.
void resumeRun(QorFrame& frame, const RunState& state);

/// Starts the client anew as the same run: see `RunState`. Where the recording cannot be handed on, this
/// client goes on.
void restartClient(QorFrame& frame);

/// Starts the client of the other edition, for which the project means nothing. An unsaved recording goes to
/// the device's logs; whether unsaved values may go, the user was asked.
void restartForEdition(QorFrame& frame, Edition edition);
