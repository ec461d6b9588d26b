#pragma once

#include <wx/string.h>

#include <functional>
#include <optional>
#include <vector>

class wxWindow;

/// One line of a popup menu. An empty row, `{}`, is a separator; those that would separate nothing are left
/// out.
struct MenuRow {
    wxString label{}; ///< keys may follow a tab; a user's text goes through `menuLabelOf`
    std::function<void()> run{};
    bool enabled = true;
    std::optional<bool> checked{}; ///< makes it a check item
    wxString icon{};               ///< name in the icon store; not for check items
    std::vector<MenuRow> submenu{};
};
using MenuRows = std::vector<MenuRow>;

/// Shows a menu at the mouse, and runs what the user chooses after the menu has gone:
///
///     showPopupMenu(*this, {{.label = "Move up", .run = [&] { move(-1); }, .enabled = row > 0},
///                           {},
///                           {.label = "Grid", .run = [&] { m_grid = !m_grid; }, .checked = m_grid}});
void showPopupMenu(wxWindow& window, const MenuRows& rows);

/// Who shows the menu and answers with the chosen row, or null. In tests it is a `TestUser`.
using MenuChooser = std::function<const MenuRow*(wxWindow& window, const MenuRows& rows)>;
MenuChooser& menuChooser();
