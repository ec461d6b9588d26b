#pragma once

#include "Core/link/carriedProject.h"
#include "Core/link/connectionHost.h"
#include "Foundation/files/documentPaths.h"

class FrameRecorder;
class eLogMap;

/// What a connection works on.
struct ConnectionParts {
    eCommunication& link;
    eMemoryMap& map;
    eLogMap& liveMap;
    FrameRecorder& recorder;
    ConnectionHost& host;
};

/// Lets the engine of an attached ECU be seen. For all else the ECU is not connected yet.
void showEngine(const ConnectionParts& parts, const wxString& logsFolder = documentPaths().logsFolder());

enum class SyncResult {
    connected,
    refused, ///< by the client or the user: the port is left alone
    failed,  ///< the ECU did not answer as it should: worth another try
    lost,    ///< it went while the user was asked, and will come back
    waiting  ///< until its engine stands, which can be watched meanwhile
};

/// Brings the client in step with the ECU that the link has just been attached to: definitions, device
/// password, values, user names, live data.
///
/// The ECU's values replace the client's, unless a project is open (`eMemoryMap::isProjectOpen`). One that
/// equals them stays as it is; otherwise the user chooses. Until then nothing is written to the ECU but what
/// ends the work that another client has left there (abandonedWork.h).
///
/// A locked ECU neither gives nor takes values. Only the live channels become those of its firmware; whatever
/// is open stays.
///
/// When other definitions had to be loaded, `carried` holds the open project as it was before. Unless the
/// result is `connected`, the caller puts it back.
SyncResult synchronise(const ConnectionParts& parts, std::optional<CarriedProject>& carried);

/// Asks for the device password of a locked ECU, up to three times. False when the ECU stopped answering;
/// whether it is open, its record tells.
bool unlockEcu(eCommunication& link, ConnectionHost& host);
