#pragma once

#include "Core/logs/logFiles.h"

/// Reads a file of the serial data logger (`.nq3`) into the frame store, in place of its frames or behind
/// them.
///
///     "NQ3" 0 | firmware version × 1000 (2) | 0 (2) | time of day of the start in seconds (4)
///     then records: logger channel number (1) | slot 0 … 47 (1) | value (2)
///
/// The ECU hands the logger one channel every 10 ms, in a round of 48 slots; four slots make one frame.
/// Between two values of a channel lies a straight line, unless it jumps by nature.
Result<LoadedLog> importNq3Log(LiveData& live, const wxString& path, bool append = false,
                               const LogProgressListener& onProgress = {});
