#include "UI/commands/packageCommands.h"

#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisSources.h"
#include "Core/link/communication.h"
#include "Core/link/makePermanent.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/localizedTexts.h"
#include "Project/files/encryptedPackage.h"
#include "UI/commands/editCommands.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/passwordField.h"
#include "UI/framework/programTitle.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/projects/packageDialogs.h"
#include "UI/projects/projectUpload.h"

#include <wx/utils.h>

namespace {

constexpr int tooOldText = 163, saveText = 164, openText = 161, uploadedText = 162, engineRunsText = 182,
              namesLeftText = 329, loggingModeText = 330, restoreText = 333, lockedText = 339,
              notConfirmedText = 345, damagedText = 416;
constexpr int oldestFirmware = 3072;

void tell(QorFrame& frame, int caption, const wxString& text, long icon) {
    localizedMessageBox(text, localizedText(caption), wxOK | icon, &frame);
}

/// The text that says why the connected ECU takes no package now; 0 when it does.
int obstacle() {
    if (communication().isLoggingMode()) return loggingModeText;
    if (communication().isLocked()) return lockedText;
    return isEngineStopped(liveData()) ? 0 : engineRunsText;
}

/// Puts the package in place of the project and of what the ECU keeps.
void upload(QorFrame& frame, const eCryptedPackage& package, const wxString& path) {
    eMemoryMap& map = mainMemoryMap();
    if (!replaceProject(map, [&] { return applyCryptedPackage(map, package); }))
        return tell(frame, openText, wxString::Format(localizedText(damagedText), path), wxICON_ERROR);
    selectFuelTrimAxes(map);
    map.projectTitle.clear();

    if (!writeProjectToEcu(&frame)) {
        if (localizedMessageBox(localizedText(restoreText), localizedText(openText),
                                wxYES_NO | wxNO_DEFAULT | wxICON_QUESTION, &frame) == wxYES)
            resetProject(frame);
        return;
    }
    const PermanentResult result = [&] {
        const wxBusyCursor busy;
        return makeMapsPermanent(communication(), map);
    }();
    if (!result.stored) return tell(frame, openText, localizedText(notConfirmedText), wxICON_ERROR);
    if (result.pagesLeft) return tell(frame, openText, localizedText(namesLeftText), wxICON_EXCLAMATION);
    tell(frame, openText, localizedText(uploadedText), wxICON_INFORMATION);
}

} // namespace

void savePackage(QorFrame& frame) {
    const eMemoryMap& map = mainMemoryMap();
    if (map.firmwareVersion() < oldestFirmware)
        return tell(frame, saveText, localizedText(tooOldText), wxICON_EXCLAMATION);
    const eCommunication::Pause pause(communication());
    eCryptedPackageDialog dialog(&frame, map.firmwareVersion());
    if (dialog.ShowModal() != wxID_OK) return;

    const wxString pattern = "*" + getPackageExtension();
    const wxString path =
        askFileToSave(&frame, {.title = "Save crypted package",
                               .filters = programTitle() + " packages (" + pattern + ")|" + pattern});
    if (path.empty()) return;
    wxString password = dialog.password();
    const auto written = [&] {
        const wxBusyCursor busy;
        return writeCryptedPackage(map, path, password, dialog.description());
    }();
    wipe(password);
    if (!written) tell(frame, saveText, written.error(), wxICON_ERROR);
}

void openPackage(QorFrame& frame) {
    const eCommunication& link = communication();
    const eCommunication::Pause pause(communication());
    const wxString path = askFileToOpen(
        &frame,
        {.title = "Open crypted package",
         .filters = "Encrypted ECU packages (*.qor3package;*.qorn3package)|*.qor3package;*.qorn3package"});
    if (path.empty()) return;
    if (!link.isConnected()) {
        const auto description = readPackageDescriptionFile(path);
        if (!description) return tell(frame, openText, description.error(), wxICON_ERROR);
        return showPackageDescriptionDialog(&frame, *description);
    }
    if (const int text = obstacle()) return tell(frame, openText, localizedText(text), wxICON_INFORMATION);

    std::optional<wxString> password = askPackagePassword(&frame);
    if (!password) return;
    const auto package = readCryptedPackage(path, *password);
    wipe(*password);
    if (!package) return tell(frame, openText, package.error(), wxICON_ERROR);
    if (package->firmwareVersion != link.firmware().version)
        return tell(
            frame, openText,
            wxString::Format("The package needs firmware %s, but the ECU has %s. This program cannot change "
                             "the firmware yet.",
                             firmwareVersionText(package->firmwareVersion),
                             firmwareVersionText(link.firmware().version)),
            wxICON_INFORMATION);
    upload(frame, *package, path);
}
