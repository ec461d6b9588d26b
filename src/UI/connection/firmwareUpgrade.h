#pragma once

#include <wx/string.h>

class ConnectionHost;
class QorFrame;

/// Replaces the firmware of the attached ECU and carries its project over, with all questions and messages.
///
///     checks → project saved → bootloader → new firmware → project restored and made permanent
///
/// Wherever that breaks off, the ECU's bootloader or the saved project (Core/link/upgradeBackup.h) tells the
/// next connection, which offers to go on. The project on the PC is not known to be the ECU's then: it is put
/// aside meanwhile, and the ECU gets the saved one, or else its defaults.
///
/// Without a path the user chooses the file. When something was begun, the link has let go of the ECU, so
/// that the connection is made anew.
void upgradeFirmware(QorFrame& frame, ConnectionHost& host, const wxString& path);
