/*
 * Turns the command table into the menu bar and the tool table into the toolbar. Menus are built
 * once, recursively, and each item made from a command row is recorded together with that row.
 * Relabelling and enabling later walk these records instead of the menus, so items in submenus are
 * reached without recursion. Developer rows are left out while building.
 */
#include "UI/mainFrame/frameMenus.h"

#include "Foundation/helpers/runMode.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/iconStore.h"
#include "UI/framework/menuShortcuts.h"

#include <wx/frame.h>
#include <wx/menu.h>
#include <wx/toolbar.h>

#include <algorithm>

namespace {

struct MenuTitle {
    Menu menu;
    Text text; ///< none: the toolkit's own word
};
constexpr MenuTitle menuTitles[] = {{Menu::file, Text::menuFile},         {Menu::edit, Text::menuEdit},
                                    {Menu::desktops, Text::menuDesktops}, {Menu::tools, Text::menuTools},
                                    {Menu::window, Text::none},           {Menu::help, Text::menuHelp}};

wxString titleOf(const MenuTitle& title) {
    return title.text != Text::none ? localizedText(title.text) : wxGetTranslation("&Window");
}

/// Keeps the toolkit from putting pictures of its own beside commands that it knows, and the labels
/// in line.
wxBitmap blankPicture() {
    const int size = iconStore().iconSize();
    wxImage picture(size, size);
    picture.InitAlpha();
    std::fill_n(picture.GetAlpha(), size * size, wxIMAGE_ALPHA_TRANSPARENT);
    return picture;
}

bool isShown(bool developerOnly) {
    return !developerOnly || runMode().developer;
}

} // namespace

FrameMenus::FrameMenus(wxFrame& frame) : m_bar(new wxMenuBar) {
    for (const MenuTitle& title : menuTitles)
        m_bar->Append(build(title.menu), titleOf(title));
    frame.SetMenuBar(m_bar);
}

wxMenu* FrameMenus::build(Menu menu) {
    auto* result = new wxMenu;
    m_menus[menu] = result;
    for (const CommandRow& row : commandTable()) {
        if (row.menu != menu || !isShown(row.developerOnly)) continue;
        if (row.text == Text::none) {
            result->AppendSeparator();
            continue;
        }
        const wxString help = localizedText(row.helpText);
        // A row that opens a submenu gets wxID_ANY instead of its own id. The submenu is built
        // while the item is being made, so its lines stand in m_lines before the line of their
        // opener.
        auto* item =
            new wxMenuItem(result, row.submenu == Menu::none ? row.id : wxID_ANY, commandLabel(row, false),
                           help, row.isCheckable ? wxITEM_CHECK : wxITEM_NORMAL,
                           row.submenu == Menu::none ? nullptr : build(row.submenu));
        // A menu item wants its picture before it is appended. Checkable items get none, which
        // leaves the place to the check mark.
        if (!row.isCheckable) item->SetBitmap(*row.icon ? iconStore().getBitmap(row.icon) : blankPicture());
        m_lines.push_back({&row, result->Append(item)});
    }
    return result;
}

void FrameMenus::relabel(bool isConnected) {
    for (const Line& line : m_lines)
        line.item->SetItemLabel(commandLabel(*line.row, isConnected));
    updateMenuLabels(*m_bar, shortcutTable());
    // The item must exist, as the result is dereferenced: the table needs a switchFocus row in a
    // menu that is built.
    showTabAsKeyOf(*m_bar->FindItem(Command::switchFocus));
}

void FrameMenus::enable(const std::function<bool(int command)>& isEnabled) {
    // An opener is judged by the lines of its submenu: with three lines of which one may run it
    // stays on, and when none may run it goes grey. A submenu without recorded lines stays on.
    const auto isUseful = [&](const CommandRow& row) {
        if (row.submenu == Menu::none) return isEnabled(row.id);
        const auto isIn = [&](const Line& line) { return line.row->menu == row.submenu; };
        return std::ranges::none_of(m_lines, isIn) || std::ranges::any_of(m_lines, [&](const Line& line) {
                   return isIn(line) && isEnabled(line.row->id);
               });
    };
    for (const Line& line : m_lines) {
        const bool enabled = isUseful(*line.row);
        if (line.item->IsEnabled() != enabled) line.item->Enable(enabled);
    }
}

wxToolBar* createToolBar(wxFrame& frame) {
    wxToolBar* bar = frame.CreateToolBar(wxTB_HORIZONTAL | wxTB_FLAT | wxTB_NODIVIDER);
    bar->SetToolBitmapSize(wxSize(iconStore().iconSize(), iconStore().iconSize()));
    for (const ToolRow& tool : toolTable()) {
        if (!isShown(tool.developerOnly)) continue;
        // An id of 0 stands for a separator.
        if (!tool.id) {
            bar->AddSeparator();
            continue;
        }
        const bool darkGraph = tool.id == Command::graphLog && appSettings().darkModeActive;
        const wxString icon = darkGraph ? "graph" : tool.icon;
        bar->AddTool(tool.id, "", iconStore().getBitmap(icon), iconStore().getDisabledBitmap(icon),
                     wxITEM_NORMAL, tool.hint);
    }
    // The tools added above appear only after this call.
    bar->Realize();
    return bar;
}
