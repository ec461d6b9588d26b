/*
 * Computes the values of math channels frame by frame and keeps them for the next call.
 * `channelInfo` drops everything when the basis has changed, then `updateCache` brings the inputs
 * up to date by calling itself, and the channel after them. A `Computation` appends the missing
 * frames in blocks: it cuts a block at a gap where that matters, lets the evaluator fetch each
 * input through `read` and `fetch`, and widens the range by the results. Recorded frames are
 * appended for good, provisional ones only until the next update.
 */
#include "Application/math/mathChannelValues.h"

#include "Application/liveData/frameGaps.h"
#include "Application/liveData/liveData.h"
#include "Application/liveData/sampleReader.h"
#include "Application/math/mathChannels.h"
#include "Application/math/mathReferences.h"
#include "Foundation/settings/appSettings.h"

#include <algorithm>
#include <cfloat>
#include <cmath>
#include <numeric>

namespace {

constexpr int mostSamplesPerFrame = 20;

/// What a reference reads: a frame channel, a math channel or, when neither is there, nothing.
struct Input {
    const eLogMapEntry* logged = nullptr;
    const MathChannelCache* computed = nullptr;
    int lookback = 0;

    int samplesPerFrame() const {
        return logged ? logged->elementCount : computed ? computed->samplesPerFrame : 1;
    }
};

// The least common multiple, up to the limit: inputs with 2 and 5 samples give 10, with 8 and 10
// they give 20 instead of 40. A formula without inputs has 1.
int commonRate(const std::vector<Input>& inputs) {
    int rate = 1;
    for (const Input& input : inputs)
        rate = std::min(std::lcm(rate, input.samplesPerFrame()), mostSamplesPerFrame);
    return rate;
}

void widen(std::optional<ValueRange>& range, std::span<const float> values) {
    // Without a range yet it starts inverted, so that the first number replaces both ends.
    ValueRange found = range.value_or(ValueRange{INFINITY, -INFINITY});
    // In lanes side by side, since in a single one each comparison waits for the one before.
    constexpr std::size_t lanes = 8;
    std::array<float, lanes> least, most;
    least.fill(found.minimum);
    most.fill(found.maximum);
    const auto take = [&](std::size_t lane, float value) {
        // The order of the arguments matters: the old value comes first and is what `std::min`
        // returns when the comparison is false.
        least[lane] = std::min(least[lane], value); // NaN compares false
        most[lane] = std::max(most[lane], value);
    };
    for (; values.size() >= lanes; values = values.subspan(lanes))
        for (std::size_t lane = 0; lane < lanes; ++lane)
            take(lane, values[lane]);
    for (const float value : values)
        take(0, value);
    found = {std::ranges::min(least), std::ranges::max(most)};
    // Still inverted when there was no number at all; the range then stays empty.
    if (found.minimum <= found.maximum) range = found;
}

/// Runs one formula over frames.
class Computation {
public:
    Computation(const eLogMap& liveMap, const eFrameStore& frames, const MathProgram& program,
                const std::vector<Input>& inputs)
        : m_frames(frames), m_gaps(liveMap), m_hasFilters(program.filterCount > 0), m_inputs(inputs),
          m_rate(commonRate(inputs)), m_evaluator(program) {}

    /// Appends the values of the frames `first` … `end` − 1.
    void append(MathChannelCache& cache, int first, int end, std::vector<MathFilterState>& filters) {
        // Captures `first` by reference, so each block is read from where the loop stands.
        const MathEvaluator::Reader reader = [&](int reference, std::span<double> block) {
            read(m_inputs[reference], first, block);
        };
        const int reach = framesLookedBack();
        m_runStart = startOfRun(first, reach);
        while (first < end) {
            // A block holds whole frames only.
            int frames = std::min(MathEvaluator::blockSize / m_rate, end - first);
            // Without filters and look-backs no result depends on another frame, so gaps need no
            // search.
            if (m_hasFilters || reach > 0) frames = countUntilGap(first, frames, filters);
            const auto results = m_evaluator.evaluate(frames * m_rate, reader, filters);
            std::array<float, MathEvaluator::blockSize> block;
            const auto values = std::span(block).first(results.size());
            std::ranges::transform(results, values.begin(), [](double result) {
                const float value = static_cast<float>(result);
                // Infinity minus infinity is NaN, which carries through; a finite value has 0
                // taken off.
                return value - (value - value); // NaN for what is too large
            });
            cache.values.insert(cache.values.end(), values.begin(), values.end());
            widen(cache.range, values);
            first += frames;
        }
    }

private:
    // Rounded up to whole frames: 25 samples back at 10 a frame reach into the third frame before,
    // 25 / 10 + 1 = 3.
    int framesLookedBack() const {
        int frames = 0;
        for (const Input& input : m_inputs)
            if (input.lookback > 0) frames = std::max(frames, input.lookback / input.samplesPerFrame() + 1);
        return frames;
    }

    /// The frame behind the last gap, or 0 when there is none as far as a formula may sensibly look back.
    int startOfRun(int first, int reach) const {
        constexpr int tenMinutes = 600 * logFrameRate;
        const int earliest = std::max(first - std::min(reach, tenMinutes), 0);
        // Goes backwards, so the gap nearest to `first` decides.
        for (int frame = first; frame > earliest; --frame)
            if (m_gaps.framesBetween(m_frames.getLogFrame(frame - 1), m_frames.getLogFrame(frame)) > 1)
                return frame;
        return 0;
    }

    /// A filter begins anew behind a gap, and nobody looks back over one: the values before it may be from
    /// another day.
    int countUntilGap(int first, int count, std::vector<MathFilterState>& filters) {
        std::array<bool, MathEvaluator::blockSize> places;
        const auto isBehindGap = std::span(places).first(count);
        m_gaps.find(m_frames, first, isBehindGap);
        // An empty list is also what a new channel starts with.
        if (isBehindGap.front()) {
            filters.clear();
            m_runStart = first;
        }
        // The first place is left out of the search but counted in the distance, so the result is
        // at least 1 and the loop in `append` moves on. With a gap at place 3 of 5 it is 3, and
        // the next block begins behind that gap; with none it is 5.
        return static_cast<int>(std::ranges::find(isBehindGap.subspan(1), true) - isBehindGap.begin());
    }

    /// The input's values at the formula's rate: each holds until the next one comes.
    void read(const Input& input, int firstFrame, std::span<double> block) {
        const int rate = input.samplesPerFrame(), frames = static_cast<int>(block.size()) / m_rate;
        // The sample number is worked out in 64 bits and is negative where a look-back reaches
        // before the log.
        const float* samples = fetch(input, std::int64_t{firstFrame} * rate - input.lookback, frames * rate);
        if (rate == m_rate) {
            std::copy_n(samples, block.size(), block.begin());
        } else {
            for (int place = 0; place < m_rate; ++place) {
                // At rate 2 in a formula of rate 10, places 0 … 4 take sample 0 and places 5 … 9
                // take sample 1.
                const float* sample = samples + place * rate / m_rate;
                for (int frame = 0; frame < frames; ++frame)
                    block[frame * m_rate + place] = sample[frame * rate];
            }
        }
        // How many of the fetched samples lie before the run. At rate 10, looking back 25, a block
        // one frame into the run has 25 − 10 = 15 of them. The loop converts each place to the
        // input's rate before it compares, and does nothing when the number is not positive.
        const std::int64_t beforeRun = input.lookback - std::int64_t{firstFrame - m_runStart} * rate;
        for (std::size_t i = 0; i < block.size() && std::int64_t(i) * rate / m_rate < beforeRun; ++i)
            block[i] = NAN;
    }

    /// `count` of the input's own samples from number `first` on, which may lie before the log.
    const float* fetch(const Input& input, std::int64_t first, int count) {
        if (input.logged) {
            const int rate = input.logged->elementCount;
            // Frames are read whole, so the start is moved back to a frame's first sample. The
            // second remainder keeps this right for negative numbers: sample −25 at rate 10 skips
            // 5 and starts at frame −3. One frame more is then needed to fill `count`.
            const int skipped = static_cast<int>((first % rate + rate) % rate);
            m_fetched.resize(skipped > 0 ? count + rate : count);
            readSamples(m_frames, *input.logged, static_cast<int>((first - skipped) / rate), m_fetched, true);
            return m_fetched.data() + skipped;
        }
        // Computed values lie in one piece and are used in place. Otherwise the result points into
        // `m_fetched` and lasts until the next fetch.
        if (input.computed && first >= 0) return input.computed->values.data() + first;
        m_fetched.assign(count, NAN);
        // From −25 on, 30 samples are 25 times NaN and then the first 5 values.
        if (input.computed && first + count > 0)
            std::copy_n(input.computed->values.begin(), first + count, m_fetched.begin() - first);
        return m_fetched.data();
    }

    const eFrameStore& m_frames;
    FrameGaps m_gaps;
    bool m_hasFilters;
    const std::vector<Input>& m_inputs;
    int m_rate;
    int m_runStart = 0; ///< the frame from which on none is missing
    MathEvaluator m_evaluator;
    std::vector<float> m_fetched;
};

} // namespace

ValueRange MathChannelCache::displayRange() const {
    if (!range || isCondition || (range->minimum == 0 && range->maximum == 1)) return {};
    const double minimum = range->minimum, maximum = range->maximum;
    // A twentieth of the span, but at least a hundredth of the minimum's size or of 1, so that a
    // constant gets a range as well: 200 gives 198 … 202, and 0 … 100 gives −5 … 105.
    const double room = std::max(0.01 * std::max(std::abs(minimum), 1.0), 0.05 * (maximum - minimum));
    return {static_cast<float>(std::max<double>(minimum - room, -FLT_MAX)),
            static_cast<float>(std::min<double>(maximum + room, FLT_MAX))};
}

const MathChannelCache& MathChannelValues::channelInfo(int id) {
    const Basis basis{m_frames.revision(), m_live.channelsOf(m_frames).revision(),
                      appSettings().imperialUnits()};
    // Done here and not in `updateCache`, which holds references into the map while it calls
    // itself.
    if (basis != m_basis) m_channels.clear();
    m_basis = basis;
    return updateCache(id);
}

const MathChannelCache& MathChannelValues::updateCache(int id) {
    const MathChannel* channel = m_definitions.findById(id);
    if (!channel) return m_none;
    // A map leaves its elements in place when others are added, so this reference and the pointers
    // to inputs outlast the nested calls.
    Computed& computed = m_channels[id];
    MathChannelCache& cache = computed.cache;
    // An input that several channels share is therefore computed once for each state of the
    // frames. The count is empty at first, so a new channel is always computed.
    if (computed.changeCount == m_frames.changeCount()) return cache;
    computed.changeCount = m_frames.changeCount();

    std::vector<Input> inputs;
    // `inputs.size()` is still the index of this reference when its look-back is taken.
    for (const int reference : channel->referenceIds)
        inputs.push_back({usableLogChannel(m_live.channelsOf(m_frames), reference),
                          isMathChannelId(reference) ? &updateCache(reference) : nullptr,
                          channel->program.referenceLookbacks[inputs.size()]});
    cache.isCondition = channel->program.booleanResult;
    cache.samplesPerFrame = commonRate(inputs);
    // Pages that were never written cost no memory, and a growing log never has its values moved.
    cache.values.reserve(std::size_t{eFrameStore::maxFrames + 1} * cache.samplesPerFrame);

    Computation computation(m_live.channelsOf(m_frames), m_frames, channel->program, inputs);
    // Cuts off the provisional values of the last update, and the next line takes them out of the
    // range. With 100 frames done and 101 stored, frame 100 is computed anew each time until it is
    // recorded.
    cache.values.resize(static_cast<std::size_t>(computed.framesDone) * cache.samplesPerFrame);
    cache.range = computed.recordedRange;
    computation.append(cache, computed.framesDone, m_frames.recordedFrameCount(), computed.filterStates);
    computed.framesDone = m_frames.recordedFrameCount();
    computed.recordedRange = cache.range;

    // Has to be copied after the recorded frames, whose end is where the provisional ones go on.
    std::vector<MathFilterState> provisionalFilters = computed.filterStates;
    computation.append(cache, computed.framesDone, m_frames.storedFrameCount(), provisionalFilters);
    return cache;
}
