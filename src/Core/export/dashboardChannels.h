#pragma once

#include <wx/string.h>

#include <vector>

class eLogMap;

/// A live channel as the data logger fetches it and the dashboard shows it.
struct eExportChannel {
    enum class Size { none, uint8, int16, int8 };

    wxString name; ///< of the live channel
    Size size = Size::none;
    int address = 0; ///< in the live frame
    int id = 0;      ///< 1 … 255; rows with 0 are not shown
    wxString groupName;
    wxString displayName;
    wxString unit;
    int divider = 0;
    float min = 0; ///< of the gauge, in the user's units
    float max = 0;
    int mainTick = 9;
    int gaugeMultiplier = 1;
};

/// One of the logger's tables, of the length that its firmware expects. Unused rows are empty.
using ExportChannelTable = std::vector<eExportChannel>;

/// The logger's seven tables, filled with a fixed choice of channels, the fastest first.
std::vector<ExportChannelTable> buildChannelGroups(const eLogMap& map);
