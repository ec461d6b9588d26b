/*
 * Maps the commands of the client to what they do. Each entry pairs a command with a lambda that
 * gets the frame at the call and passes the work on to the frame, to one of its parts or to a
 * dialog function. The lambdas capture nothing, so the one table holds no frame and stays valid
 * when a frame is closed.
 */
#include "UI/shell/commandHandlers.h"

#include "Application/shell/commandTable.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/mdiArea.h"
#include "UI/parameters/undoListView.h"
#include "UI/shell/mainFrame.h"
#include "UI/shell/splashScreens.h"
#include "UI/shell/vehicleDialogs.h"

const std::vector<CommandHandler>& commandHandlers() {
    // Built at the first call and kept until the program ends, so the returned reference may be
    // stored. An entry with two commands covers the range from the first to the last, and its
    // lambda also takes an index: one entry serves all the desktops. Next and previous desktop
    // share one method and differ in the sign of the step.
    static const std::vector<CommandHandler> handlers = {
        {Command::exit, [](QorFrame& frame) { frame.Close(); }},

        {Command::showUndoList, [](QorFrame& frame) { showUndoList(frame.area()); }},

        {Command::showFullScreen, [](QorFrame& frame) { frame.toggleFullScreen(); }},
        {Command::showTreeView, [](QorFrame& frame) { frame.toggleExplorer(); }},
        {Command::showEventLog, [](QorFrame& frame) { frame.toggleEventLog(); }},
        {Command::switchFocus, [](QorFrame& frame) { frame.switchFocus(); }},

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
        {Command::renameDesktop, [](QorFrame& frame) { frame.desktopBar().renameTab(); }},
        {Command::selectDesktop, Command::lastSelectDesktop,
         [](QorFrame& frame, int index) { frame.desktopBar().selectTab(index); }},

        {Command::vehicleVin, [](QorFrame& frame) { editVehicleVin(&frame); }},

        {Command::about, [](QorFrame& frame) { showAboutScreen(&frame); }},
        {Command::contributors, [](QorFrame&) { showContributorsScreen(); }},
    };
    return handlers;
}
