#pragma once

#include "Core/logs/logFiles.h"

/// Reads a file of the serial data logger (`.nq3`) into the store, in place of its frames or behind them.
///
///     "NQ3" 0 | firmware version × 1000 (2) | 0 (2) | time of day of the start in seconds (4)
///     then records: logger channel number (1) | slot 0 … 47 (1) | value (2)
///
/// The logger asks for the channels in turn, in 48 slots of 10 ms; four slots make one frame. A channel that
/// comes once in a while is filled in between by a straight line, unless its value jumps by nature.
Result<LoadedLog> importNq3Log(eFrameStore& store, const wxString& path, bool append = false);
