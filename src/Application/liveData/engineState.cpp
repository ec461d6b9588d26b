#include "Application/liveData/engineState.h"

#include "Application/liveData/liveData.h"

bool isEngineStopped(LiveData& live) {
    const eLogMapEntry* const speed = live.liveMap.findChannel("RPM");
    return speed && speed->rawValueIn(live.frames.newestFrame().bytes) < 1;
}
