/*
 * Represents an unfinished upgrade by the mere presence of one file, so renaming it ends that
 * state.
 */
#include "Core/link/upgradeBackup.h"

#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Project/files/quickSaves.h"

#include <wx/filefn.h>

wxString upgradeBackupFile() {
    return documentPaths().deviceFolder() + "/beforeUpgrade" + getProjectExtension();
}

bool hasUpgradeBackup() {
    return wxFileExists(upgradeBackupFile());
}

wxString retireUpgradeBackup() {
    const wxString copy = quickSaveFile(CopyReason::upgrade, documentPaths());
    // After a failed rename the returned path still names the existing file, and
    // hasUpgradeBackup() stays true.
    return wxRenameFile(upgradeBackupFile(), copy) ? copy : upgradeBackupFile(); // logs its failure
}
