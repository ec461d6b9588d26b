/*
 * Translates between the program's shortcut table and the toolkit, in both directions. Key events
 * become combinations that the table can compare, with keyboard layouts evened out on the way, and
 * table entries become accelerator texts behind the menu items. The table itself is only read
 * here.
 */
#include "UI/framework/menuShortcuts.h"

#include <wx/accel.h>
#include <wx/event.h>
#include <wx/frame.h>
#include <wx/menu.h>

#include <gtk/gtk.h>

namespace {

/// In the toolkit's words, which are not ours for the space bar and the numeric keypad.
wxString acceleratorText(const KeyCombination& keys) {
    // Each bool counts as 0 or 1, so only the flags of pressed keys enter. `ToRawString` gives the
    // untranslated names, which the toolkit can read back in any language.
    const int flags = keys.ctrl * wxACCEL_CTRL | keys.alt * wxACCEL_ALT | keys.shift * wxACCEL_SHIFT;
    return wxAcceleratorEntry(flags, keys.keyCode).ToRawString();
}

void labelItems(wxMenu& menu, const eShortcutTable& shortcuts) {
    for (wxMenuItem* item : menu.GetMenuItems()) {
        if (wxMenu* submenu = item->GetSubMenu()) {
            labelItems(*submenu, shortcuts);
            continue;
        }
        // Separators and items with automatic ids have negative ids and can't stand in the table.
        if (item->GetId() < 0) continue;
        const auto& entries = shortcuts.entries();
        // Searched from the back, so the last entry wins when several name the same command. The
        // label is read without its old accelerator, and a repeated call replaces the keys instead
        // of adding more.
        const auto last = std::find_if(entries.rbegin(), entries.rend(), [&](const eShortcut& entry) {
            return entry.menuCommandId == item->GetId();
        });
        if (last != entries.rend())
            item->SetItemLabel(item->GetItemLabelText() + "\t" + acceleratorText(last->keys));
    }
}

} // namespace

KeyCombination keysOf(const wxKeyEvent& event) {
    KeyCombination keys{.keyCode = event.GetKeyCode(),
                        .ctrl = event.ControlDown(),
                        .alt = event.AltDown(),
                        .shift = event.ShiftDown()};
    // The raw code is what the key typed. Where a digit needs Shift, as on a French keyboard,
    // Shift and the key yield '1' with the Shift flag cleared, since it only served to type the
    // digit.
    const auto sign = static_cast<int>(event.GetRawKeyCode());
    if (!keys.ctrl && !keys.alt && ((sign >= '0' && sign <= '9') || sign == '-' || sign == '=')) {
        keys.keyCode = sign;
        keys.shift = false;
    }
    // Shift is left as it is here: on a US keyboard Shift and the key of = type "+", which gives
    // '=' with Shift.
    if (keys.keyCode == '+' || sign == '+') keys.keyCode = '=';
    return keys;
}

void readAsLatin(wxKeyEvent& event) {
    if (event.GetKeyCode() || !event.HasModifiers()) return;
    guint* letters = nullptr; // what the key types in each of the user's languages
    int count = 0;
    gdk_keymap_get_entries_for_keycode(gdk_keymap_get_for_display(gdk_display_get_default()),
                                       event.GetRawKeyFlags(), nullptr, &letters, &count);
    // When the key has no entries, the count stays 0 and the search ends at once without a change.
    const guint* const latin =
        std::find_if(letters, letters + count, [](guint letter) { return letter >= 'a' && letter <= 'z'; });
    // The toolkit's codes for letters are the capitals: 'z' becomes 122 - 97 + 65 = 90, which is
    // 'Z'.
    if (latin != letters + count) event.m_keyCode = static_cast<long>(*latin) - 'a' + 'A';
    g_free(letters);
}

void sayWhatLetterDid(KeyFunction function) {
    const auto& [name, keys, menuCommand] = shortcutTable().get(function);
    // With the focus in a dialog, or nowhere, the cast gives null and nothing is said.
    auto* const frame = dynamic_cast<wxFrame*>(wxGetTopLevelParent(wxWindow::FindFocus()));
    if (frame && keys.keyCode >= 'A' && keys.keyCode <= 'Z') frame->SetStatusText(keys.text() + ": " + name);
}

void updateMenuLabels(wxMenuBar& menuBar, const eShortcutTable& shortcuts) {
    for (size_t position = 0; position < menuBar.GetMenuCount(); ++position)
        labelItems(*menuBar.GetMenu(position), shortcuts);
    menuBar.Refresh();
}

void showTabAsKeyOf(wxMenuItem& item) {
    // Changes only what the label draws; no key is bound by it.
    GtkWidget* label = gtk_bin_get_child(GTK_BIN(item.GetMenuItem()));
    if (GTK_IS_ACCEL_LABEL(label))
        gtk_accel_label_set_accel(GTK_ACCEL_LABEL(label), GDK_KEY_Tab, GDK_CONTROL_MASK);
}
