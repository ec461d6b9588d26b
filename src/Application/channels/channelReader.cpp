#include "Application/channels/channelReader.h"

#include "Application/liveData/liveData.h"

namespace {

/// Behind a live log whose engine has gone out of sight nobody knows the present values.
bool hasValues(const LiveData& live) {
    return live.hasFrames() && (live.showsCursor() || live.isLogOpened() || !live.history.empty());
}

} // namespace

bool showsPast(const LiveData& liveData) {
    return liveData.showsCursor() || (liveData.history.empty() && hasValues(liveData));
}

ChannelReading readChannel(LiveData& liveData, int channel) {
    ChannelReading reading;
    reading.isPast = showsPast(liveData);
    reading.hasValue = channel != noChannel && hasValues(liveData);
    if (channel == noChannel) return reading;

    const eLogMapEntry& entry = liveData.liveMap.entryAt(channel);
    const eLogFrame& frame = liveData.shownFrame();
    reading.channel = &entry;
    reading.raw = entry.rawValueIn(frame.bytes);
    reading.value = entry.valueIn(frame, false);
    reading.shown = entry.toDisplayUnits(reading.value);
    reading.isAlarm = reading.hasValue && entry.isAlarm(reading.value);
    return reading;
}
