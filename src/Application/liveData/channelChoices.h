#pragma once

#include <wx/string.h>

#include <utility>
#include <vector>

class eLogMap;
class eLogMapEntry;

/// Rows for lists from which the user picks a frame channel.
struct ChannelChoice {
    wxString text;
    int channel; ///< record index, or `noChannel`
};

void sortByText(std::vector<ChannelChoice>& choices);

/// Every channel that can be shown, by name. `withNone` puts "<None>" first.
std::vector<ChannelChoice> buildChannelChoices(const eLogMap& map, bool withNone);

/// The channels that the ECU can take from a message on the CAN bus, by name.
std::vector<ChannelChoice> buildReceivableChannelList(const eLogMap& map);

/// A channel's raw value as text with its unit, in the units that the user chose.
wxString formatValue(const eLogMapEntry& entry, int raw);

/// The lowest and the highest number that users may enter for a channel, in their units. An analog input has
/// those of its calibration, too.
std::pair<float, float> entryLimits(const eLogMapEntry& entry);
