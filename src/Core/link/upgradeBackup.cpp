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

void retireUpgradeBackup() {
    wxRenameFile(upgradeBackupFile(),
                 quickSaveFile(CopyReason::upgrade, documentPaths())); // logs its failure
}
