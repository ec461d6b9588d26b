#include "Application/shell/commandTable.h"

#include "Foundation/helpers/runMode.h"
#include "Foundation/texts/localizedTexts.h"

#include <algorithm>

namespace {

constexpr CommandRow separator(Menu menu, bool developerOnly = false) {
    return {.menu = menu, .developerOnly = developerOnly};
}

using enum Menu;
using namespace Command;

constexpr CommandRow commandRows[] = {
    {file, newProject, 72, "", Needs::noConnection},
    {file, openProject, 73},
    {file, openBaseMap, 74},
    {file, saveProject, 75, "save"},
    {file, saveProjectAsXml, 76, "save"},
    separator(file),
    {file, openPackage, 56, "", Needs::noUpgrade},
    {file, savePackage, 57},
    separator(file),
    {file, exportSelectedData, 77},
    {file, importSelectedData, 78},
    {file, importOldProject, 79},
    separator(file),
    {file, compareProject, 80},
    {.menu = file, .id = showFullScreen, .text = 81, .isCheckable = true},
    separator(file),
    {file, upgradeFirmware, 82, "", Needs::connection},
    {file, checkForUpdates, 568},
    separator(file),
    {file, restoreDefaults, 83},
    separator(file),
    {file, makePermanent, 84, "mkPerm", Needs::changeableEcu},
    separator(file),
    {file, Command::exit, 85, "", Needs::nothing, 86},

    {edit, Command::undo, 91, "undo", Needs::doneStep},
    {edit, redo, 92, "redo", Needs::undoneStep},
    {edit, showUndoList, 93},
    separator(edit),
    {edit, showTreeView, 94},
    {edit, showEventLog, 95},
    separator(edit, true),
    {.menu = edit, .id = exportVariables, .text = 59, .helpText = 96, .developerOnly = true},

    {desktops, restoreDesktops, 114},
    {desktops, storeDesktops, 115},
    separator(desktops),
    {desktops, openLayout, 116},
    {desktops, saveLayout, 117},
    separator(desktops),
    {desktops, nextDesktop, 138},
    {desktops, previousDesktop, 139},
    separator(desktops),
    {.menu = desktops, .text = 140, .submenu = desktopList},
    {desktops, switchFocus, 141},
    {desktops, collapseTree, 142},

    {tools, devicePassword, 97, "password", Needs::connectedChangeableEcu},
    {tools, calibrateThrottle, 98, "etc", Needs::connectedChangeableEcu},
    {tools, calibrateWbo, 99, "lambda", Needs::connection},
    {tools, testOutputs, 100, "outputTest", Needs::connection},
    {tools, oilBleed, 101, "oilBleed", Needs::connection},
    {tools, autotune, 60, "autotune", Needs::liveFrames},
    separator(tools),
    {tools, logbook, 61, "logbook", Needs::connection},
    {tools, userCanStream, 102, "canStream", Needs::changeableEcu},
    {tools, setLoggerTime, 103, "setTime", Needs::connection},
    {tools, assignedOutputs, 104, "outputList", Needs::changeableEcu},
    {tools, assignedInputs, 105, "inputsList", Needs::changeableEcu},
    {tools, wiringTable, 106, "table", Needs::changeableEcu},
    {.menu = tools, .text = 66, .submenu = userNames},
    separator(tools),
    {tools, scope, 107, "scope"},
    {tools, graphLog, 108, "Loggraph"},
    {tools, mathChannels, 733, "math"},
    {tools, tuneDisplay, 109, "Quicktune"},
    separator(tools),
    {tools, customizeKeys, 110, "keyboard"},
    {tools, generalOptions, 111, "config"},
    {tools, availableStrategies, 112, "availableStrategies", Needs::changeableEcu},
    separator(tools),
    {tools, decodeVwCoding, 69, "build", Needs::changeableEcu},
    separator(tools),
    {tools, vehicleVin, 70, "vin", Needs::vehicleNumber},
    {tools, projectComment, 113, "comment", Needs::changeableEcu},
    separator(tools),
    {tools, killEngine, 71, "restart"},

    {userNames, nameOutputs, 62, "userNames", Needs::changeableEcu},
    {userNames, nameAnalogInputs, 63, "userNames", Needs::changeableEcu},
    {userNames, nameSwitches, 64, "userNames", Needs::changeableEcu},
    {userNames, nameCanSwitches, 65, "userNames", Needs::changeableEcu},

    {help, generalHelp, 87},
    {help, showPinout, 88},
    {help, showHelpPanel, 89},
    {help, about, 90},
    {.menu = help, .id = helpEditor, .text = 58, .developerOnly = true},

    {window, tileVertically, 47},
    {window, tileHorizontally, 48},
    separator(window),
    {window, nextWindow, 50},
    {window, previousWindow, 49},
    separator(window),
    {window, closeAllWindows, 51, "", Needs::nothing, 52},

    // Only in the toolbar, or in no menu at all.
    {.id = buildMemoryMap, .developerOnly = true},
    {.id = resetEcu, .needs = Needs::connection},
    {.id = contributors},
};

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
    {resetEcu, "REBOOT QOR NEROX", "restart"},
};

} // namespace

std::span<const CommandRow> commandTable() {
    return commandRows;
}

std::span<const ToolRow> toolTable() {
    return toolRows;
}

const CommandRow* findCommand(int id) {
    const auto row = std::ranges::find(commandRows, id, &CommandRow::id);
    return id == 0 || row == std::end(commandRows) ? nullptr : row;
}

wxString commandLabel(const CommandRow& row, bool isConnected) {
    constexpr int clearMarksText = 148;
    constexpr int importFirstGenerationText = 722;
    wxString label = localizedText(row.text);
    switch (row.id) {
    case makePermanent:
        return localizedText(isConnected ? row.text : clearMarksText);
    case importOldProject:
        return localizedText(isVetrano() ? importFirstGenerationText : row.text);
    case mathChannels:
        return label + "...";
    case switchFocus: // Tab is no key for a menu: the windows listen to it themselves
        label.Replace("\t", "    ");
        return label;
    default:
        return label;
    }
}
