/*
 * Tries the whole title, then the title without its group, then one with the name cut in the
 * middle, and takes the first that fits.
 */
#include "UI/framework/fittingTitle.h"

#include <wx/control.h>
#include <wx/dc.h>

#include <algorithm>

wxString titleWithoutGroup(const wxString& title) {
    const std::size_t group = title.find(" - ");
    return group == title.npos ? title : title.substr(group + 3);
}

wxString fittingTitle(const wxString& title, const wxDC& dc, int width) {
    const auto fits = [&](const wxString& text) { return dc.GetTextExtent(text).x <= width; };
    if (fits(title)) return title;
    const wxString shorter = titleWithoutGroup(title);
    if (fits(shorter)) return shorter;

    const bool hasUnit = shorter.EndsWith("]") || shorter.EndsWith(")");
    const std::size_t bracket = hasUnit ? shorter.find_last_of("[(") : shorter.npos;
    // The character before the bracket goes with the unit: in "Idle target over CLT [RPM]" the
    // bracket is at 21, so the name ends at 20 and the unit is " [RPM]".
    const std::size_t nameEnd = bracket == shorter.npos || bracket == 0 ? shorter.length() : bracket - 1;
    const wxString unit = shorter.substr(nameEnd);
    const int room = std::max(width - dc.GetTextExtent(unit).x, 1);
    return wxControl::Ellipsize(shorter.substr(0, nameEnd), dc, wxELLIPSIZE_MIDDLE, room,
                                wxELLIPSIZE_FLAGS_NONE) +
           unit;
}
