#pragma once

#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/namedColours.h"

#include <wx/colour.h>

/// The scheme of this run.
inline bool isDarkScheme() {
    return appSettings().darkModeActive;
}

inline Rgb rgbOf(const SchemeColour& colour) {
    return colour.in(isDarkScheme());
}

inline wxColour colourOf(Rgb colour) {
    return {colour.red, colour.green, colour.blue};
}

/// `SetBackgroundColour(colourOf(Colours::ground))`
inline wxColour colourOf(const SchemeColour& colour) {
    return colourOf(rgbOf(colour));
}
