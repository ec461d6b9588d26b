#include "Application/channels/channelReader.h"

#include "Application/liveData/liveData.h"

namespace {

/// The newest frame was live, and its engine has gone out of sight: nobody knows the present values.
bool hasLostEngine(const LiveData& live) {
    return live.history.empty() && live.history.clock() > 0 && !live.isLogOpened();
}

bool hasValues(const LiveData& live) {
    return live.hasFrames() && (live.showsCursor() || !hasLostEngine(live));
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
