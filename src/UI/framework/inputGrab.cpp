#include "UI/framework/inputGrab.h"

#include <wx/window.h>

#include <gtk/gtk.h>

bool isInputGrabbed() {
    return gtk_grab_get_current() || wxWindow::GetCapture();
}
