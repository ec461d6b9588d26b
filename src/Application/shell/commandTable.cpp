/*
 * Holds the main frame's commands and toolbar buttons as two constant tables, and turns command
 * rows into menu labels and window titles. Both tables are handed out as spans in their written
 * order. The id links them: a tool row carries a hint and an icon of its own, while the condition
 * for running the command stands in the command row, where isCommandEnabled finds it through
 * findCommand. Label and title start from the same text, but the label keeps mnemonic and keys
 * while the title drops them.
 */
#include "Application/shell/commandTable.h"

#include "Foundation/helpers/runMode.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

// The id stays 0 and no submenu is set. A line that opens a submenu has id 0 as well, so the id
// alone does not tell a separator. With developerOnly the separator shares the condition of the
// row behind it, as before exportVariables, the last row of the edit menu.
constexpr CommandRow separator(Menu menu, bool developerOnly = false) {
    return {.menu = menu, .developerOnly = developerOnly};
}

using enum Menu;
using namespace Command;

// Positional rows fill menu, id, text, icon, needs and helpText in that order; rows that set later
// fields name them, so that those between keep their defaults. A row without needs has
// Needs::nothing and passes the gate in any situation. An id must stand in one row only, because
// findCommand stops at the first match. Command::exit is written in full because the C library's
// exit may be visible too, which would make the bare name ambiguous.
constexpr CommandRow commandRows[] = {
    {file, newProject, Text::menuNewProject, "", Needs::noConnection},
    {file, openProject, Text::menuOpenProject},
    {file, openBaseMap, Text::menuOpenBaseMap},
    {file, saveProject, Text::menuSaveProject, "save"},
    {file, saveProjectAsXml, Text::menuSaveProjectAsXml, "save"},
    separator(file),
    {file, openPackage, Text::menuOpenPackage, "", Needs::noUpgrade},
    {file, savePackage, Text::menuSavePackage},
    separator(file),
    {file, exportSelectedData, Text::menuExportSelectedData},
    {file, importSelectedData, Text::menuImportSelectedData},
    {file, importOldProject, Text::menuImportOldProject},
    separator(file),
    {file, compareProject, Text::menuCompareProject},
    {.menu = file, .id = showFullScreen, .text = Text::menuFullScreen, .isCheckable = true},
    separator(file),
    {file, upgradeFirmware, Text::menuUpgradeFirmware, "", Needs::connection},
    {file, checkForUpdates, Text::checkForUpdates},
    separator(file),
    {file, restoreDefaults, Text::menuRestoreDefaults},
    separator(file),
    {file, makePermanent, Text::menuMakePermanent, "mkPerm"},
    separator(file),
    {file, Command::exit, Text::menuExit, "", Needs::nothing, Text::hintExit},

    {edit, Command::undo, Text::menuUndo, "undo", Needs::doneStep},
    {edit, redo, Text::menuRedo, "redo", Needs::undoneStep},
    {edit, showUndoList, Text::menuUndoList},
    separator(edit),
    {edit, showTreeView, Text::menuTreeView},
    {edit, showEventLog, Text::menuEventLog},
    separator(edit, true),
    {.menu = edit,
     .id = exportVariables,
     .text = Text::menuExportVariables,
     .helpText = Text::hintExportVariables,
     .developerOnly = true},

    {desktops, restoreDesktops, Text::menuRestoreDesktops},
    {desktops, storeDesktops, Text::menuStoreDesktops},
    separator(desktops),
    {desktops, openLayout, Text::menuOpenDesktopsTemplate},
    {desktops, saveLayout, Text::menuSaveDesktopsTemplate},
    separator(desktops),
    {desktops, nextDesktop, Text::menuNextDesktop},
    {desktops, previousDesktop, Text::menuPreviousDesktop},
    separator(desktops),
    {.menu = desktops, .text = Text::menuSwitchDesktop, .submenu = desktopList},
    {desktops, switchFocus, Text::menuSwitchFocus},
    {desktops, collapseTree, Text::menuCollapseTree},

    {tools, devicePassword, Text::devicePassword, "password", Needs::connectedChangeableEcu},
    {tools, calibrateThrottle, Text::dbwCalibrationTool, "etc", Needs::connectedChangeableEcu},
    {tools, calibrateWbo, Text::menuCalibrateWbo, "lambda", Needs::connection},
    {tools, testOutputs, Text::testOutputs, "outputTest", Needs::connection},
    {tools, oilBleed, Text::diffOilBleed, "oilBleed", Needs::connection},
    {tools, autotune, Text::autotune, "autotune", Needs::liveFrames},
    separator(tools),
    {tools, logbook, Text::logbook, "logbook", Needs::connection},
    {tools, userCanStream, Text::userCanStream, "canStream", Needs::changeableEcu},
    {tools, setLoggerTime, Text::menuSetLoggerTime, "setTime", Needs::connection},
    {tools, assignedOutputs, Text::menuAssignedOutputs, "outputList", Needs::changeableEcu},
    {tools, assignedInputs, Text::menuAssignedInputs, "inputsList", Needs::changeableEcu},
    {tools, wiringTable, Text::menuWiringTable, "table", Needs::changeableEcu},
    {.menu = tools, .text = Text::menuUserNames, .submenu = userNames},
    separator(tools),
    {tools, scope, Text::menuScope, "scope"},
    {tools, graphLog, Text::menuGraphLog, "Loggraph"},
    {tools, mathChannels, Text::mathChannels, "math"},
    {tools, tuneDisplay, Text::menuTuneDisplay, "Quicktune"},
    separator(tools),
    {tools, customizeKeys, Text::menuCustomizeKeys, "keyboard"},
    {tools, generalOptions, Text::menuGeneralOptions, "config"},
    {tools, availableStrategies, Text::menuAvailableStrategies, "availableStrategies", Needs::changeableEcu},
    separator(tools),
    {tools, decodeVwCoding, Text::menuDecodeVwCoding, "build", Needs::changeableEcu},
    separator(tools),
    {tools, vehicleVin, Text::menuVehicleVin, "vin", Needs::vehicleNumber},
    {tools, projectComment, Text::menuProjectComment, "comment", Needs::changeableEcu},
    separator(tools),
    {tools, killEngine, Text::menuKillEngine, "killEngine"},

    {userNames, nameOutputs, Text::outputs, "userNames", Needs::changeableEcu},
    {userNames, nameAnalogInputs, Text::analogInputs, "userNames", Needs::changeableEcu},
    {userNames, nameSwitches, Text::switches, "userNames", Needs::changeableEcu},
    {userNames, nameCanSwitches, Text::canSwitches, "userNames", Needs::changeableEcu},

    {help, generalHelp, Text::menuGeneralHelp},
    {help, showPinout, Text::menuShowPinout},
    {help, showHelpPanel, Text::menuHelpPanel},
    {help, about, Text::menuAbout},
    {.menu = help, .id = helpEditor, .text = Text::menuHelpEditor, .developerOnly = true},

    {window, tileVertically, Text::menuTileVertically},
    {window, tileHorizontally, Text::menuTileHorizontally},
    separator(window),
    {window, nextWindow, Text::menuNextWindow},
    {window, previousWindow, Text::menuPreviousWindow},
    separator(window),
    {window, closeAllWindows, Text::menuCloseAllWindows, "", Needs::nothing, Text::hintCloseAllWindows},

    // Only in the toolbar, or in no menu at all.
    {.id = buildMemoryMap, .developerOnly = true},
    {.id = resetEcu, .needs = Needs::connection},
    {.id = contributors},
};

// Positional buttons fill id, hint, icon and developerOnly, so the last value of buildMemoryMap
// marks it as a developer's button, like the separator before it. Empty braces make a plain
// separator. Hints are fixed English strings, not texts looked up by language. makePermanent asks
// for a connection here because its command row asks for nothing: offline its menu line does
// another job, which this hint would not describe.
constexpr ToolRow toolRows[] = {
    {.id = makePermanent, .hint = "Make tables permanent", .icon = "mkPerm", .needsConnection = true},
    {openProject, "Open project", "open"},
    {saveProject, "Save project", "save"},
    {},
    {restoreDesktops, "Restore desktops", "openDesktops"},
    {storeDesktops, "Store desktops", "saveDesktops"},
    {},
    {testOutputs, "Outputs test", "outputTest"},
    {assignedOutputs, "Show assigned outputs", "outputList"},
    {assignedInputs, "Show assigned inputs", "inputsList"},
    {customizeKeys, "Customize keys", "keyboard"},
    {availableStrategies, "Available strategies", "availableStrategies"},
    {logbook, "Logbook", "logbook"},
    {autotune, "Autotune", "autotune"},
    {generalOptions, "General options", "config"},
    {},
    {scope, "Scope (F5)", "Scope"},
    {graphLog, "Graph log (F6)", "Loggraph"},
    {tuneDisplay, "Tune display (F7)", "Quicktune"},
    {.developerOnly = true},
    {buildMemoryMap, "Build memory map", "build", true},
    {resetEcu, "Restart the ECU", "restart"},
};

/// The words of a menu's line without mnemonic, dots and keys.
wxString wordsOf(Text label) {
    // The keys go first, since they follow the tab, and then blanks at both ends. A label "  &Open
    // file...\tCtrl+O" becomes "&Open file...", and the next steps leave "Open file".
    wxString words = localizedText(label).BeforeFirst('\t').Trim().Trim(false);
    words.Replace("&", "");
    // One dot at a time, so a label may end in one, three or none.
    while (words.EndsWith("."))
        words.RemoveLast();
    return words;
}

} // namespace

std::span<const CommandRow> commandTable() {
    // The rows are constants with static storage, so the span and pointers into it stay valid for
    // the whole run.
    return commandRows;
}

std::span<const ToolRow> toolTable() {
    return toolRows;
}

const CommandRow* findCommand(int id) {
    const auto row = std::ranges::find(commandRows, id, &CommandRow::id);
    // Separators and submenu lines have id 0, so a search for 0 would stop at the first separator;
    // the test turns that into null. Callers such as isCommandEnabled rely on null for numbers
    // outside the table.
    return id == 0 || row == std::end(commandRows) ? nullptr : row;
}

wxString commandLabel(const CommandRow& row, bool isConnected) {
    const wxString label =
        localizedText(row.text).Trim(false); // some begin with blanks, and would stand out of line
    switch (row.id) {
    case makePermanent:
        // Offline the command only has to do with the marks of modified data, which is why its row
        // needs no connection. The label therefore has to be asked for again when the connection
        // changes.
        return localizedText(isConnected ? row.text : Text::menuClearModifiedMarks);
    case importOldProject:
        // The command is the same in both editions; only its wording follows the edition of the
        // run.
        return localizedText(isVetrano() ? Text::menuImportV1Project : row.text);
    case mathChannels:
        // The dots are added to the label alone, so the row's text stays usable as it is for a
        // window title.
        return label + "...";
    case switchFocus: // Tab is no key for a menu: the windows listen to it themselves
        return label.BeforeFirst('\t');
    default:
        return label;
    }
}

wxString commandTitle(int id, const wxString& english) {
    // Language 0 keeps the caller's wording and returns before the table is searched.
    if (currentLanguage() == 0) return english;
    // In other languages the id must have a row, since the result is used without a test for null;
    // 0 and unknown numbers are not allowed.
    const CommandRow& row = *findCommand(id);
    // Looks for the line that opens the menu in which the command stands. For nameOutputs that is
    // the userNames line in the tools menu, so the title joins the words of that line and those of
    // the command with a dash. For a command directly in the tools menu no line opens it, and the
    // title is the command's own words.
    const auto opener = std::ranges::find(commandRows, row.menu, &CommandRow::submenu);
    return (opener == std::end(commandRows) ? wxString() : wordsOf(opener->text) + " - ") + wordsOf(row.text);
}
