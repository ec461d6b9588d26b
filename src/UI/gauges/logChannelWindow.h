#pragma once

#include "UI/properties/chooseChannelDialog.h"

/// Lets the user edit a channel's settings, and returns the channel that he chose last.
int editChannelSettings(int channel, ChannelOffer offer = ChannelOffer::frameChannels);
