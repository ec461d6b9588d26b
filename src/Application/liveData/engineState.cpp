#include "Application/liveData/engineState.h"

#include "Application/liveData/liveData.h"

bool isEngineStopped(LiveData& live) {
    const eLogMapEntry* const speed = live.liveMap.findChannel("RPM");
    const eLogFrame& newest = live.frames.getLogFrame(live.frames.storedFrameCount());
    return speed && speed->rawValueIn(newest.bytes) < 1;
}
