#include "UI/desktops/desktopCommands.h"

#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/localizedTexts.h"
#include "UI/desktops/childrenManager.h"
#include "UI/desktops/desktopIds.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"

#include <wx/filename.h>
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
    : m_frame(frame), m_manager(manager), m_bar(bar) {
    const auto on = [&](int id, auto action) { frame.Bind(wxEVT_MENU, action, id); };
    on(DesktopCommand::restore, [this](wxCommandEvent&) { loadDesktops(); });
    on(DesktopCommand::next, [this](wxCommandEvent&) { selectNext(1); });
    on(DesktopCommand::previous, [this](wxCommandEvent&) { selectNext(-1); });
    on(DesktopCommand::rename, [this](wxCommandEvent&) { m_bar.renameTab(); });
    frame.Bind(wxEVT_MENU, &DesktopCommands::onStore, this, DesktopCommand::store);
    frame.Bind(wxEVT_MENU, &DesktopCommands::onOpenLayout, this, DesktopCommand::openLayout);
    frame.Bind(wxEVT_MENU, &DesktopCommands::onSaveLayout, this, DesktopCommand::saveLayout);
    frame.Bind(
        wxEVT_MENU,
        [this](wxCommandEvent& event) { m_bar.selectTab(event.GetId() - DesktopCommand::select); },
        DesktopCommand::select, DesktopCommand::lastSelect);
}

void DesktopCommands::loadDesktops() {
    wxLogInfo("Load desktops");
    wxString path = currentDesktopsFile();
    if (!wxFileExists(path)) path = documentPaths().oldDesktopsFile();
    if (!wxFileExists(path)) path = documentPaths().userDefaultLayout();
    m_manager.loadDesktops(path);
}

Result<void> DesktopCommands::saveDefaultDesktops() {
    const Result<void> saved = m_manager.saveDesktops(currentDesktopsFile());
    if (!saved) wxLogError("%s", saved.error());
    return saved;
}

void DesktopCommands::onStore(wxCommandEvent&) {
    report(saveDefaultDesktops());
}

void DesktopCommands::onOpenLayout(wxCommandEvent&) {
    const wxString path = askFileToOpen(&m_frame, layoutQuestion("Open desktops layout"));
    if (!path.empty()) m_manager.loadDesktops(path);
}

void DesktopCommands::onSaveLayout(wxCommandEvent&) {
    const wxString path = askFileToSave(&m_frame, layoutQuestion("Save desktops layout"));
    if (!path.empty()) report(m_manager.saveDesktops(path));
}

void DesktopCommands::selectNext(int step) {
    m_bar.selectTab((m_bar.activeTab() + step + m_bar.tabCount()) % m_bar.tabCount());
}

void DesktopCommands::report(const Result<void>& saved) {
    if (!saved) localizedMessageBox(saved.error(), localizedText(5), wxOK | wxICON_ERROR, &m_frame);
}
