/*
 * Creates, opens and saves the project held in the main map. Opening is built so that the user can
 * still refuse at no cost: the file is read, tried on a scratch map and agreed on before the open
 * project gives way, the definitions are switched and the values loaded. After that the title, the
 * desktops and a connected ECU follow. Saving goes through one shared question for the path, which
 * first makes sure that the open values are the ones meant. An empty path or an empty optional
 * means that the user has declined.
 */
#include "UI/commands/projectCommands.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandLine.h"
#include "Application/shell/commandTable.h"
#include "Application/shell/openProjectPlan.h"
#include "Core/link/communication.h"
#include "Core/link/valuesQuestion.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/helpers/textHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectCompare.h"
#include "Project/files/projectFile.h"
#include "Project/files/projectXml.h"
#include "Project/values/projectReader.h"
#include "UI/commands/packageCommands.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/framework/changeConsent.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/statusBar.h"
#include "UI/mainFrame/unsavedWork.h"
#include "UI/projects/baseMapLoader.h"
#include "UI/projects/projectChoice.h"
#include "UI/projects/projectUpload.h"
#include "UI/projects/selectedData.h"

#include <wx/choicdlg.h>
#include <wx/filename.h>
#include <wx/xml/xml.h>

namespace {

// A version is usable only with both files, the one for the project and the one for the live data.
bool hasDefinition(int version) {
    return wxFileName::Exists(programPaths().projectDefinition(version)) &&
           wxFileName::Exists(programPaths().liveDefinition(version));
}

/// The versions that a new project can have, the newest first.
std::vector<int> offeredVersions() {
    const int oldest = isVetrano() ? 3065 : 3061;
    std::vector<int> versions;
    // Counting down puts the newest version at index 0, which askVersion preselects. Versions
    // without definitions are left out, so the list can have gaps or be empty.
    for (int version = newestFirmwareVersion; version >= oldest; --version)
        if (hasDefinition(version)) versions.push_back(version);
    return versions;
}

std::optional<int> askVersion(QorFrame& frame, const std::vector<int>& versions) {
    wxArrayString labels;
    for (const int version : versions)
        labels.push_back(firmwareVersionText(version));
    wxSingleChoiceDialog dialog(&frame, localizedText(Text::selectFirmwareForProject),
                                localizedText(Text::newProject), labels);
    // Needs at least one version; createProject checks that before it asks.
    dialog.SetSelection(0);
    translateButtons(dialog);
    // A list of few lines is lower than its scroll bar, and GTK complains.
    dialog.SetSize(wxDefaultCoord, scaled(260));
    if (dialog.ShowModal() != wxID_OK) return std::nullopt;
    // The labels were added in the order of the versions, so the selected row is also the index
    // here.
    return versions.at(dialog.GetSelection());
}

/// Of what a base map takes the place. Other projects were made for their car.
wxString lossToBaseMap(const wxString& path, const eMemoryMap& project) {
    const eMemoryMap& map = mainMemoryMap();
    // Only a file under the base maps folder with the firmware version of the open project is
    // compared. For others the empty text means that there is no loss to tell of.
    if (!path.StartsWith(documentPaths().baseMapsFolder()) ||
        project.firmwareVersion() != map.firmwareVersion())
        return {};
    const auto places = replacedSetUp(map, project, configTree(), projectLogMap());
    return places.empty() ? wxString() : localizedText(Text::baseMapReplaces, listOfNames(places)) + "\n\n";
}

/// The firmware version under which the user wants the project; nothing when he does not want it at all.
std::optional<int> askTarget(QorFrame& frame, const wxString& path, const OpenProjectPlan& plan,
                             const wxString& replaced = {}) {
    const wxString loss = replaced + lossOfValues();
    // With nothing to decide and nothing to lose, the plan's target is taken without a dialog.
    if (plan.question.empty() && loss.empty()) return plan.target;
    // When the plan has a version for No, No is a real choice and only Cancel refuses. Otherwise
    // there is no Cancel, and No returns the empty ifNo, which is a refusal too.
    const bool isChoice = plan.ifNo.has_value();
    const Wording question = plan.question.empty() ? Wording(Text::askContinue) : Wording(plan.question);
    // When the ECU runs the project, the caption names the car as well, since the file will be
    // written there.
    const wxString car =
        communication().runsProject() ? L" → " + mainMemoryMap().home.car().name : wxString();
    // The preset button is the one that loses nothing: Cancel when both Yes and No would open the
    // file over unsaved values, otherwise No.
    const Answer answer = ask(&frame, {.text = loss + question,
                                       .caption = documentPaths().nameWithCar(path) + car,
                                       .preset = isChoice && !loss.empty() ? Answer::cancel : Answer::no,
                                       .isWarning = !loss.empty(),
                                       .canCancel = isChoice,
                                       .yesLabel = plan.yesLabel,
                                       .noLabel = plan.noLabel});
    return answer == Answer::yes  ? std::optional(plan.target)
           : answer == Answer::no ? plan.ifNo
                                  : std::nullopt;
}

/// How a project comes in place of the open one.
struct Opening {
    int firmwareVersion; ///< × 1000, under which it stands then
    ValuesHome::Origin origin;
};

/// Nothing when the user, or a connected ECU, does not take the project. It is tried on a copy, before
/// anything is given up for it.
std::optional<Opening> agreeOnOpening(QorFrame& frame, const wxXmlDocument& project, const wxString& path,
                                      const OpenProjectPlan& plan) {
    const bool isChoice = plan.ifNo.has_value();
    // A real choice has to be asked now, because the trial needs the chosen version. A plain
    // yes-or-no question waits until the trial has shown that the project can be read.
    const std::optional<int> target = isChoice ? askTarget(frame, path, plan) : plan.target;
    if (!target) return std::nullopt;
    eMemoryMap trial(eMemoryMap::Use::scratch);
    const auto tried = tryProjectValues(project, *target, trial);
    if (showFailure(&frame, tried, Text::openProject)) return std::nullopt;
    // An empty set asks nothing and counts as accepted.
    const auto accepts = [&](Text question, const std::set<wxString>& entries) {
        return entries.empty() || confirm(&frame, {.text = localizedText(question, listOfEntries(entries)),
                                                   .caption = Text::openProject,
                                                   .isWarning = true});
    };
    // The questions run in this order and stop at the first refusal. Without a choice, askTarget
    // can only return the plan's target or nothing, so its result serves as a yes or no here.
    // lossToBaseMap needs the values that the trial has loaded.
    const auto isWanted = [&] {
        return (isChoice || askTarget(frame, path, plan, lossToBaseMap(path, trial))) &&
               accepts(Text::askOpenDamagedProject, tried->damaged) &&
               accepts(Text::askLoseLackingSettings, tried->lacking) &&
               acceptsFaults(&frame, trial, tried->faults);
    };
    if (!mayReplaceProject(&frame, trial, isWanted)) return std::nullopt;
    // Damaged or lacking entries that the user accepted are remembered in the origin: the values
    // are then not the whole of the file.
    const bool isWhole = tried->damaged.empty() && tried->lacking.empty();
    return Opening{*target, ValuesHome::Origin::fromFile(path, projectDocumentVersion(project), isWhole)};
}

Result<void> switchDefinitions(QorFrame& frame, int version) {
    frame.desktopCommands().keepDesktops(); // all windows close now
    if (!frame.definitions().switchTo(version)) return Failure{localizedText(Text::definitionUnavailable)};
    return {};
}

/// The values are called by their file. In a car, only by one of its own; a copy has the client's name.
wxString nameToSave() {
    // A car's values without a file of their own take the car's name. A quick save gives no name,
    // so the dialog starts empty.
    const ValuesHome& home = mainMemoryMap().home;
    if (home.isFromCar() && !home.isOwnFile(home.file())) return home.car().name;
    if (DocumentPaths::isQuickSave(home.file())) return {};
    // GetName cuts only the last extension: "tune.xml.qorn3" becomes "tune.xml", and the next step
    // makes it "tune".
    wxString name = wxFileName(home.file()).GetName();
    name.EndsWith(".xml", &name); // belongs to the extension
    return name;
}

/// Beside an ECU that is only watched, a copy of its values may be meant, and these are others. Not by
/// whoever has opened a file, or leaves his own car locked and goes on with its map.
bool areValuesMeant(QorFrame& frame) {
    const eCommunication& link = communication();
    const ValuesHome& home = mainMemoryMap().home;
    // Without an engine in sight there are no other values to confuse these with, and an ECU that
    // runs the project holds the same ones.
    if (!link.isEngineInSight() || link.runsProject()) return true;
    // The identity must not be empty, or an unidentified ECU would match a project without a known
    // car.
    const bool isOwnCarLocked =
        link.isLoggingMode() && !link.identity().empty() && home.car().identity == link.identity();
    if (!home.file().empty() && (!home.isFromCar() || isOwnCarLocked)) return true;
    if (confirm(&frame, {.text = localizedText(Text::askSaveOtherValues, originOf(home)),
                         .isWarning = true,
                         .isHarmless = true}))
        return true;
    frame.statusBar().say(localizedText(Text::notSaved));
    return false;
}

} // namespace

wxString askWhereToSave(QorFrame& frame, const wxString& title, const wxString& kind,
                        const wxString& extension) {
    // An empty result stands for a refusal here as well as for a cancelled file dialog. Callers
    // stop on it.
    if (!areValuesMeant(frame)) return {};
    const wxString name = nameToSave();
    const ValuesHome& home = mainMemoryMap().home;
    // Return saves over it, wherever the user has saved others since.
    const bool isOwnFile = home.isOwnFile(home.file()) && home.file().EndsWith("/" + name + extension);
    return askFileToSave(&frame, {.title = title,
                                  .filters = kind + " (*" + extension + ")|*" + extension,
                                  .folder = isOwnFile ? wxPathOnly(home.file()) : wxString(),
                                  .fileName = name.empty() ? name : name + extension});
}

void createProject(QorFrame& frame) {
    const eCommunication::Pause pause(communication());
    const wxString caption = localizedText(Text::newProject);
    eMemoryMap& map = mainMemoryMap();
    // The loss is asked about first, before the user picks a version.
    const wxString loss = lossOfValues();
    if (!loss.empty() &&
        !confirm(&frame,
                 {.text = loss + localizedText(Text::askContinue), .caption = caption, .isWarning = true}))
        return;

    const std::vector<int> versions = offeredVersions();
    if (versions.empty()) return showError(&frame, Text::noFirmwareDefinitions, caption);
    const std::optional<int> version = askVersion(frame, versions);
    // The old project gives way only after the last question, so cancelling up to here changes
    // nothing. The desktops are kept next, before the switch of definitions.
    if (!version || showFailure(&frame, map.home.giveWay(), caption)) return;
    frame.desktopCommands().keepDesktops();
    if (!frame.definitions().switchTo(*version, true))
        return showError(&frame, Text::definitionNotLoaded, caption);

    // No page of user names counts as changed in the new project.
    map.userNames.dirtyPages.reset();
    frame.updateTitle();
    frame.desktopCommands().loadDesktops();
}

void openProject(QorFrame& frame) {
    // Taken before the dialog and compared after it, because another engine may have come into
    // sight while the user was choosing.
    const AskedEngine engine;
    const wxString path = askProjectToOpen(&frame);
    if (path.empty() || !engine.isStillMeant(&frame, Text::openProject)) return;
    // The dialog takes any typed name. As a whole project, a part would set all else to the defaults.
    if (fileKindOf(path) == CommandLine::FileKind::partialProject)
        return importSelectedDataFile(&frame, path);
    if (fileKindOf(path) == CommandLine::FileKind::package) return openPackageFile(frame, path);
    openProjectFile(frame, path);
}

void openBaseMap(QorFrame& frame) {
    const AskedEngine engine;
    const wxString folder = documentPaths().baseMapsFolder();
    eBaseMapLoader dialog(&frame, findBaseMaps(folder));
    // The path is put together from the base maps folder, which is how lossToBaseMap later
    // recognises the file as a base map.
    if (dialog.ShowModal() == wxID_OK && engine.isStillMeant(&frame, Text::openProject))
        openProjectFile(frame, folder + "/" + dialog.selectedMap().fileName);
}

bool openProjectFile(QorFrame& frame, const wxString& path, const wxString& original) {
    const eCommunication& link = communication();
    const eCommunication::Pause pause(communication());
    wxXmlDocument project;
    if (showFailure(&frame, readCryptedProject(path, project), Text::openProject)) return false;
    const int version = projectDocumentVersion(project);
    // A negative version marks XML that was read but is no project.
    if (version < 0) {
        showError(&frame, Text::notAProject, Text::openProject);
        return false;
    }

    // Read before the switch below, since it decides afterwards whether the definitions and
    // desktops have to change.
    const int loadedVersion = frame.definitions().loadedVersion();
    // Set only when the ECU runs the project. The plan takes it into account, and its presence
    // later tells writeProjectToEcu that an ECU is expected to get the values.
    const auto ecuVersion = link.runsProject() ? std::optional<int>(link.firmware().version) : std::nullopt;
    auto opening = agreeOnOpening(
        frame, project, path, planProjectOpening(version, loadedVersion, ecuVersion, hasDefinition(version)));
    // Consent comes before giveWay, and both come before the definitions are touched.
    if (!opening || showFailure(&frame, mainMemoryMap().home.giveWay(), Text::openProject)) return false;
    // With 3072 loaded and 3075 agreed on, the definitions are switched first, so that the values
    // are loaded under the version on which they were tried. The desktops are loaded again only in
    // this case.
    const bool hasOtherFirmware = opening->firmwareVersion != loadedVersion;
    if (hasOtherFirmware)
        if (showFailure(&frame, switchDefinitions(frame, opening->firmwareVersion), Text::openProject))
            return false;

    if (!original.empty()) opening->origin.file = original;
    eMemoryMap& map = mainMemoryMap();
    // Collected before the load, because afterwards the map holds the new values.
    const auto dangers = safetyNotices(map);
    const auto loaded =
        replaceSafeProject(map, opening->origin, [&] { return loadProjectValues(map, project); });
    if (showFailure(&frame, loaded, Text::openProject)) return false;
    frame.updateTitle();
    if (hasOtherFirmware) frame.desktopCommands().loadDesktops();
    // From here on the project is open whatever happens. False now means only that the ECU did not
    // get it, and the warnings about the values are shown all the same.
    const bool isWritten = writeProjectToEcu(&frame, ecuVersion.has_value());
    warnOfDangers(&frame, dangers);
    if (!loaded->notice.empty()) showWarning(&frame, loaded->notice, Text::important);
    if (!isWritten) showError(&frame, Text::projectNotSent, Text::openProject);
    return isWritten;
}

void saveProject(QorFrame& frame) {
    const wxString path = askWhereToSave(frame, commandTitle(Command::saveProject, "Save Project"),
                                         "Project files", getProjectExtension());
    if (path.empty()) return;
    eMemoryMap& map = mainMemoryMap();
    if (showFailure(&frame, writeProjectFile(map, path))) return;
    // Undo steps are dropped only once the file has been written; after a failure they remain.
    map.undo.clear();
    frame.updateTitle();
}

void saveProjectAsXml(QorFrame& frame) {
    const wxString path = askWhereToSave(
        frame, commandTitle(Command::saveProjectAsXml, "Save Project as XML"), "Project files", ".xml.qorn3");
    if (path.empty()) return;
    // The XML file is noted as a copy, and only if it was written. Unlike saveProject, this leaves
    // the undo steps and the title alone.
    if (!showFailure(&frame, writeProjectXmlFile(mainMemoryMap(), path))) mainMemoryMap().home.copied(path);
}
