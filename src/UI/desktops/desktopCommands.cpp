/*
 * Turns the user's desktop commands into calls on the children manager and the tab bar. Loading
 * and saving ask the same function for the path, so what is stored for a device name is found
 * again under it. A flag, set from outside and cleared by a load, holds back the saving of windows
 * that may no longer belong to that path.
 */
#include "UI/desktops/desktopCommands.h"

#include "Application/shell/commandTable.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"
#include "UI/desktops/childrenManager.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"

#include <wx/log.h>
#include <wx/window.h>

namespace {

wxString currentDesktopsFile() {
    return documentPaths().desktopsFile(appSettings().getValue(Option::loadECUDesktops)
                                            ? documentPaths().deviceName()
                                            : wxString(DocumentPaths::defaultDeviceName));
}

FileQuestion layoutQuestion(const wxString& title) {
    const wxString pattern = "*" + getLayoutExtension();
    return {.title = title,
            .filters = wxString::Format("Layout files (%s)|%s", pattern, pattern),
            .folder = documentPaths().productFolder(),
            .fileName = {}};
}

} // namespace

DesktopCommands::DesktopCommands(wxWindow& frame, eChildrenManager& manager, eTabbedView& bar)
    : m_frame(frame), m_manager(manager), m_bar(bar) {}

void DesktopCommands::loadDesktops() {
    wxLogInfo("Load desktops");
    wxString path = currentDesktopsFile();
    if (!wxFileExists(path)) path = documentPaths().oldDesktopsFile();
    // This last path is passed on unchecked: when it is missing too, the manager closes all
    // windows and logs it.
    if (!wxFileExists(path)) path = documentPaths().userDefaultLayout();
    m_manager.loadDesktops(path);
    m_areOthersDue = false;
}

Result<void> DesktopCommands::saveDefaultDesktops() {
    if (m_areOthersDue) return {};
    return m_manager.saveDesktops(currentDesktopsFile());
}

void DesktopCommands::keepDesktops() {
    const Result<void> saved = saveDefaultDesktops();
    // The exchange stores the newest outcome each time, so a success arms the message again. Of
    // the outcomes failure, failure, success, failure, the user hears of the first and the last.
    if (std::exchange(m_failureTold, !saved) || saved) return;
    // Runs from the event loop after this function has returned, so it holds its own copy of the
    // result.
    m_frame.CallAfter([&frame = m_frame, saved] { showFailure(&frame, saved, Text::warningExclaimed); });
}

void DesktopCommands::storeDesktops() {
    showFailure(&m_frame, saveDefaultDesktops(), Text::warningExclaimed);
}

void DesktopCommands::openLayout() {
    const wxString path =
        askFileToOpen(&m_frame, layoutQuestion(commandTitle(Command::openLayout, "Open desktops layout")));
    if (!path.empty()) m_manager.loadDesktops(path);
}

void DesktopCommands::saveLayout() {
    const wxString path =
        askFileToSave(&m_frame, layoutQuestion(commandTitle(Command::saveLayout, "Save desktops layout")));
    if (!path.empty()) showFailure(&m_frame, m_manager.saveDesktops(path), Text::warningExclaimed);
}

void DesktopCommands::selectNext(int step) {
    // The count is added because % keeps the sign: from tab 0 of 5, a step of -1 gives (0 - 1 + 5)
    // % 5 = 4. A step must not go back by more than the number of tabs.
    m_bar.selectTab((m_bar.activeTab() + step + m_bar.tabCount()) % m_bar.tabCount());
}
