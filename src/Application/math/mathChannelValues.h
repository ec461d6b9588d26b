#pragma once

#include "Application/liveData/mathChannelSource.h"
#include "Application/math/mathEvaluator.h"

#include <map>
#include <optional>

class eFrameStore;
struct LiveData;
struct MathChannels;

/// The values of a math channel in all stored frames, in the user's units.
struct MathChannelCache {
    int samplesPerFrame = 1;
    std::vector<float> values;       ///< at frame × `samplesPerFrame` + sample; NaN where there is no result
    std::optional<ValueRange> range; ///< of those that are numbers
    bool isCondition = false;

    /// The range with some room around it; 0 … 1 for a condition and while there are no values.
    ValueRange displayRange() const;
};

/// Computes math channels over the stored frames, when somebody asks.
///
/// A channel has as many samples in a frame as it takes to meet every sample of its inputs, at most 20. A
/// look-back counts the samples of the channel that is looked at; before the start of the log there is no
/// value. Each recorded frame is computed once, and filters go on where they stopped. A provisional frame is
/// computed with a copy of their memory, and leaves no trace. Everything starts anew with another log, other
/// definitions, another layout of the frames or other units.
class MathChannelValues {
public:
    MathChannelValues(const LiveData& live, const eFrameStore& frames, const MathChannels& definitions)
        : m_live(live), m_frames(frames), m_definitions(definitions) {}

    /// Up to date with the stored frames, and valid until they or the definitions change. Without values for
    /// a channel that does not exist.
    const MathChannelCache& channelInfo(int id);

    void definitionsChanged() { m_channels.clear(); }

private:
    /// What all values depend on, besides the definitions.
    struct Basis {
        int frames = -1;
        int layout = -1;
        bool imperialUnits = false;
        bool operator==(const Basis&) const = default;
    };
    struct Computed {
        MathChannelCache cache;
        std::optional<unsigned> changeCount; ///< of the frame store, when the cache was brought up to date
        int framesDone = 0;                  ///< the recorded ones, to which the next two belong
        std::vector<MathFilterState> filterStates;
        std::optional<ValueRange> recordedRange;
    };

    const MathChannelCache& updateCache(int id);

    const LiveData& m_live;
    const eFrameStore& m_frames;
    const MathChannels& m_definitions;
    Basis m_basis;
    std::map<int, Computed> m_channels;
    const MathChannelCache m_none;
};
