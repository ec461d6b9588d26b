#include "Application/autotune/fuelScale.h"

#include "Application/autotune/tuningConditions.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/fuelSettings.h"

#include <utility>

void FuelScaleWatch::follow(const eMemoryMap& map, LiveData& live, bool isOtherProject) {
    if (m_values && hasPresentFuelSettings(*m_values, map)) return;
    const auto before = std::exchange(m_values, MapImages(map));
    const eLogMapEntry* reason = live.liveMap.findChannel("autoTuneRejectionReason");
    if (!reason || !before) return;
    judge(m_recording, live.recording(), *before, map, *reason);
    if (isOtherProject || !live.isLogOpened())
        m_opened = {};
    else
        judge(m_opened, live.frames, *before, map, *live.logMap().findChannel("autoTuneRejectionReason"));
}

void FuelScaleWatch::judge(Log& log, eFrameStore& frames, const MapImages& before, const eMemoryMap& map,
                           const eLogMapEntry& reason) {
    if (std::exchange(log.generation, frames.generation()) != frames.generation()) log.stretches.clear();
    const int first = log.stretches.empty() ? 0 : log.stretches.back().end, end = frames.recordedFrameCount();
    if (end > first) log.stretches.push_back({first, end, before});
    for (Stretch& stretch : log.stretches) {
        const bool counts = hasPresentFuelSettings(stretch.values, map);
        if (counts == stretch.reasons.empty()) continue;
        if (!counts)
            for (int frame = stretch.first; frame < stretch.end; ++frame)
                stretch.reasons.push_back(reason.rawValueIn(frames.getLogFrame(frame).bytes));
        const std::vector<int> marks(stretch.end - stretch.first,
                                     static_cast<int>(RejectionReason::otherFuelSettings));
        frames.annotate(reason, stretch.first, counts ? stretch.reasons : marks);
        if (counts) stretch.reasons.clear();
    }
}
