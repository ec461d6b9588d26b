#pragma once

#include "Application/memoryMap/mapImages.h"

#include <ctime>
#include <optional>
#include <vector>

class eMemoryMap;
struct LiveData;

/// Knows under which fuel settings the logs were driven: the injectors' flow, their opening times and all
/// else that scales the fuel of the whole engine.
///
/// A mixture that was measured under other ones says nothing about the VE table. So when they change, the
/// live log's frames so far get `RejectionReason::otherFuelSettings`, which stays with them in a saved log;
/// and lose it when the settings come back. An opened log that is older than a change was driven before it.
class FuelScaleWatch {
public:
    /// To be told of every change of values. Another project may be the opened log's own. Answers whether
    /// these settings have changed.
    bool follow(const eMemoryMap& map, LiveData& live, bool isOtherProject = false);
    /// False for an opened log that was driven under other settings than the present ones.
    bool coversLog(const LiveData& live, const eMemoryMap& map) const;

private:
    struct Stretch {
        MapImages values;
        std::time_t end;
        int log; ///< generation of the live one
        int endFrame;
        bool counts = true;
    };

    std::optional<MapImages> m_values; ///< since the last change of these settings
    std::vector<Stretch> m_stretches;  ///< before it
};
