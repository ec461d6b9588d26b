#include "UI/tables/glDriver.h"

#include <GL/glx.h>

std::jthread preloadGlDriver() {
    return std::jthread([] {
        // The toolkit's connection is the GUI thread's. This one stays open, since the driver would go with
        // it.
        static Display* const display = XOpenDisplay(nullptr);
        if (!display || !glXQueryExtension(display, nullptr, nullptr)) return;
        int count = 0;
        XFree(glXGetFBConfigs(display, DefaultScreen(display), &count));
    });
}
