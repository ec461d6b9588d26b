#include "Application/autotune/fuelScale.h"

#include "Application/autotune/logSamples.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/fuelSettings.h"

#include <utility>

void FuelScaleWatch::follow(const eMemoryMap& map, LiveData& live) {
    eFrameStore& frames = live.frames;
    if (std::exchange(m_generation, frames.generation()) != frames.generation()) m_stretches.clear();
    if (m_values && hasPresentFuelSettings(*m_values, map)) return;
    const auto before = std::exchange(m_values, MapImages(map));
    const eLogMapEntry* reason = live.liveMap.findChannel("autoTuneRejectionReason");
    if (!reason || !before) return;

    const int first = m_stretches.empty() ? 0 : m_stretches.back().end, end = frames.recordedFrameCount();
    if (end > first) m_stretches.push_back({first, end, *before});
    for (Stretch& stretch : m_stretches) {
        const bool counts = hasPresentFuelSettings(stretch.values, map);
        if (counts == stretch.reasons.empty()) continue;
        if (!counts)
            for (int frame = stretch.first; frame < stretch.end; ++frame)
                stretch.reasons.push_back(reason->rawValueIn(frames.getLogFrame(frame).bytes));
        const std::vector<int> marks(stretch.end - stretch.first,
                                     static_cast<int>(RejectionReason::otherFuelSettings));
        frames.annotate(*reason, stretch.first, counts ? stretch.reasons : marks);
        if (counts) stretch.reasons.clear();
    }
}
