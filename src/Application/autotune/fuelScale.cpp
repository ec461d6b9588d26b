/*
 * Keeps the former fuel settings with the time and the live frame at which they ended, oldest
 * first. On a change it compares all of them with the present ones and marks the live log's frames
 * anew; an opened log is matched by the time at which it was written.
 */
#include "Application/autotune/fuelScale.h"

#include "Application/autotune/tuningConditions.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/fuelSettings.h"

#include <algorithm>
#include <utility>

bool FuelScaleWatch::follow(const eMemoryMap& map, LiveData& live, bool isOtherProject) {
    if (isOtherProject)
        for (Stretch& stretch : m_stretches)
            stretch.end = 0;
    if (m_values && hasPresentFuelSettings(*m_values, map)) return false;
    const auto before = std::exchange(m_values, MapImages(map));
    const eLogMapEntry* reason = live.liveMap.findChannel("autoTuneRejectionReason");
    if (!reason || !before) return true;

    eFrameStore& log = live.recording();
    m_stretches.push_back(
        {*before, isOtherProject ? 0 : std::time(nullptr), log.generation(), log.recordedFrameCount()});
    int first = 0;
    for (Stretch& stretch : m_stretches) {
        if (stretch.log != log.generation()) continue;
        const bool counts = hasPresentFuelSettings(stretch.values, map);
        const auto mark = counts ? RejectionReason::none : RejectionReason::otherFuelSettings;
        // Writes only where the verdict has turned. Settings A until frame 100, then B until 150,
        // then A again: frames 0 to 99 lose their mark, and the 50 frames of B get one.
        if (std::exchange(stretch.counts, counts) != counts)
            log.annotate(*reason, first, std::vector<int>(stretch.endFrame - first, static_cast<int>(mark)));
        first = stretch.endFrame;
    }
    return true;
}

bool FuelScaleWatch::coversLog(const LiveData& live, const eMemoryMap& map) const {
    if (!live.isLogOpened()) return true;
    // The first stretch that ended no earlier than the log was written is the one it was driven
    // in.
    const auto then = std::ranges::find_if(
        m_stretches, [&](const Stretch& stretch) { return stretch.end >= live.frames.writtenAt; });
    return then == m_stretches.end() || hasPresentFuelSettings(then->values, map);
}
