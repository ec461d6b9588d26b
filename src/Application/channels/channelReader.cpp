#include "Application/channels/channelReader.h"

#include "Application/liveData/liveData.h"

ChannelReading readChannel(LiveData& liveData, int channel) {
    const int cursor = liveData.liveMap.cursorFrame;
    ChannelReading reading;
    reading.fromCursor = cursor >= 0;
    reading.hasValue = channel != noChannel && liveData.liveMap.hasFrames();
    if (channel == noChannel) return reading;

    const eLogMapEntry& entry = liveData.liveMap.entryAt(channel);
    const eLogFrame& frame = liveData.frames.getLogFrame(cursor);
    reading.channel = &entry;
    reading.raw = entry.rawValueIn(frame.bytes);
    reading.value = entry.valueIn(frame, false);
    reading.shown = entry.toDisplayUnits(reading.value);
    reading.isAlarm = reading.hasValue && entry.isAlarm(reading.value);
    return reading;
}
