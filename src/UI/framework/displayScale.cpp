/*
 * Converts 96-DPI units into pixels by the resolution that GDK reports for texts, and finds the
 * usable area of a display. Both fall back to fixed values where the desktop gives none.
 */
#include "UI/framework/displayScale.h"

#include "Foundation/helpers/trace.h"

#include <wx/display.h>
#include <wx/window.h>

#include <gdk/gdk.h>

#include <cmath>

double getDpiScale() {
    GdkScreen* screen = gdk_screen_get_default();
    const double resolution = screen ? gdk_screen_get_resolution(screen) : -1;
    return resolution > 0 ? resolution / 96 : 1;
}

int scaled(double units) {
    return static_cast<int>(std::lround(units * getDpiScale()));
}

wxSize scaled(const wxSize& units) {
    return {scaled(units.x), scaled(units.y)};
}

wxFontInfo fontOfPixels(double size) {
    // At 120 DPI, 20 pixels become 20 * 72 / 96 / 1.25 = 12 points, which are 20 pixels again when
    // drawn.
    return wxFontInfo(size * 72 / 96 / getDpiScale()).Family(wxFONTFAMILY_SWISS);
}

wxRect workArea(const wxWindow* window) {
    const int display = window ? wxDisplay::GetFromWindow(window) : wxNOT_FOUND;
    const wxRect area = wxDisplay(display == wxNOT_FOUND ? 0u : display).GetClientArea();
    return area.IsEmpty() ? wxRect(0, 0, 1366, 724) : area;
}

void traceWorkArea() {
    const wxRect area = workArea();
    printfToFile("workarea: %i x %i (%i..%i x %i..%i)\n", area.width, area.height, area.x,
                 area.x + area.width, area.y, area.y + area.height);
}
