/*
 * Plays the user's mouse, keyboard and clipboard to the windows under test. Moves and clicks go
 * through the window system, while turnWheel() and strikeKey() build GTK events and hand them over
 * directly. The wheel and the double click act wherever the pointer is, so moveMouseTo() comes
 * first. The mouse functions settle before they return; strikeKey() returns as soon as GTK has
 * handled its events.
 */
#include "support/windows/keyboard.h"

#include <gtest/gtest.h>
#include <gtk/gtk.h>
#include <wx/clipbrd.h>

#include <algorithm>
#include <cctype>

namespace {

struct NamedKey {
    int key;
    unsigned symbol;
};
// Keys that strikeKey() cannot derive from a character.
constexpr NamedKey namedKeys[] = {
    {WXK_LEFT, GDK_KEY_Left}, {WXK_RIGHT, GDK_KEY_Right},    {WXK_UP, GDK_KEY_Up},
    {WXK_DOWN, GDK_KEY_Down}, {WXK_RETURN, GDK_KEY_Return},  {WXK_ESCAPE, GDK_KEY_Escape},
    {WXK_HOME, GDK_KEY_Home}, {WXK_END, GDK_KEY_End},        {WXK_PAGEDOWN, GDK_KEY_Page_Down},
    {WXK_TAB, GDK_KEY_Tab},   {WXK_PAGEUP, GDK_KEY_Page_Up}, {WXK_NUMPAD_SUBTRACT, GDK_KEY_KP_Subtract},
    {WXK_MENU, GDK_KEY_Menu}};

} // namespace

void copyText(const wxString& text) {
    const wxClipboardLocker clipboard;
    // The clipboard takes ownership of the object, so nobody deletes it here.
    wxTheClipboard->SetData(new wxTextDataObject(text));
}

void moveMouseTo(const wxWindow& window, const wxPoint& place) {
    wxUIActionSimulator().MouseMove(window.ClientToScreen(place));
    settle();
}

void clickAt(const wxWindow& window, const wxPoint& place, int button) {
    moveMouseTo(window, place);
    wxUIActionSimulator().MouseClick(button);
    settle();
}

void turnWheel() {
    GdkDevice* const mouse = gdk_seat_get_pointer(gdk_display_get_default_seat(gdk_display_get_default()));
    int x = 0, y = 0;
    GdkWindow* const below = gdk_device_get_window_at_position(mouse, &x, &y);
    // Null when the pointer is over none of the program's own windows.
    ASSERT_TRUE(below);
    GdkEvent* const event = gdk_event_new(GDK_SCROLL);
    // gdk_event_free() gives up a reference to the window, so the event needs one of its own.
    event->scroll.window = GDK_WINDOW(g_object_ref(below));
    event->scroll.x = x;
    event->scroll.y = y;
    event->scroll.direction = GDK_SCROLL_DOWN;
    gdk_event_set_device(event, mouse);
    gtk_main_do_event(event);
    gdk_event_free(event);
    settle();
}

void doubleClick() {
    GtkSettings* const settings = gtk_settings_get_default();
    int usual = 0;
    g_object_get(settings, "gtk-double-click-time", &usual, nullptr);
    // With a patience of 1 ms the first click does not join an earlier one; with 60000 ms the
    // second joins the first even after a slow settle(). The usual setting is put back afterwards,
    // since it holds for the whole program.
    for (const int patience : {1, 60000}) { // only the second click belongs to one before
        g_object_set(settings, "gtk-double-click-time", patience, nullptr);
        wxUIActionSimulator().MouseClick();
        settle();
    }
    g_object_set(settings, "gtk-double-click-time", usual, nullptr);
}

void strikeKey(wxWindow& frame, int key, int modifiers, int repeats) {
    const auto named = std::ranges::find(namedKeys, key, &NamedKey::key);
    // Letters are looked up in lower case, so 'A' alone strikes a plain "a"; a capital needs
    // wxMOD_SHIFT.
    const unsigned symbol =
        named == std::end(namedKeys) ? gdk_unicode_to_keyval(std::tolower(key)) : named->symbol;
    GdkKeymapKey* places = nullptr;
    int count = 0;
    gdk_keymap_get_entries_for_keyval(gdk_keymap_get_for_display(gdk_display_get_default()), symbol, &places,
                                      &count);
    ASSERT_GT(count, 0) << "no such key: " << key;
    // Level 1 is what a key gives with Shift, such as '%' on a US keyboard. The event then carries
    // Shift even if the caller has not asked for it.
    unsigned state = places[0].level == 1 ? GDK_SHIFT_MASK : 0;
    if (modifiers & wxMOD_SHIFT) state |= GDK_SHIFT_MASK;
    if (modifiers & wxMOD_CONTROL) state |= GDK_CONTROL_MASK;
    if (modifiers & wxMOD_ALT) state |= GDK_MOD1_MASK;
    static guint32 time = 0; // the toolkit takes events of one time for the same
    // One round more than `repeats`, and the last is the release: 3 repeats make three presses and
    // one release, as a key that is held down does.
    for (int i = 0; i <= repeats; ++i) {
        GdkEvent* event = gdk_event_new(i < repeats ? GDK_KEY_PRESS : GDK_KEY_RELEASE);
        event->key.window = GDK_WINDOW(g_object_ref(gtk_widget_get_window(frame.GetHandle())));
        event->key.keyval = symbol;
        event->key.hardware_keycode = static_cast<guint16>(places[0].keycode);
        event->key.state = state;
        event->key.time = ++time;
        // GDK warns of key events that have no device.
        gdk_event_set_device(event,
                             gdk_seat_get_keyboard(gdk_display_get_default_seat(gdk_display_get_default())));
        gtk_main_do_event(event);
        gdk_event_free(event);
    }
    g_free(places);
}
