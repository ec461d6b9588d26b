#pragma once

#include "Application/memoryMap/mapImages.h"

#include <optional>
#include <vector>

class eMemoryMap;
struct LiveData;

/// Knows under which fuel settings the live log was driven: the injectors' flow, their opening times and all
/// else that scales the fuel of the whole engine.
///
/// A mixture that was measured under other ones says nothing about the VE table. So when they change, the
/// frames so far get `RejectionReason::otherFuelSettings`, which stays with them in a saved log; and lose it
/// when the settings come back.
class FuelScaleWatch {
public:
    /// To be told of every change of values.
    void follow(const eMemoryMap& map, LiveData& live);

private:
    struct Stretch {
        int first, end; ///< frames
        MapImages values;
        std::vector<int> reasons = {}; ///< that its frames had before they got this one; empty without it
    };

    std::optional<MapImages> m_values; ///< since the last change of these settings
    std::vector<Stretch> m_stretches;
    int m_generation = 0; ///< of the frame store
};
