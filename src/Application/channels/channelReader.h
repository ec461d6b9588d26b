#pragma once

struct LiveData;
class eLogMapEntry;

/// A frame channel as gauges and lists show it: in the frame under the log graph's cursor, else in the
/// newest.
struct ChannelReading {
    const eLogMapEntry* channel = nullptr; ///< null for `noChannel`
    bool hasValue = false; ///< false while nothing is stored, and when the engine has gone out of sight
    bool isPast = false;   ///< of a log: views show it in another colour
    int raw = 0;
    float value = 0; ///< metric
    float shown = 0; ///< in the user's units
    bool isAlarm = false;
};

/// Whether the shown frame is one of a log, and not the engine's present state.
bool showsPast(const LiveData& liveData);

ChannelReading readChannel(LiveData& liveData, int channel);
