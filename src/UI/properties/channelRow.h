#pragma once

#include "Application/liveData/channelIds.h"
#include "Foundation/helpers/programObject.h"
#include "UI/properties/propertyRows.h"

#include <optional>

class eLogMap;

/// The dialog in which the user picks a live channel. The framework lies below the windows that know how to
/// list channels, so the start-up installs it.
class ChannelChooser {
public:
    enum class Offer {
        ecuChannels, ///< those of the project's firmware: for what its ECU is to read
        frameChannels,
        frameAndMathChannels,
        allChannels ///< array groups too
    };

    /// `name` narrows the list to what the user typed already. Returns a channel as the log map counts them,
    /// `noChannel` for "none", or nothing when the user cancelled.
    virtual std::optional<int> choose(int channel, const wxString& name, Offer offer) = 0;

    static const eLogMap& mapOf(Offer offer);

protected:
    ~ChannelChooser() = default;
};

/// A live channel, typed by name or picked in the chooser (the row's button, or F4). `channel` is a record
/// index of the live log map, a group, a math channel, or `noChannel`. A name that no channel has opens the
/// chooser with the channels that resemble it; if the user picks none, the row ends up empty.
ePropertyItem channelRow(const wxString& label, Bound<int> channel,
                         ChannelChooser::Offer offer = ChannelChooser::Offer::frameChannels);

/// The same for a channel that the ECU reads, and that is kept by its lasting id (see channelIds.h).
ePropertyItem ecuChannelRow(const wxString& label, Bound<int> channelId);
