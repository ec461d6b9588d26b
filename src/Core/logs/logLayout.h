#pragma once

#include "Application/liveData/channelPlaces.h"

#include <optional>
#include <span>

class eLogMap;

/// A log file does not tell which firmware its frames are from. But only where that firmware has its frame
/// counter does a byte count up by one.
struct LogOrigin {
    int firmware = 0;                          ///< version × 1000; 0: not known
    std::optional<FrameConversion> conversion; ///< to the live map's layout, when theirs is another
};

/// Looks at some frames that follow each other, as they come from the file.
LogOrigin findOrigin(std::span<const eLogFrame> frames, const eLogMap& liveMap);
