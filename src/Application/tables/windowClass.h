#pragma once

#include <wx/string.h>

// The kind of a table's window, which a node of the configuration tree names in `wndClass`. It decides which
// axes the table has (axisRules.h).

/// Whether there is such a kind; a node without one is fine too. The window tells the user of any other: the
/// definition file belongs to another version, and the table's axes may be wrong.
bool isKnownWindowClass(const wxString& wndClass);

/// Whether the table lies over the load, so that the user's choice to have the load on the Y axis turns it.
bool turnsWithLoad(const wxString& wndClass);
