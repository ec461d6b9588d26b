#include "UI/commands/projectCommands.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/openProjectPlan.h"
#include "Core/link/communication.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/localizedTexts.h"
#include "Foundation/texts/systemLanguage.h"
#include "Project/files/projectFile.h"
#include "Project/files/projectXml.h"
#include "Project/values/projectReader.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programTitle.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/projects/baseMapLoader.h"
#include "UI/projects/projectUpload.h"

#include <wx/choicdlg.h>
#include <wx/filename.h>
#include <wx/xml/xml.h>

namespace {

constexpr int replaceText = 165, newProjectText = 166, noDefinitionsText = 167, badDefinitionText = 168,
              noProjectText = 169, openProjectText = 170, noSuchDefinitionText = 176,
              notWrittenToEcuText = 178, importantText = 199, triggerAngleText = 729;

/// The versions that a new project can have, the newest first.
std::vector<int> offeredVersions() {
    const int oldest = isVetrano() ? 3065 : 3061;
    std::vector<int> versions;
    for (int version = newestFirmwareVersion; version >= oldest; --version)
        if (wxFileName::Exists(programPaths().projectDefinition(version)) &&
            wxFileName::Exists(programPaths().liveDefinition(version)))
            versions.push_back(version);
    return versions;
}

std::optional<int> askVersion(QorFrame& frame, const std::vector<int>& versions) {
    const bool inPolish = detectSystemLanguage() == SystemRegion::polish;
    const wxString title = inPolish ? "Nowy projekt" : "New project";
    const wxString prompt = inPolish ? L"Wybierz wersj\u0119 firmware dla nowego projektu:"
                                     : L"Select the firmware version for the new project:";
    wxArrayString labels;
    for (const int version : versions)
        labels.push_back(firmwareVersionText(version));
    wxSingleChoiceDialog dialog(&frame, prompt, title, labels);
    dialog.SetSelection(0);
    translateButtons(dialog);
    if (dialog.ShowModal() != wxID_OK) return std::nullopt;
    return versions.at(dialog.GetSelection());
}

/// The firmware version under which the user wants the project; nothing when he does not want it at all.
std::optional<int> askTarget(QorFrame& frame, const OpenProjectPlan& plan) {
    if (plan.question.empty()) return plan.target;
    const wxString caption = localizedText(openProjectText);
    if (!plan.ifNo) {
        const int answer =
            localizedMessageBox(plan.question, caption, wxYES_NO | wxNO_DEFAULT | wxICON_QUESTION, &frame);
        return answer == wxYES ? std::optional(plan.target) : std::nullopt;
    }
    LocalizedMessageDialog question(&frame, plan.question, caption, wxYES_NO | wxCANCEL | wxICON_QUESTION);
    question.SetYesNoLabels(plan.yesLabel, plan.noLabel);
    const int answer = question.ShowModal();
    return answer == wxID_YES ? std::optional(plan.target) : answer == wxID_NO ? plan.ifNo : std::nullopt;
}

/// Loads the definitions of another firmware version for a project, if it fits them.
Result<void> switchDefinitions(QorFrame& frame, int version, const wxXmlDocument& project) {
    if (const auto fits = tryProjectValues(project, version); !fits) return fits;
    (void)frame.desktopCommands().saveDefaultDesktops(); // all windows close now; it logs its failure
    if (!frame.definitions().switchTo(version)) return Failure{localizedText(noSuchDefinitionText)};
    return {};
}

wxString askWhereToSave(QorFrame& frame, const wxString& title, const wxString& extension) {
    return askFileToSave(&frame,
                         {.title = title, .filters = "Project files (*" + extension + ")|*" + extension});
}

} // namespace

void createProject(QorFrame& frame) {
    const eCommunication::Pause pause(communication());
    const wxString caption = localizedText(newProjectText);
    const auto refuse = [&](int text) {
        localizedMessageBox(localizedText(text), caption, wxOK | wxICON_ERROR, &frame);
    };
    eMemoryMap& map = mainMemoryMap();
    if (!map.compareImageWithBackup() &&
        localizedMessageBox(localizedText(replaceText), caption, wxYES_NO | wxNO_DEFAULT | wxICON_EXCLAMATION,
                            &frame) != wxYES)
        return;

    const std::vector<int> versions = offeredVersions();
    if (versions.empty()) return refuse(noDefinitionsText);
    const std::optional<int> version = askVersion(frame, versions);
    if (!version) return;
    (void)frame.desktopCommands().saveDefaultDesktops();
    if (!frame.definitions().switchTo(*version, true)) return refuse(badDefinitionText);

    replaceProject(map, [&] {
        map.projectTitle.clear();
        map.userNames.dirtyPages.reset();
        map.saveReferenceCopy();
    });
    frame.updateTitle();
    frame.desktopCommands().loadDesktops();
}

void openProject(QorFrame& frame) {
    const wxString path = askFileToOpen(
        &frame, {.title = "Open Project", .filters = "V3 project files (*.qor3;*.qorn3)|*.qor3;*.qorn3"});
    if (!path.empty()) openProjectFile(frame, path);
}

void openBaseMap(QorFrame& frame) {
    const wxString folder = documentPaths().baseMapsFolder();
    eBaseMapLoader dialog(&frame, findBaseMaps(folder));
    if (dialog.ShowModal() == wxID_OK) openProjectFile(frame, folder + "/" + dialog.selectedMap().fileName);
}

bool openProjectFile(QorFrame& frame, const wxString& path) {
    const eCommunication& link = communication();
    const eCommunication::Pause pause(communication());
    const auto refuse = [&](const wxString& text) {
        localizedMessageBox(text, localizedText(openProjectText), wxOK | wxICON_ERROR, &frame);
        return false;
    };
    wxXmlDocument project;
    if (const auto read = readCryptedProject(path, project); !read) return refuse(read.error());
    const int version = projectDocumentVersion(project);
    if (version < 0) return refuse(localizedText(noProjectText));

    const int loadedVersion = frame.definitions().loadedVersion();
    const auto ecuVersion = link.isConnected() ? std::optional<int>(link.firmware().version) : std::nullopt;
    const auto target = askTarget(frame, planProjectOpening(version, loadedVersion, ecuVersion));
    if (!target) return false;
    if (*target != loadedVersion)
        if (const auto switched = switchDefinitions(frame, *target, project); !switched)
            return refuse(switched.error());

    eMemoryMap& map = mainMemoryMap();
    const auto loaded = replaceProject(map, [&] { return loadProjectValues(map, project, path); });
    if (!loaded) return refuse(loaded.error());
    frame.updateTitle();
    if (*target != loadedVersion) frame.desktopCommands().loadDesktops();
    const bool isWritten = writeProjectToEcu(&frame);
    if (loaded->triggerAngleRaised)
        localizedMessageBox(localizedText(triggerAngleText), localizedText(importantText),
                            wxOK | wxICON_EXCLAMATION, &frame);
    return isWritten || refuse(localizedText(notWrittenToEcuText));
}

void saveProject(QorFrame& frame) {
    const wxString path = askWhereToSave(frame, "Save Project", getProjectExtension());
    if (path.empty()) return;
    eMemoryMap& map = mainMemoryMap();
    if (const auto written = writeProjectFile(map, path); !written) {
        localizedMessageBox(written.error(), programTitle(), wxOK | wxICON_ERROR, &frame);
        return;
    }
    map.undo.clear();
    map.markSaved();
    frame.updateTitle();
}

void saveProjectAsXml(QorFrame& frame) {
    const wxString path = askWhereToSave(frame, "Save Project as XML", ".xml.qorn3");
    if (path.empty()) return;
    if (const auto written = writeProjectXmlFile(mainMemoryMap(), path); !written)
        localizedMessageBox(written.error(), programTitle(), wxOK | wxICON_ERROR, &frame);
}
