#include "UI/shell/myApp.h"

#include <gdk/gdk.h>

wxIMPLEMENT_APP_NO_MAIN(MyApp);

int main(int argc, char** argv) {
    // Child windows need native X11 windows of their own; Wayland desktops serve them through XWayland.
    gdk_set_allowed_backends("x11");
    // A broken rule of the toolkit must not open a box over a running engine.
    wxDisableAsserts();
    return wxEntry(argc, argv);
}
