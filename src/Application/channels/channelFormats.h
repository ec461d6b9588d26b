#pragma once

#include <wx/string.h>

class eLogMapEntry;
struct ChannelReading;

/// How numbers of live channels are written. Every view has a rule of its own, which users have got used to:
/// they stand here side by side.
///
/// Values are in the user's units. A channel whose pressure is shown in psi needs decimals where its metric
/// value has none.

/// On the dial of a round gauge. `precision` is the channel's code: 0 whole numbers, 3 two decimals, else
/// one.
wxString formatDialValue(double value, int precision);
/// Below the bar of a bar gauge, by the same code.
wxString formatScaleLabel(double value, int precision);

/// On a value gauge, without the unit; "---" without a value.
wxString formatTileValue(const ChannelReading& reading);
/// On a bar gauge: always a number.
wxString formatBarValue(const ChannelReading& reading);
/// The value column of a log group; "---" for a channel that this edition lacks. Before the first frame
/// numbers are 0, but no state is claimed.
wxString formatListValue(const ChannelReading& reading);

/// Beside the log graph's cursor and at its minimum and maximum marks.
wxString formatCursorValue(const eLogMapEntry& channel, float value);
/// On the value axis of the log graph.
wxString formatChannelValue(const eLogMapEntry& channel, float value);
/// The channel's name there, as the chooser has it, such as "Boost▲▼ (kPa)[100Hz]".
wxString formatChannelLabel(const eLogMapEntry& channel, bool withAutoscaleMark, bool withRate);
