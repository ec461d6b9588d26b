#pragma once

#include "Application/liveData/channelIds.h"
#include "UI/properties/chooseChannelDialog.h"
#include "UI/properties/propertyRows.h"

/// A live channel, typed by name or picked in the chooser (the row's button, or F4). `channel` is a record
/// index of the live log map, a group, a math channel, or `noChannel`. A name that no channel has opens the
/// chooser with the channels that resemble it; if the user picks none, the row keeps its channel.
ePropertyItem channelRow(const wxString& label, Bound<int> channel,
                         ChannelOffer offer = ChannelOffer::frameChannels);

/// The same for a channel that the ECU reads, and that is kept by its lasting id (see channelIds.h).
ePropertyItem ecuChannelRow(const wxString& label, Bound<int> channelId);
