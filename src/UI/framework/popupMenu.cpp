#include "UI/framework/popupMenu.h"

#include "UI/framework/iconStore.h"

#include <wx/menu.h>
#include <wx/utils.h>
#include <wx/window.h>

#include <gtk/gtk.h>

#include <utility>

namespace {

/// An item's id is its place in `listed`, from 1.
void fill(wxMenu& menu, const MenuRows& rows, std::vector<const MenuRow*>& listed) {
    bool separate = false;
    for (const MenuRow& row : rows) {
        if (row.label.empty()) {
            separate = menu.GetMenuItemCount() > 0;
            continue;
        }
        if (std::exchange(separate, false)) menu.AppendSeparator();
        wxMenu* submenu = row.submenu.empty() ? nullptr : new wxMenu;
        if (submenu) fill(*submenu, row.submenu, listed);
        listed.push_back(&row);
        auto* item = new wxMenuItem(&menu, static_cast<int>(listed.size()), row.label, "",
                                    row.checked ? wxITEM_CHECK : wxITEM_NORMAL, submenu);
        if (!row.icon.empty()) item->SetBitmap(iconStore().getBitmap(row.icon));
        menu.Append(item);
        if (row.checked) item->Check(*row.checked);
        item->Enable(row.enabled && (submenu || row.run));
    }
}

/// The button that has opened the menu chooses nothing when it is let go, however late.
gboolean letGo(GtkWidget*, GdkEventButton*, gpointer isHeld) {
    return std::exchange(*static_cast<bool*>(isHeld), false);
}

const MenuRow* askUser(wxWindow& window, const MenuRows& rows) {
    wxMenu menu;
    std::vector<const MenuRow*> listed;
    fill(menu, rows, listed);
    // The choice ends here: further up, its id would be taken for that of a command.
    const MenuRow* chosen = nullptr;
    menu.Bind(wxEVT_MENU, [&](wxCommandEvent& event) { chosen = listed[event.GetId() - 1]; });
    menu.Bind(wxEVT_UPDATE_UI, [](wxUpdateUIEvent&) {});
    const wxMouseState mouse = wxGetMouseState();
    bool isHeld = mouse.LeftIsDown() || mouse.RightIsDown();
    g_signal_connect(menu.m_menu, "button-release-event", G_CALLBACK(letGo), &isHeld);
    if (!listed.empty()) window.PopupMenu(&menu);
    return chosen;
}

} // namespace

MenuChooser& menuChooser() {
    static MenuChooser chooser = askUser;
    return chooser;
}

void showPopupMenu(wxWindow& window, const MenuRows& rows) {
    const MenuRow* chosen = menuChooser()(window, rows);
    if (chosen && chosen->run) chosen->run();
}
