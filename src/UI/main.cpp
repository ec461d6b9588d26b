#include "UI/shell/myApp.h"

#include <gdk/gdk.h>

wxIMPLEMENT_APP_NO_MAIN(MyApp);

int main(int argc, char** argv) {
    // Child windows need native X11 windows of their own; Wayland desktops serve them through XWayland.
    gdk_set_allowed_backends("x11");
    return wxEntry(argc, argv);
}
