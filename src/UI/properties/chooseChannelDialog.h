#pragma once

#include <wx/string.h>

#include <optional>

class eLogMap;

/// The channels that the user can pick from.
enum class ChannelOffer {
    ecuChannels, ///< those of the project's firmware: for what its ECU is to read
    frameChannels,
    frameAndMathChannels,
    allChannels ///< array groups too
};

/// The log map whose channels these are.
const eLogMap& mapOf(ChannelOffer offer);

/// Shows the dialog in which the user picks a channel by name. `name` narrows the list to what he typed
/// already. Returns a channel as the log map counts them, `noChannel` for "none", or nothing when he
/// cancelled.
std::optional<int> chooseChannel(int channel, const wxString& name, ChannelOffer offer);
