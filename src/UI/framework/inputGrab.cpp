#include "UI/framework/inputGrab.h"

#include <wx/window.h>

#include <gtk/gtk.h>

namespace {
constexpr char mark[] = "ecu-may-return";
}

bool isInputGrabbed() {
    return gtk_grab_get_current() || wxWindow::GetCapture();
}

void letEcuReturnUnder(wxWindow& dialog) {
    g_object_set_data(G_OBJECT(dialog.GetHandle()), mark, &dialog);
}

bool mayEcuReturn() {
    GtkWidget* const grabbing = gtk_grab_get_current();
    return grabbing && g_object_get_data(G_OBJECT(grabbing), mark) && !wxWindow::GetCapture();
}
