#pragma once

#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"
#include "Simulator/ecuHardware.h"

#include <vector>

class EngineModel;
class ThrottleModel;

/// What live frames tell about.
struct Measurements {
    const EngineModel& engine;
    const ThrottleModel& throttle;
    int frameStamp = 0;
    int scopePulses = 0;
    int testedOutput = 0; ///< 0: none
    bool testedOutputOn = false;
    int firmwareVersion = 0;
};

/// Writes measurements into live frames, as the live-channel definition lays them out.
///
/// Channels that the simulation knows by name show what it measures, or 0 while the settings have no input
/// for their sensor. All others hold the middle of their range, bits and lists their first state.
class LiveChannels {
public:
    LiveChannels(eLogMap& map, const eMemoryMap& settings);

    /// Writes the sample of all channels that come several times per frame; the last sample writes all others
    /// too.
    void write(const Measurements& now, int sample, int samples);
    std::vector<std::uint8_t> data() const;

private:
    struct Row;
    static const Row rows[];
    struct Channel {
        eLogMapEntry* entry;
        const Row* row;
        const eMemoryMapEntry* input; ///< of its sensor; mostly null
    };

    eLogMap& m_map;
    eLogFrame m_frame;
    std::vector<Channel> m_channels;
};
