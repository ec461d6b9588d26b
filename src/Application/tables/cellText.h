#pragma once

#include <wx/string.h>

class eMemoryMapEntry;
class eMemoryMapTblEntry;

/// A number in the user's units as a table's cells show it, with the decimals of the table's definition.
wxString cellText(const eMemoryMapTblEntry& table, double shown);

/// The number for editing, copying and axis headers: with as many decimals as it takes to get the stored
/// number back.
wxString exactText(const eMemoryMapEntry& entry, double shown);
