#include "Application/autotune/fuelScale.h"

#include "Application/autotune/logSamples.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/fuelSettings.h"

#include <utility>

void FuelScaleWatch::follow(const eMemoryMap& map, LiveData& live) {
    eFrameStore& frames = live.frames;
    if (!frames.hasLiveFrames || std::exchange(m_generation, frames.generation()) != frames.generation())
        m_stretches.clear();
    if (m_values && hasPresentFuelSettings(*m_values, map)) return;
    const auto before = std::exchange(m_values, MapImages(map));
    const eLogMapEntry* reason = live.liveMap.findChannel("autoTuneRejectionReason");
    if (!reason || !frames.hasLiveFrames || !before) return;

    const int first = m_stretches.empty() ? frames.loadedFrames : m_stretches.back().end;
    m_stretches.push_back({first, frames.recordedFrameCount(), *before});
    for (const Stretch& stretch : m_stretches) {
        const bool counts = hasPresentFuelSettings(stretch.values, map);
        const RejectionReason mark = counts ? RejectionReason::none : RejectionReason::otherFuelSettings;
        const std::vector<int> marks(stretch.end - stretch.first, static_cast<int>(mark));
        frames.annotate(*reason, stretch.first, marks);
    }
}
