#include "UI/framework/inputGrab.h"

#include <wx/window.h>

#include <gtk/gtk.h>

namespace {
constexpr char mark[] = "ecu-may-return";
}

bool isInputGrabbed() {
    return gtk_grab_get_current() || wxWindow::GetCapture();
}

void closeGrabbingDialog() {
    GtkWidget* const grabbing = gtk_grab_get_current();
    GtkWidget* const window = grabbing ? gtk_widget_get_toplevel(grabbing) : nullptr;
    if (GTK_IS_WINDOW(window)) gtk_window_close(GTK_WINDOW(window));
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
