/*
 * Writes the open project's values to an encrypted package, or loads such a package into the main
 * map and the connected ECU. Opening goes in stages: the description is read without a password,
 * the ECU's state is checked, the password is asked for, and consent is sought before upload
 * replaces anything. The functions here work on the shared main map and the one communication
 * link, which is paused for as long as a command runs. Messages are shown where a step fails, so
 * callers just return.
 */
#include "UI/commands/packageCommands.h"

#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Core/link/communication.h"
#include "Core/link/firmwareFile.h"
#include "Core/link/makePermanent.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/encryptedPackage.h"
#include "UI/commands/editCommands.h"
#include "UI/commands/projectCommands.h"
#include "UI/framework/changeConsent.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/passwordField.h"
#include "UI/framework/programTitle.h"
#include "UI/mainFrame/frameLink.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/unsavedWork.h"
#include "UI/projects/packageDialogs.h"
#include "UI/projects/projectUpload.h"

#include <wx/utils.h>

namespace {

// Firmware versions are integers, × 1000: 3072 stands for 3.072. A project at 3071 is refused by
// savePackage, one at 3072 passes.
constexpr int oldestFirmware = 3072;

/// Whether the connected ECU takes a package at this moment; if not, the user hears why.
bool mayUpload(QorFrame& frame) {
    eCommunication& link = communication();
    // The first obstacle found is the one told. Mode and lock come before the wait for a live
    // frame, so an ECU that cannot take a package anyway is not waited for.
    const auto obstacle = [&] {
        if (link.isLoggingMode()) return Text::packageRefusedInLoggingMode;
        if (link.isLocked()) return Text::ecuIsLocked;
        const auto now = link.awaitLiveFrame(); // the stored frames end where the first dialog began
        if (!now) return Text::ecuDidNotConfirm;
        return isEngineStopped(liveLogMap(), *now) ? Text::none : Text::turnOffEngineFirst;
    }();
    if (obstacle != Text::none) showInformation(&frame, obstacle, Text::openPackage);
    return obstacle == Text::none;
}

/// A damaged one is told of when it is uploaded.
bool acceptsFaultsOf(QorFrame& frame, const eCryptedPackage& package) {
    // The package is applied to a copy, so a refusal leaves the open values untouched. If it does
    // not apply, there is nothing to judge and the answer is true; upload then fails on the same
    // package and says so.
    eMemoryMap trial(mainMemoryMap());
    return !applyCryptedPackage(trial, package) || acceptsFaults(&frame, trial, faultsOf(trial));
}

/// A wrong password is asked for again. The failure has been shown, unless the user has given up.
Result<eCryptedPackage> readWithPassword(QorFrame& frame, const wxString& path) {
    for (;;) {
        std::optional<wxString> password = askPackagePassword(&frame);
        // An empty Failure carries no message. openPackageFile merely returns on it, so giving up
        // stays silent.
        if (!password) return Failure{};
        auto package = readCryptedPackage(path, *password);
        // Wiped before the message box opens, so that the plain password does not stay in this
        // variable while the user reads.
        wipe(*password);
        showFailure(&frame, package, Text::openPackage);
        // A wrong password is recognised by its text alone, so the reader has to report exactly
        // this localized text. With any other error the loop ends and the caller gets the failure.
        if (package || package.error() != localizedText(Text::packagePasswordWrong)) return package;
    }
}

/// Puts the package in place of the project and of what the ECU keeps.
void upload(QorFrame& frame, const eCryptedPackage& package, const wxString& path) {
    eMemoryMap& map = mainMemoryMap();
    // Run through replaceProject rather than directly, so that a package which does not apply is
    // handled there as a failed replacement.
    const auto load = [&]() -> Result<void> {
        if (applyCryptedPackage(map, package)) return {};
        return Failure{localizedText(Text::packageDamaged, path)};
    };
    if (showFailure(&frame, replaceProject(map, ValuesHome::Origin::noFile(), load), Text::openPackage))
        return;

    // The main map already holds the package here. If the ECU did not take it, the user decides
    // whether the project is reset or the package's values stay open.
    if (!writeProjectToEcu(&frame, true)) {
        if (confirm(&frame, {.text = Text::askRestoreAfterFailedPackage, .caption = Text::openPackage}))
            resetProject(frame, true);
        return;
    }
    // The busy cursor lives only inside this lambda, so it is gone before one of the messages
    // below appears.
    const PermanentResult result = [&] {
        const wxBusyCursor busy;
        return makeMapsPermanent(communication(), map);
    }();
    // Three outcomes: not stored is an error, stored with pages left over is a warning about user
    // names, and only the rest counts as fully uploaded.
    if (!result.stored) return showError(&frame, Text::ecuDidNotConfirm, Text::openPackage);
    if (result.pagesLeft) return showWarning(&frame, Text::userNamesNotWritten, Text::openPackage);
    showInformation(&frame, Text::packageUploaded, Text::openPackage);
}

} // namespace

void savePackage(QorFrame& frame) {
    const eMemoryMap& map = mainMemoryMap();
    if (map.firmwareVersion() < oldestFirmware)
        return showWarning(&frame, Text::packageNeedsNewerProject, Text::savePackage);
    // Holds the link paused until the function returns, through both dialogs and the writing.
    const eCommunication::Pause pause(communication());
    eCryptedPackageDialog dialog(&frame, map.firmwareVersion());
    if (dialog.ShowModal() != wxID_OK) return;

    const wxString path = askWhereToSave(frame, localizedText(Text::savePackage),
                                         programTitle() + " packages", getPackageExtension());
    if (path.empty()) return;
    wxString password = dialog.password();
    const auto written = [&] {
        const wxBusyCursor busy;
        return writeCryptedPackage(map, path, password, dialog.description());
    }();
    // The password is wiped whether or not the writing succeeded, and before a failure is shown.
    wipe(password);
    showFailure(&frame, written, Text::savePackage);
}

void openPackage(QorFrame& frame) {
    const wxString path = askFileToOpen(
        &frame,
        {.title = localizedText(Text::openPackage),
         .filters = "Encrypted ECU packages (*.qor3package;*.qorn3package)|*.qor3package;*.qorn3package"});
    if (!path.empty()) openPackageFile(frame, path);
}

void openPackageFile(QorFrame& frame, const wxString& path) {
    const eCommunication& link = communication();
    const eCommunication::Pause pause(communication());
    const auto description = readPackageDescriptionFile(path);
    if (showFailure(&frame, description, Text::openPackage)) return;
    // Offline, a description is all there is to show. Without one, or when the link has a reason
    // for only watching, a message follows, and that reason takes precedence over the general one.
    const bool isDescribed = !description->empty();
    if (!link.isConnected()) {
        const wxString reason = frame.link().reasonToWatch();
        if (isDescribed) showPackageDescription(&frame, *description);
        if (!reason.empty() || !isDescribed)
            showInformation(&frame, reason.empty() ? Wording(Text::packageNeedsConnection) : Wording(reason),
                            Text::openPackage);
        return;
    }
    if (!mayUpload(frame)) return;
    if (isDescribed) showPackageDescription(&frame, *description);

    const auto package = readWithPassword(frame, path);
    if (!package) return;
    // Only an equal version fits: a package of 3072 is not loaded into an ECU at 3075. The
    // questions about lost values and faults are skipped then, since nothing will be replaced.
    const bool fits = package->firmwareVersion == link.firmware().version;
    if (const wxString loss = lossOfValues(); fits && !loss.empty())
        if (!confirm(&frame, {.text = loss + localizedText(Text::askContinue),
                              .caption = Text::openPackage,
                              .isWarning = true}))
            return;
    if (fits && !acceptsFaultsOf(frame, *package)) return;
    // Checked a second time because the dialogs may have stood open for long, and the engine may
    // have been started or the ECU locked meanwhile.
    if (!mayUpload(frame)) return;
    if (fits) return upload(frame, *package, path);
    const wxString question =
        localizedText(Text::askChangeFirmwareForPackage, firmwareVersionText(package->firmwareVersion),
                      firmwareVersionText(link.firmware().version));
    // Consent starts the firmware change only. The package is not loaded by this call.
    if (confirm(&frame, {.text = question, .caption = Text::openPackage}))
        frame.link().upgradeFirmwareFromMenu(documentPaths().firmwareFolder() + "/" +
                                             firmwareFileName(package->firmwareVersion));
}
