/*
 * Imports a project of an older generation into the open one. agreeOnImport settles the consent
 * and the path, runImport converts the file into a separate map, applies it and sends it to the
 * ECU if agreed. Outcomes are gathered in an ImportReport, which importOldProject shows at the
 * end. Nothing in the open project changes before the conversion has succeeded.
 */
#include "UI/commands/importCommand.h"

#include "Application/liveData/liveData.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"
#include "Project/import/projectImport.h"
#include "UI/framework/changeConsent.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/unsavedWork.h"
#include "UI/projects/importReportDialog.h"
#include "UI/projects/projectUpload.h"

#include <wx/progdlg.h>

namespace {

wxString askForOldProject(QorFrame& frame) {
    const wxString firstGeneration = "QOR V1 (*.qor)|*.qor";
    return askFileToOpen(&frame,
                         {.title = localizedText(Text::importProject),
                          .filters = isVetrano() ? firstGeneration
                                                 : localizedText(Text::oldProjectsFilter) + "|*.qor;*.qorn|" +
                                                       firstGeneration + "|QOR NEROX V2 (*.qorn)|*.qorn"});
}

/// What is imported; empty when the user wants no import after all.
wxString agreeOnImport(QorFrame& frame, const wxString& given) {
    const Text question = isVetrano() ? Text::askImportV1IntoVetrano : Text::askImportOldProject;
    const wxString loss = lossOfValues();
    if (!confirm(&frame, {.text = loss + localizedText(question),
                          .caption = Text::information,
                          .isWarning = !loss.empty()}))
        return {};
    // A path given by the caller skips the file dialog, but not the question before it or the
    // check after it.
    const wxString path = given.empty() ? askForOldProject(frame) : given;
    // The generation is read from the file only when there is a path and the Vetrano variant runs;
    // otherwise the path is returned unchecked.
    if (path.empty() || !isVetrano() || generationOfFile(path) == OldGeneration::v1) return path;
    showInformation(&frame, Text::vetranoImportsV1Only, Text::information);
    return {};
}

/// The conversion takes no time worth showing. The pauses let the user see that something happens.
std::unique_ptr<eMemoryMap> convertWithProgress(QorFrame& frame, const wxString& path, ImportReport& report) {
    constexpr int steps = 12, pause = 100;
    wxProgressDialog progress(localizedText(Text::importProject), localizedText(Text::pleaseWait), steps,
                              &frame, wxPD_APP_MODAL | wxPD_AUTO_HIDE);
    const auto advance = [&] {
        // The converter calls this too, as often as it likes. The limit keeps the value in range:
        // at 12, the smaller of 13 and 12 is 12 again.
        progress.Update(std::min(progress.GetValue() + 1, steps));
        wxMilliSleep(pause);
    };
    advance();
    auto converted =
        convertOldProject({path, mainMemoryMap().firmwareVersion(), projectLogMap(), advance}, report);
    if (converted) advance();
    return converted;
}

/// `toEcu`: the user has agreed that the connected ECU gets the project.
void runImport(QorFrame& frame, const wxString& path, bool toEcu, ImportReport& report) {
    eCommunication& link = communication();
    // The pause lasts until the function returns by any path, so it is over before the report is
    // shown.
    const eCommunication::Pause pause(link);
    // A locked ECU is found out before the conversion, and the state is tested once more after it,
    // since that takes a while.
    if (toEcu && link.isLocked()) return report.addAbort(localizedText(Text::importEcuLocked));
    const std::unique_ptr<eMemoryMap> converted = convertWithProgress(frame, path, report);
    if (!converted) return;
    // A paused link notices nothing by itself, so the ECU is asked.
    if (toEcu && (!link.isConnected() || !link.receiveFirmware() || link.isLocked()))
        return report.addAbort(localizedText(Text::importEcuLost));

    const OldGeneration generation = generationOfFile(path);
    // Taken before the import changes the map, so that warnOfDangers has the earlier state to go
    // by.
    const auto dangers = safetyNotices(mainMemoryMap());
    const auto applied = changeWithConsent(
        &frame, [&](eMemoryMap& map) { return applyImport(map, *converted, generation); },
        ChangeSource::other, Incoming::settings);
    // Two levels of failure: an empty outer value means that the change was not agreed to, an
    // error inside it that applying failed.
    if (!applied) return report.addAbort();
    if (!*applied) return report.addAbort(applied->error());
    frame.updateTitle();
    warnOfDangers(&frame, dangers);
    // By now the open project holds the imported values. A failed write adds a warning and leaves
    // out the completion message, but takes nothing back.
    if (!writeProjectToEcu(&frame, toEcu)) return report.addWarning(localizedText(Text::importNotSent));
    report.addReport(localizedText(Text::importCompleted, generationName(generation)));
}

} // namespace

void importOldProject(QorFrame& frame, const wxString& given) {
    const wxString path = agreeOnImport(frame, given);
    if (path.empty()) return;
    // Fixed here, so that the user's answer and the later checks speak of the same intention.
    // Declining the question ends the import altogether, also for the PC.
    const bool toEcu = communication().isConnected();
    if (toEcu && !confirm(&frame, {.text = Text::askWriteOpenedProject, .caption = Text::pleaseConfirm}))
        return;

    ImportReport report;
    runImport(frame, path, toEcu, report);
    const bool isV1 = generationOfFile(path) == OldGeneration::v1;
    showImportReport(&frame, localizedText(isV1 ? Text::v1ImporterTitle : Text::v2ImporterTitle), report);
}
