#include "Application/liveData/engineState.h"

#include "Application/liveData/liveData.h"

bool isEngineStopped(const eLogMap& channels, const eLogFrame& frame) {
    const eLogMapEntry* const speed = channels.findChannel("RPM");
    return speed && speed->rawValueIn(frame.bytes) < 1;
}

bool isEngineStopped(const LiveData& live) {
    return !live.history.empty() && isEngineStopped(live.liveMap, live.history.ago(0));
}
