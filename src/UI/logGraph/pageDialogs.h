#pragma once

#include "UI/properties/channelRow.h"

/// The dialogs in which the user fills the slots of a graph page. The pages belong to no window: every log
/// graph sees the change at its next tick.

/// Lets the user pick a channel, and answers with its id or `noChannel`. Nothing when he cancels.
std::optional<int> chooseChannelId(int currentId, ChannelOffer offer);

void chooseSlotChannel(int page, int slot);

/// The settings of the slot's channel. When the user goes on to another channel there, the slot takes that
/// one.
void configureSlot(int page, int slot);

/// "Select logged parameters": all 16 slots at once.
void editPageChannels(int page);
