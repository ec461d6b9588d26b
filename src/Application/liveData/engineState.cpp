#include "Application/liveData/engineState.h"

#include "Application/liveData/liveData.h"

bool isEngineStopped(const eLogMap& channels, const eLogFrame& frame) {
    const eLogMapEntry* const speed = channels.findChannel("RPM");
    return speed && speed->rawValueIn(frame.bytes) < 1;
}

bool isEngineStopped(LiveData& live) {
    return isEngineStopped(live.liveMap, live.frames.newestFrame());
}
