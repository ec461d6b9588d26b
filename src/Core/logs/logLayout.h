#pragma once

#include "Application/liveData/logMap.h"

#include <optional>
#include <span>

/// A log file does not tell which firmware its frames are from. But only where that firmware has its frame
/// counter does a byte count up by one.
struct LogOrigin {
    int firmware = 0;                ///< version × 1000; 0: not known
    std::optional<eLogMap> channels; ///< when they are others than the known ones
};

/// Looks at some frames that follow each other, as they come from the file.
LogOrigin findOrigin(std::span<const eLogFrame> frames, const eLogMap& known);
