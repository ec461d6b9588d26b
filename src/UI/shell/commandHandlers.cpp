#include "UI/shell/commandHandlers.h"

#include "Application/shell/commandTable.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/mdiArea.h"
#include "UI/shell/mainFrame.h"
#include "UI/shell/splashScreens.h"
#include "UI/shell/vehicleDialogs.h"

const std::vector<CommandHandler>& commandHandlers() {
    using namespace Command;
    static const std::vector<CommandHandler> handlers = {
        {Command::exit, [](QorFrame& frame) { frame.Close(); }},

        {showFullScreen, [](QorFrame& frame) { frame.toggleFullScreen(); }},
        {showTreeView, [](QorFrame& frame) { frame.toggleExplorer(); }},
        {showEventLog, [](QorFrame& frame) { frame.toggleEventLog(); }},
        {switchFocus, [](QorFrame& frame) { frame.switchFocus(); }},

        {closeAllWindows, [](QorFrame& frame) { frame.closeWindowsOfDesktop(); }},
        {tileHorizontally, [](QorFrame& frame) { frame.area().tile(wxHORIZONTAL); }},
        {tileVertically, [](QorFrame& frame) { frame.area().tile(wxVERTICAL); }},
        {previousWindow, [](QorFrame& frame) { frame.area().activatePrevious(); }},
        {nextWindow, [](QorFrame& frame) { frame.area().activateNext(); }},

        {restoreDesktops, [](QorFrame& frame) { frame.desktopCommands().loadDesktops(); }},
        {storeDesktops, [](QorFrame& frame) { frame.desktopCommands().storeDesktops(); }},
        {openLayout, [](QorFrame& frame) { frame.desktopCommands().openLayout(); }},
        {saveLayout, [](QorFrame& frame) { frame.desktopCommands().saveLayout(); }},
        {nextDesktop, [](QorFrame& frame) { frame.desktopCommands().selectNext(1); }},
        {previousDesktop, [](QorFrame& frame) { frame.desktopCommands().selectNext(-1); }},
        {renameDesktop, [](QorFrame& frame) { frame.desktopBar().renameTab(); }},
        {selectDesktop, lastSelectDesktop,
         [](QorFrame& frame, int index) { frame.desktopBar().selectTab(index); }},

        {vehicleVin, [](QorFrame& frame) { editVehicleVin(&frame); }},

        {about, [](QorFrame& frame) { showAboutScreen(&frame); }},
        {contributors, [](QorFrame&) { showContributorsScreen(); }},
    };
    return handlers;
}
