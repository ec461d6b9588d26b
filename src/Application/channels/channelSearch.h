#pragma once

#include "Application/liveData/channelChoices.h"

#include <span>

/// The channels that a user can pick, array groups and math channels among them when they are asked for. All
/// by name; "<None>" is one of them.
std::vector<ChannelChoice> allChannelChoices(const eLogMap& map, bool withClientChannels);

/// The channels whose display can be set, each with its unit. Without those that only developers know.
std::vector<ChannelChoice> displayedChannels(const eLogMap& map, bool withClientChannels);

/// What a search leaves of a list of channels.
struct FoundChannels {
    std::vector<int> indexes; ///< in the list, in its order
    int best = -1;            ///< the place in `indexes` of the channel that was most likely meant
};

/// Finds the channels whose names contain every word of the search, in any order and letter case. The one
/// called `wanted` is the best, else the one whose name begins with the first word.
FoundChannels searchChannels(std::span<const ChannelChoice> channels, const wxString& search,
                             const wxString& wanted = {});
