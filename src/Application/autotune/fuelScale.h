#pragma once

#include "Application/memoryMap/mapImages.h"

#include <optional>
#include <vector>

class eFrameStore;
class eLogMapEntry;
class eMemoryMap;
struct LiveData;

/// Knows under which fuel settings the logs were driven: the injectors' flow, their opening times and all
/// else that scales the fuel of the whole engine.
///
/// A mixture that was measured under other ones says nothing about the VE table. So when they change, the
/// frames so far get `RejectionReason::otherFuelSettings`, which stays with them in a saved log; and lose it
/// when the settings come back.
class FuelScaleWatch {
public:
    /// To be told of every change of values. Another project may be the opened log's own.
    void follow(const eMemoryMap& map, LiveData& live, bool isOtherProject = false);

private:
    struct Stretch {
        int first, end; ///< frames
        MapImages values;
        std::vector<int> reasons = {}; ///< that its frames had before they got this one; empty without it
    };

    struct Log {
        int generation = 0; ///< of its frame store
        std::vector<Stretch> stretches = {};
    };

    static void judge(Log& log, eFrameStore& frames, const MapImages& before, const eMemoryMap& map,
                      const eLogMapEntry& reason);

    std::optional<MapImages> m_values; ///< since the last change of these settings
    Log m_recording, m_opened;
};
