#pragma once

#include <cstdint>

/// What a view, a chooser or a file calls a channel.
///
///     0 … 999        frame channel: the lasting number that the live-channel definition gives it
///     4096 … 4104    array-channel group: a numbered family of frame channels
///     8192 … 12287   math channel
///     0xFFFF         none
///
/// In memory channels are `int`, and none is −1. A frame channel is named there by its record index in the
/// log map, which changes with the firmware; groups and math channels go by their id in both worlds.
/// `eLogMap::getChannelIndex` and `getChannelId` lead from one to the other.
using ChannelId = std::uint16_t;

constexpr int noChannel = -1;
constexpr ChannelId noChannelId = 0xFFFF;

constexpr int lastFrameChannelId = 999;
constexpr int firstArrayGroupId = 4096;
constexpr int lastArrayGroupId = 4104;
constexpr int firstMathChannelId = 8192;
constexpr int lastMathChannelId = 12287;

constexpr bool isArrayGroupId(int channel) {
    return channel >= firstArrayGroupId && channel <= lastArrayGroupId;
}

constexpr bool isMathChannelId(int channel) {
    return channel >= firstMathChannelId && channel <= lastMathChannelId;
}

/// A channel that the client makes itself and that has no record in the log map.
constexpr bool isClientChannelId(int channel) {
    return isArrayGroupId(channel) || isMathChannelId(channel);
}
