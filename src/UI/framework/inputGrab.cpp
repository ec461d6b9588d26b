#include "UI/framework/inputGrab.h"

#include <wx/combo.h>
#include <wx/window.h>

#include <gtk/gtk.h>

#include <algorithm>
#include <vector>

namespace {
constexpr char mark[] = "ecu-may-return", keyMark[] = "asks-for-key";

bool isListDroppedDown() {
    for (const wxWindow* window = wxWindow::FindFocus(); window; window = window->GetParent())
        if (const auto* list = dynamic_cast<const wxComboCtrl*>(window)) return list->IsPopupShown();
    return false;
}
} // namespace

bool isInputGrabbed() {
    return gtk_grab_get_current() || wxWindow::GetCapture() || isListDroppedDown();
}

bool closeDialogs(int count) {
    GList* const windows = gtk_window_list_toplevels();
    std::vector<GtkWindow*> dialogs;
    for (const GList* each = windows; each; each = each->next)
        if (GtkWindow* window = GTK_WINDOW(each->data);
            gtk_window_get_modal(window) && gtk_widget_get_visible(GTK_WIDGET(window)))
            dialogs.push_back(window);
    g_list_free(windows);
    if (std::ssize(dialogs) != count) return false;
    std::ranges::for_each(dialogs, gtk_window_close);
    return true;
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
    bool isActive = GTK_IS_MENU(gtk_grab_get_current());
    for (const GList* each = windows; each; each = each->next)
        isActive |= gtk_window_is_active(GTK_WINDOW(each->data)) != 0;
    g_list_free(windows);
    return isActive;
}

void letEcuReturnUnder(wxWindow& dialog) {
    g_object_set_data(G_OBJECT(dialog.GetHandle()), mark, &dialog);
}

bool mayEcuReturn() {
    GtkWidget* const grabbing = gtk_grab_get_current();
    return grabbing && g_object_get_data(G_OBJECT(grabbing), mark) && !wxWindow::GetCapture();
}
