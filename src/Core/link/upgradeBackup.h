#pragma once

#include <wx/string.h>

/// The project of the current device, saved before its firmware is erased. As long as this file lies in the
/// device's folder, the upgrade counts as unfinished: a client that was killed finds it at its next start.
wxString upgradeBackupFile();
bool hasUpgradeBackup();

/// Ends that state: the file becomes a quick save of this moment, whose path is returned.
wxString retireUpgradeBackup();
