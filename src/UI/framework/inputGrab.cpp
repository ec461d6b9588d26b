/*
 * Reads and changes GTK's state of grabs, modal windows and focus, beside what wxWidgets knows of
 * them. The grab links the functions: menus and modal windows hold it, `KeptInput` sets it again,
 * and the mark for key assignment counts only on the widget that has it at the moment.
 */
#include "UI/framework/inputGrab.h"

#include <wx/combo.h>
#include <wx/toplevel.h>

#include <gtk/gtk.h>

namespace {
constexpr char keyMark[] = "asks-for-key";

bool isListDroppedDown() {
    // The focus may lie in a child of the combo control, such as its text field, so the search
    // climbs to the nearest one.
    for (const wxWindow* window = wxWindow::FindFocus(); window; window = window->GetParent())
        if (const auto* list = dynamic_cast<const wxComboCtrl*>(window)) return list->IsPopupShown();
    return false;
}
} // namespace

bool isInputGrabbed() {
    return gtk_grab_get_current() || wxWindow::GetCapture() || isListDroppedDown();
}

void takeInputFrom(const wxWindow& owner, wxTopLevelWindow& window) {
    if (!gtk_window_get_modal(GTK_WINDOW(owner.GetHandle()))) return;
    window.SetExtraStyle(window.GetExtraStyle() | wxTOPLEVEL_EX_DIALOG); // else its close button does nothing
    gtk_window_set_modal(GTK_WINDOW(window.GetHandle()), true);
}

KeptInput::KeptInput() {
    // The extra reference keeps each widget's memory valid until the destructor, even if its
    // window is destroyed in between.
    for (const wxWindow* window : wxTopLevelWindows)
        if (GtkWidget* const focused = gtk_window_get_focus(GTK_WINDOW(window->GetHandle())))
            m_focused.push_back(GTK_WIDGET(g_object_ref(focused)));
}

KeptInput::~KeptInput() {
    for (const wxWindow* window : wxTopLevelWindows) // the oldest first, so that the topmost has it
        if (window->IsShown() && gtk_window_get_modal(GTK_WINDOW(window->GetHandle())))
            gtk_grab_add(window->GetHandle());
    for (GtkWidget* const focused : m_focused) {
        GtkWidget* const window = gtk_widget_get_toplevel(focused); // itself, when it has gone meanwhile
        if (GTK_IS_WINDOW(window)) gtk_window_set_focus(GTK_WINDOW(window), focused);
        g_object_unref(focused);
    }
}

void letUserAssignKey(wxWindow& dialog, bool isAsking) {
    g_object_set_data(G_OBJECT(dialog.GetHandle()), keyMark, isAsking ? &dialog : nullptr);
}

bool isKeyBeingAssigned() {
    GtkWidget* const grabbing = gtk_grab_get_current();
    return grabbing && g_object_get_data(G_OBJECT(grabbing), keyMark);
}

bool isProgramInFront() {
    GList* const windows = gtk_window_list_toplevels();
    // An open menu holds the grab and counts even when none of the windows is active.
    bool isActive = GTK_IS_MENU(gtk_grab_get_current());
    for (const GList* each = windows; each; each = each->next)
        isActive |= gtk_window_is_active(GTK_WINDOW(each->data)) != 0;
    // Only the list is freed; the windows in it carry no extra reference.
    g_list_free(windows);
    return isActive;
}
