/*
 * Resolves scheme colours for the dark or light mode of this run and hands them to the toolkit as
 * opaque or translucent colours.
 */
#pragma once

#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/namedColours.h"

#include <wx/dc.h>

/// The scheme of this run.
inline bool isDarkScheme() {
    return appSettings().darkModeActive;
}

inline Rgb rgbOf(const SchemeColour& colour) {
    return colour.in(isDarkScheme());
}

inline wxColour colourOf(Rgb colour, unsigned char opacity = wxALPHA_OPAQUE) {
    return {colour.red, colour.green, colour.blue, opacity};
}

/// `SetBackgroundColour(colourOf(Colours::ground))`
inline wxColour colourOf(const SchemeColour& colour) {
    return colourOf(rgbOf(colour));
}

/// Without an outline.
inline void fill(wxDC& dc, const wxRect& place, Rgb colour) {
    // DrawRectangle outlines with the current pen, so one left from earlier drawing would show.
    dc.SetPen(*wxTRANSPARENT_PEN);
    dc.SetBrush(colourOf(colour));
    dc.DrawRectangle(place);
}
