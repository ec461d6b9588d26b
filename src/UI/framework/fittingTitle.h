#pragma once

#include <wx/string.h>

class wxDC;

/// "Idle target over CLT [RPM]" of "Idle - Idle target over CLT [RPM]".
wxString titleWithoutGroup(const wxString& title);

/// As much of a title as this width shows, in the DC's font. Of "Idle - Idle target over CLT [RPM]" the
/// group's name goes first, then the middle of the name, since neighbours mostly differ at their ends. The
/// unit, in brackets of either kind, always stays.
wxString fittingTitle(const wxString& title, const wxDC& dc, int width);
