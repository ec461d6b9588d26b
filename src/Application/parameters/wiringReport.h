#pragma once

#include <wx/string.h>

class eConfigTreeStructure;
class eMemoryMap;

/// An HTML document for whoever builds the loom: each input and output of this edition's ECU with its
/// connector pin, the user's name for it and everything connected to it.
wxString wiringReportHtml(eMemoryMap& map, const eConfigTreeStructure& tree);

/// Writes it to a file. False when that did not work; an older report then stays as it was.
bool writeWiringReport(const wxString& path, eMemoryMap& map, const eConfigTreeStructure& tree);
