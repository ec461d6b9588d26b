/*
 * Sorts a frame into stopped, idling or loaded by speed, idle target and throttle. The overloads
 * for `LiveData` ask the same of the newest frame. With an empty history both yes-or-no tests say
 * no, while `engineState` says loaded.
 */
#include "Application/liveData/engineState.h"

#include "Application/liveData/liveData.h"

#include <algorithm>

bool isEngineStopped(const eLogMap& channels, const eLogFrame& frame) {
    const eLogMapEntry* const speed = channels.findChannel("RPM");
    return speed && speed->rawValueIn(frame.bytes) < 1;
}

bool isEngineStopped(const LiveData& live) {
    return !live.history.empty() && isEngineStopped(live.liveMap, live.history.ago(0));
}

bool isEngineLoaded(const eLogMap& channels, const eLogFrame& frame) {
    constexpr double slowestIdle = 1000, margin = 500, idleThrottle = 15;
    const auto valueOf = [&](const char* name) {
        const eLogMapEntry* const channel = channels.findChannel(name);
        return channel ? double{channel->valueIn(frame, false)} : 0;
    };
    // An idle target of 900 puts the limit at 1500, one of 1200 at 1700. A missing channel counts
    // as 0, so without a target 1500 holds. The throttle counts only while the engine turns.
    return valueOf("RPM") > std::max(slowestIdle, valueOf("idleTarget")) + margin ||
           (valueOf("RPM") > 0 && valueOf("TPS") > idleThrottle);
}

bool isEngineLoaded(const LiveData& live) {
    return !live.history.empty() && isEngineLoaded(live.liveMap, live.history.ago(0));
}

EngineState engineState(const eLogMap& channels, const eLogFrame& frame) {
    if (isEngineStopped(channels, frame)) return EngineState::stopped;
    return isEngineLoaded(channels, frame) ? EngineState::loaded : EngineState::idling;
}

EngineState engineState(const LiveData& live) {
    return live.history.empty() ? EngineState::loaded : engineState(live.liveMap, live.history.ago(0));
}
