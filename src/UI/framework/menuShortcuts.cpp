#include "UI/framework/menuShortcuts.h"

#include <wx/event.h>
#include <wx/menu.h>
#include <wx/utils.h>

#include <gtk/gtk.h>

namespace {

void labelItems(wxMenu& menu, const eShortcutTable& shortcuts) {
    for (wxMenuItem* item : menu.GetMenuItems()) {
        if (wxMenu* submenu = item->GetSubMenu()) {
            labelItems(*submenu, shortcuts);
            continue;
        }
        if (item->GetId() < 0) continue;
        const auto& entries = shortcuts.entries();
        const auto last = std::find_if(entries.rbegin(), entries.rend(), [&](const eShortcut& entry) {
            return entry.menuCommandId == item->GetId();
        });
        if (last != entries.rend()) item->SetItemLabel(item->GetItemLabelText() + "\t" + last->keys.text());
    }
}

} // namespace

KeyCombination keysOf(const wxKeyEvent& event) {
    return {.keyCode = event.GetKeyCode(),
            .ctrl = event.ControlDown(),
            .alt = event.AltDown(),
            .shift = event.ShiftDown()};
}

bool isPressed(const eShortcutTable& shortcuts, const wxString& functionName) {
    const eShortcut* entry = shortcuts.find(functionName);
    return entry && wxGetKeyState(static_cast<wxKeyCode>(entry->keys.keyCode)) &&
           entry->keys.ctrl == wxGetKeyState(WXK_CONTROL) && entry->keys.alt == wxGetKeyState(WXK_ALT) &&
           entry->keys.shift == wxGetKeyState(WXK_SHIFT);
}

void updateMenuLabels(wxMenuBar& menuBar, const eShortcutTable& shortcuts) {
    for (size_t position = 0; position < menuBar.GetMenuCount(); ++position)
        labelItems(*menuBar.GetMenu(position), shortcuts);
    menuBar.Refresh();
}

void showTabAsKeyOf(wxMenuItem& item) {
    GtkWidget* label = gtk_bin_get_child(GTK_BIN(item.GetMenuItem()));
    if (GTK_IS_ACCEL_LABEL(label))
        gtk_accel_label_set_accel(GTK_ACCEL_LABEL(label), GDK_KEY_Tab, GdkModifierType{});
}
