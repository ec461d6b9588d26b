/*
 * Turns one channel of the shown frame into a reading with its raw, metric and display values, and
 * flags whether those values exist, belong to a log or are in alarm.
 */
#include "Application/channels/channelReader.h"

#include "Application/liveData/liveData.h"

bool showsPast(const LiveData& liveData) {
    return liveData.showsCursor() || (liveData.history.empty() && liveData.hasValues());
}

ChannelReading readChannel(LiveData& liveData, int channel) {
    ChannelReading reading;
    reading.isPast = showsPast(liveData);
    reading.hasValue = channel != noChannel && liveData.hasValues();
    if (channel == noChannel) return reading;

    const eLogMapEntry& entry = liveData.liveMap.entryAt(channel);
    const eLogFrame& frame = liveData.shownFrame();
    reading.channel = &entry;
    reading.raw = entry.rawValueIn(frame.bytes);
    reading.value = entry.valueIn(frame, false);
    reading.shown = entry.toDisplayUnits(reading.value);
    // Alarm limits are metric, so the unconverted value is judged.
    reading.isAlarm = reading.hasValue && entry.isAlarm(reading.value);
    return reading;
}
