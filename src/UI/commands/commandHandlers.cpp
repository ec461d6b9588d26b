/*
 * Ties command numbers to the functions that carry them out. createHandlers lists the rows: some
 * name a function directly, others hold a short lambda that passes the call on to a part of the
 * frame, and the rows for child windows are added at the end from toolWindows. commandHandlers
 * builds that list at its first call and gives out the same vector from then on. The local
 * functions before the table hold the commands that take several steps, such as a question, the
 * work and a message. They keep no state of their own between calls and reach the project, the
 * settings and the open windows through shared accessors.
 */
#include "UI/commands/commandHandlers.h"

#include "Application/configTree/configTree.h"
#include "Application/configTree/strategyFilter.h"
#include "Application/help/helpDatabase.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/wiringReport.h"
#include "Application/shell/commandTable.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/textNames.h"
#include "UI/about/splashScreens.h"
#include "UI/autotune/autotuneCommands.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/commands/deviceCommands.h"
#include "UI/commands/editCommands.h"
#include "UI/commands/importCommand.h"
#include "UI/commands/packageCommands.h"
#include "UI/commands/projectCommands.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/desktops/tabbedView.h"
#include "UI/developer/memoryMapView.h"
#include "UI/device/logbookWindow.h"
#include "UI/device/vehicleDialogs.h"
#include "UI/explorer/windowFactories.h"
#include "UI/explorer/windowOpener.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/help/generalHelpWindow.h"
#include "UI/help/helpSidePanel.h"
#include "UI/help/singleWindow.h"
#include "UI/helpEditor/helpEditor.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/frameLink.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/math/mathManager.h"
#include "UI/parameters/assignmentDialogs.h"
#include "UI/parameters/userNamesWindow.h"
#include "UI/preferences/keysWizard.h"
#include "UI/preferences/preferencesWindow.h"
#include "UI/projects/projectComment.h"
#include "UI/projects/projectCompareWindow.h"
#include "UI/projects/selectedData.h"
#include "UI/properties/propertyWindow.h"
#include "UI/undo/undoListView.h"
#include "UI/updates/updateChecker.h"
#include "UI/userLogic/userCanStreamWindow.h"
#include "UI/wizards/outputTestDialogs.h"
#include "UI/wizards/throttleTunerDialog.h"

namespace {

/// Tools that are child windows.
const std::pair<int, WindowSubject> toolWindows[] = {
    {Command::scope, {.kind = eChildKind::scope}},
    {Command::graphLog, {.kind = eChildKind::graphLog, .number = 1}},
    {Command::tuneDisplay, {.kind = eChildKind::tuneDisplay}},
};

/// A new window asks for the file by itself.
void compareProject(QorFrame&) {
    // One subject serves both the search and the call that brings the window up, so both mean the
    // same window.
    const WindowSubject subject{.kind = eChildKind::projectComparator};
    // The search has to come before bringToFront, since a window that this call creates could not
    // be told from an older one afterwards. The cast is unchecked: it relies on the kind
    // projectComparator standing for an eProjectCompare.
    auto* const open = static_cast<eProjectCompare*>(windowOpener().find(subject));
    windowOpener().bringToFront(subject);
    // The pointer is null when no window was there before, and then the user gets one file
    // question instead of two. A window that was there already is made to ask again, provided it
    // is visible by now.
    if (open && open->IsShown()) open->askForFile();
}

// Works on the same window type as showPinout but chooses no topic, so what the window shows is
// left to the window itself.
void showGeneralHelp(QorFrame& frame) {
    showSingleWindow<eCustomHelpWindow>(frame);
}

void showPinout(QorFrame& frame) {
    // showSingleWindow returns the window it shows, and the topic is chosen on that one, after it
    // has been brought up.
    showSingleWindow<eCustomHelpWindow>(frame).selectTopic(pinoutItem);
}

/// At what the explorer has selected, in a run that was started for it.
void editHelp(QorFrame& frame) {
    // The mode is tested before anything else, so outside it the warning is the sole effect and no
    // editor is created.
    if (!helpDatabase().editMode()) return showWarning(&frame, Text::helpEditorNeedsSwitch);
    // The explorer may have nothing selected. The null pointer then becomes an empty optional on
    // the next line, and the editor opens without a topic.
    const ExplorerRecord* const entry = frame.explorer().selectedEntry();
    // The editor is a temporary object that lives until ShowModal has returned and this statement
    // ends. The call blocks, so the line after it runs when the user has finished.
    eHelpEditor(&frame, entry ? std::optional(entry->help) : std::nullopt).ShowModal();
    // The text on display may have been edited just now, so it is fetched again. This happens
    // however the editor was closed.
    frame.showHelpOfSelection();
}

/// The table of all connector pins and what is connected to them, for whoever builds the loom.
void writeWiringTable(QorFrame& frame) {
    // The program variant decides the proposed file name; the user may still choose another.
    const wxString path = askFileToSave(
        &frame, {.title = commandTitle(Command::wiringTable, "Generate wiring table"),
                 .filters = "HTML files (*.html)|*.html",
                 .fileName = isVetrano() ? "qor_vetrano_wiring.html" : "qor_nerox_wiring.html"});
    // An empty path means that the user chose no file. The command then ends without a message,
    // since nothing was attempted.
    if (path.empty()) return;
    // The report is made from the memory map and tree as they are now, so edits not yet saved to a
    // project file count too.
    if (writeWiringReport(path, mainMemoryMap(), configTree()))
        showInformation(&frame, Text::wiringTableWritten);
    else
        showError(&frame, Text::wiringTableFailed);
}

void customizeKeys(QorFrame& frame) {
    // The labels carry the shortcuts, so they are renewed when the editor returns true; otherwise
    // they stay as they are.
    if (editShortcuts(&frame)) frame.commands().relabel();
}

/// Lets the user hide whole control strategies.
void chooseStrategies(QorFrame& frame) {
    // A working copy of the switches. The settings themselves stay untouched until the window is
    // confirmed, which is what makes leaving it without consequences possible.
    std::map<Option, bool> shown;
    // Any stored number other than 0 counts as shown: a stored 2 gives true here, and true is what
    // goes back on confirmation. Strategies that share an option share one entry, because the
    // option is the key.
    for (const Strategy& strategy : strategies())
        shown[strategy.option] = appSettings().getValue(strategy.option) != 0;
    // The window gets a function that makes its rows, not the rows themselves. That function
    // refers to `shown` and so must not outlive it: the window is declared later and is therefore
    // destroyed first.
    ePropertyWindow window(&frame, commandTitle(Command::availableStrategies, "Available strategies"), [&] {
        PropertyRows rows;
        // The rows follow the order of strategies(), not that of the map, which is sorted by
        // option.
        for (const Strategy& strategy : strategies())
            rows.push_back(switchRow(strategy.label, shown[strategy.option]));
        return rows;
    });
    // When this returns false, the function ends before the first setting is written and the
    // working copy is dropped.
    if (!window.layoutAndShow(290, 210)) return;
    // Every option in the copy is written, changed or not, so the settings afterwards match the
    // switches exactly.
    for (const auto& [option, isShown] : shown)
        appSettings().setValue(option, isShown);
    // A failed save is reported but does not end the function: the settings in memory have changed
    // by now.
    showFailure(&frame, saveConfig());
    // The tree is built anew after the settings are written, since the old one still reflects the
    // earlier choice of strategies.
    frame.explorer().build();
}

// Makes the complete list in two parts, the written rows first and the child windows after them.
// Called once, from commandHandlers.
std::vector<CommandHandler> createHandlers() {
    // A row has a command and a function of the frame, or a first and a last command and a
    // function that also gets a number. For nameOutputs to nameCanSwitches this number is cast
    // straight to UserNameGroup, so the commands of that range and the enumerators must keep the
    // same order. Lambdas stand where a signature differs: importOldProject takes a path as well,
    // which a menu command does not have. showUndoList gets a callback that keeps a reference to
    // the frame, so the frame must exist whenever it is called.
    std::vector<CommandHandler> handlers = {
        {Command::newProject, createProject},
        {Command::openProject, openProject},
        {Command::openBaseMap, openBaseMap},
        {Command::saveProject, saveProject},
        {Command::saveProjectAsXml, saveProjectAsXml},
        {Command::openPackage, openPackage},
        {Command::savePackage, savePackage},
        {Command::exportSelectedData, [](QorFrame& frame) { exportSelectedData(&frame, nullptr); }},
        {Command::importSelectedData, [](QorFrame& frame) { importSelectedData(&frame, nullptr); }},
        {Command::compareProject, compareProject},
        {Command::importOldProject, [](QorFrame& frame) { importOldProject(frame); }},
        {Command::restoreDefaults, restoreDefaults},
        {Command::makePermanent, makePermanent},
        {Command::exit, [](QorFrame& frame) { frame.Close(); }},

        {Command::undo, undoEdit},
        {Command::redo, redoEdit},
        {Command::exportVariables, showMemoryMapView},
        {Command::buildMemoryMap, buildMemoryMap},
        {Command::showUndoList, [](QorFrame& frame) { showUndoList([&frame] { buildMemoryMap(frame); }); }},

        {Command::showFullScreen, [](QorFrame& frame) { frame.toggleFullScreen(); }},
        {Command::showTreeView, [](QorFrame& frame) { frame.toggleExplorer(); }},
        {Command::showEventLog, [](QorFrame& frame) { frame.toggleEventLog(); }},
        {Command::switchFocus, [](QorFrame& frame) { frame.switchFocus(); }},
        {Command::collapseTree, [](QorFrame& frame) { frame.explorer().collapseAll(); }},

        {Command::closeAllWindows, [](QorFrame& frame) { frame.closeWindowsOfDesktop(); }},
        {Command::tileHorizontally, [](QorFrame& frame) { frame.area().tile(wxHORIZONTAL); }},
        {Command::tileVertically, [](QorFrame& frame) { frame.area().tile(wxVERTICAL); }},
        {Command::previousWindow, [](QorFrame& frame) { frame.area().activatePrevious(); }},
        {Command::nextWindow, [](QorFrame& frame) { frame.area().activateNext(); }},

        {Command::restoreDesktops, [](QorFrame& frame) { frame.desktopCommands().loadDesktops(); }},
        {Command::storeDesktops, [](QorFrame& frame) { frame.desktopCommands().storeDesktops(); }},
        {Command::openLayout, [](QorFrame& frame) { frame.desktopCommands().openLayout(); }},
        {Command::saveLayout, [](QorFrame& frame) { frame.desktopCommands().saveLayout(); }},
        {Command::nextDesktop, [](QorFrame& frame) { frame.desktopCommands().selectNext(1); }},
        {Command::previousDesktop, [](QorFrame& frame) { frame.desktopCommands().selectNext(-1); }},
        {Command::selectDesktop, Command::lastSelectDesktop,
         [](QorFrame& frame, int index) { frame.desktopBar().selectTab(index); }},

        {Command::generalOptions, showPreferencesWindow},
        {Command::customizeKeys, customizeKeys},
        {Command::availableStrategies, chooseStrategies},
        {Command::checkForUpdates, [](QorFrame&) { updateChecker().checkNow(); }},

        {Command::upgradeFirmware, [](QorFrame& frame) { frame.link().upgradeFirmwareFromMenu(); }},
        {Command::logbook, [](QorFrame& frame) { showLogbookWindow(&frame); }},
        {Command::devicePassword, changeDevicePassword},
        {Command::calibrateThrottle, [](QorFrame& frame) { calibrateThrottle(&frame); }},
        {Command::testOutputs, [](QorFrame& frame) { testOutputs(&frame); }},
        {Command::oilBleed, [](QorFrame& frame) { bleedDifferentialOil(&frame); }},
        {Command::calibrateWbo, calibrateWbo},
        {Command::setLoggerTime, setLoggerTime},
        {Command::killEngine, killEngine},
        {Command::resetEcu, resetEcu},
        {Command::vehicleVin, [](QorFrame& frame) { editVehicleVin(&frame); }},
        {Command::decodeVwCoding, [](QorFrame& frame) { decodeVwCoding(&frame); }},
        {Command::assignedOutputs,
         [](QorFrame& frame) { showChannelAssignments(&frame, ChannelKind::output); }},
        {Command::assignedInputs,
         [](QorFrame& frame) { showChannelAssignments(&frame, ChannelKind::input); }},
        {Command::nameOutputs, Command::nameCanSwitches,
         [](QorFrame& frame, int group) { editUserNames(&frame, static_cast<UserNameGroup>(group)); }},
        {Command::mathChannels, [](QorFrame& frame) { showMathChannelManager(&frame); }},
        {Command::autotune, [](QorFrame& frame) { runAutotune(&frame); }},
        {Command::userCanStream, [](QorFrame& frame) { editUserCanStream(&frame); }},
        {Command::wiringTable, writeWiringTable},
        {Command::projectComment, [](QorFrame& frame) { editProjectComment(&frame); }},

        {Command::generalHelp, showGeneralHelp},
        {Command::showPinout, showPinout},
        {Command::showHelpPanel,
         [](QorFrame& frame) { frame.helpPanel().setOpen(!frame.helpPanel().isOpen()); }},
        {Command::helpEditor, editHelp},
        {Command::about, [](QorFrame& frame) { showAboutScreen(&frame); }},
        {Command::contributors, [](QorFrame&) { showContributorsScreen(); }},
    };
    // The lambda captures `subject` by reference. This holds after the loop because the name
    // refers to an element of toolWindows, which lives as long as the program; a copy local to the
    // loop would leave the handler dangling.
    for (const auto& [command, subject] : toolWindows)
        handlers.emplace_back(command, [&subject](QorFrame&) { windowOpener().open(subject); });
    return handlers;
}

} // namespace

const std::vector<CommandHandler>& commandHandlers() {
    // A local static is initialised at the first call, and by the language just once even if
    // threads meet here. The vector is const and does not change later, so callers may keep
    // references to its rows.
    static const std::vector<CommandHandler> handlers = createHandlers();
    return handlers;
}
