#pragma once

#include <wx/font.h>

class wxWindow;

/// The display scale: 1 at 96 DPI, 1.25 at 120 DPI. Windows are designed in 96-DPI units and multiply them by
/// this factor. It is the resolution that the desktop gives to texts; whole-number scaling of all pixels is
/// done by the toolkit underneath and must not be counted twice.
double getDpiScale();

/// 96-DPI units in pixels of the display, rounded to nearest.
int scaled(double units);
wxSize scaled(const wxSize& units);

/// A font by its size in pixels, for texts that are fitted into a picture. The toolkit's own way to get one
/// searches for half a millisecond.
wxFontInfo fontOfPixels(double size);

/// The part of the display holding `window` (the first display without one) that panels and docks leave free.
wxRect workArea(const wxWindow* window = nullptr);

/// Notes the work area in the developer's trace.
void traceWorkArea();
