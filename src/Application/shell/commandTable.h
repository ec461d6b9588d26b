#pragma once

#include "Application/desktops/desktopModel.h"

#include <span>

enum class Text : int;

/// The numbers of the main frame's commands. Shortcuts and other programs' habits know them: they stay.
namespace Command {
enum : int {
    showFullScreen = 100,

    openProject = 5000,
    newProject = 5002,
    saveProject = 5004,
    exit = 5006,
    undo = 5007,
    redo = 5008,
    about = 5014,
    closeAllWindows = 5021,
    tileHorizontally = 5231,
    tileVertically = 5232,
    previousWindow = 5234,
    nextWindow = 5235,

    buildMemoryMap = 8201,
    resetEcu = 8202,
    showUndoList = 8208,
    restoreDefaults = 8211,
    showTreeView = 8212,
    showEventLog = 8213,
    upgradeFirmware = 8214,
    makePermanent = 8219,
    exportVariables = 8338,
    restoreDesktops = 8356,
    storeDesktops = 8357,
    nextDesktop = 8358,
    previousDesktop = 8359,
    selectDesktop = 8363, ///< and those behind it, one for each desktop
    lastSelectDesktop = selectDesktop + maxDesktops - 1,
    switchFocus = 8383,
    collapseTree = 8384,
    assignedOutputs = 8388,
    wiringTable = 8389,
    contributors = 8393,
    generalHelp = 8394,
    showPinout = 8395,
    customizeKeys = 8404,
    openLayout = 8408,
    saveLayout = 8409,
    scope = 8410,
    graphLog = 8411,
    tuneDisplay = 8412,
    decodeVwCoding = 8414,
    vehicleVin = 8415,
    projectComment = 8416,
    killEngine = 8417,
    nameOutputs = 8418,
    nameAnalogInputs = 8419,
    nameSwitches = 8420,
    nameCanSwitches = 8421,
    generalOptions = 8422,
    availableStrategies = 8423,
    logbook = 8424,
    autotune = 8427,
    assignedInputs = 8436,
    importOldProject = 8440,
    openBaseMap = 8441,
    saveProjectAsXml = 8442,
    exportSelectedData = 8443,
    importSelectedData = 8444,
    compareProject = 8445,
    testOutputs = 8446,
    oilBleed = 8447,
    devicePassword = 8448,
    calibrateThrottle = 8449,
    calibrateWbo = 8450,
    userCanStream = 8451,
    setLoggerTime = 8483,
    helpEditor = 8514,
    showHelpPanel = 8530,
    savePackage = 8545,
    openPackage = 8546,
    checkForUpdates = 8547,
    mathChannels = 8548
};
} // namespace Command

/// The desktop bar fills `desktopList` with its tabs.
enum class Menu { none, file, edit, desktops, tools, help, window, desktopList, userNames };

/// What must hold for a command to run. The rules themselves are in commandGate.cpp.
enum class Needs {
    nothing,
    changeableEcu, ///< offline, or an ECU that takes changes from the user
    connection,
    connectedChangeableEcu,
    vehicleNumber, ///< the same, with firmware that keeps one
    liveFrames,
    noConnection,
    noUpgrade,
    undoneStep,
    doneStep
};

/// One command, with its line in a menu. The rows of a menu stand in the order in which it shows them.
struct CommandRow {
    Menu menu = Menu::none;
    int id = 0;  ///< 0: a separator, or the line that opens `submenu`
    Text text{}; ///< of the label
    const char* icon = "";
    Needs needs = Needs::nothing;
    Text helpText{}; ///< for the status hint
    Menu submenu = Menu::none;
    bool isCheckable = false;
    bool developerOnly = false;
};

/// One button of the toolbar; a separator has no command.
struct ToolRow {
    int id = 0;
    const char* hint = "";
    const char* icon = "";
    bool developerOnly = false;
    bool needsConnection = false; ///< though the menu offers it offline, too
};

std::span<const CommandRow> commandTable();
std::span<const ToolRow> toolTable();

/// The command's row, or null for a number that is none of the main frame's commands.
const CommandRow* findCommand(int id);

/// The label in the language of the run, with the standard keys behind a tab. Without a connection "Make
/// permanent" does something else, and is called so.
wxString commandLabel(const CommandRow& row, bool isConnected);

/// The title of the window that a command opens: the words by which the user chose it. English titles have
/// a wording of their own, such as "Output test" for "Test outputs".
wxString commandTitle(int id, const wxString& english);
