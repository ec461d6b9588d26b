#include "Application/autotune/logSamples.h"

#include "Application/autotune/tuningConditions.h"
#include "Application/autotune/veCorrection.h"
#include "Application/autotune/veTableUse.h"
#include "Application/liveData/frameGaps.h"
#include "Application/liveData/liveData.h"
#include "Application/liveData/sampleReader.h"

#include <algorithm>
#include <array>

namespace {

/// So many frames stay in the processor's cache while one channel after the other is read from them.
constexpr int blockFrames = 512;
using Values = std::array<float, blockFrames>;

/// The engine in some frames that follow each other.
struct Moments {
    Values rpm, map, tps, ve, lambda, lambdaTarget, trim;
};

constexpr std::pair<const char*, Values Moments::*> channels[] = {
    {"RPM", &Moments::rpm},           {"MAP", &Moments::map},
    {"TPS", &Moments::tps},           {"VE", &Moments::ve},
    {"wboLambda", &Moments::lambda},  {"lambdaTarget", &Moments::lambdaTarget},
    {"shorTermTrim", &Moments::trim},
};

struct Source {
    const eLogMapEntry* channel;
    Values Moments::*field;
};

void readMoments(const eFrameStore& frames, std::span<const Source> sources, int firstFrame, int count,
                 Moments& moments) {
    std::vector<float> samples;
    for (const auto& [channel, field] : sources) {
        Values& values = moments.*field;
        const int perFrame = channel->elementCount;
        if (perFrame == 1) {
            readSamples(frames, *channel, firstFrame, std::span(values).first(count), false);
            continue;
        }
        samples.resize(count * perFrame);
        readSamples(frames, *channel, firstFrame, samples, false);
        for (int i = 0; i < count; ++i)
            values[i] = samples[i * perFrame];
    }
}

/// Judges frames in their order, since a disturbance spoils the next ones too.
class FrameJudge {
public:
    FrameJudge(const AutotuneLimits& limits, const VeTableUse& use, int veTable)
        : m_limits(limits), m_use(use), m_veTable(veTable) {}

    RejectionReason judge(const eLogFrame& frame, const Moments& now, int i, bool isBehindGap,
                          RejectionReason disturbance) {
        m_isBehindGap |= isBehindGap;
        if (now.rpm[i] < float(m_limits.minRpm) || now.lambdaTarget[i] < 0.4F) return speedOrTarget;
        const bool isOtherTable = m_use.tableIn(frame) != m_veTable;
        const RejectionReason reason = isOtherTable ? otherTable : disturbance;
        if (std::exchange(m_isBehindGap, false) || reason != none) m_settling = settlingFrames(now.rpm[i]);
        if (isOtherTable) m_settling = std::max(m_settling, m_use.blendFrames());
        if (m_settling > 0) {
            --m_settling;
            return reason == none ? settling : reason;
        }
        if (now.tps[i] < float(m_limits.minTps) || now.tps[i] > float(m_limits.maxTps)) return throttle;
        if (now.map[i] < float(m_limits.minMap) || now.map[i] > float(m_limits.maxMap)) return pressure;
        return now.rpm[i] > float(m_limits.maxRpm) ? speedOrTarget : none;
    }

private:
    using enum RejectionReason;

    int settlingFrames(float rpm) const {
        return int(float(m_limits.transientDelayMs) * (rpm <= 3000 ? 1200 / rpm + 1 : 1) / 50);
    }

    const AutotuneLimits& m_limits;
    const VeTableUse& m_use;
    const int m_veTable;
    bool m_isBehindGap = false;
    int m_settling = 0; ///< frames still to leave out
};

} // namespace

std::optional<HugeVector<eAutotuneSample>> collectSamples(LiveData& live, const AutotuneLimits& limits,
                                                          LoadKind load, const VeTableUse& use, int veTable) {
    std::vector<Source> sources;
    for (const auto& [name, field] : channels)
        if (!sources.emplace_back(Source{live.logMap().findChannel(name), field}).channel)
            return std::nullopt;
    const TuningConditions conditions(live.logMap());
    if (!conditions.canTell()) return std::nullopt;
    const eLogMapEntry* reasonChannel = live.logMap().findChannel("autoTuneRejectionReason");
    const int frameCount = live.frames.storedFrameCount();

    HugeVector<eAutotuneSample> samples;
    samples.reserve(frameCount);
    const FrameGaps gaps(live.logMap());
    FrameJudge judge(limits, use, veTable);
    Moments moments;
    std::array<bool, blockFrames> isBehindGap;
    std::array<RejectionReason, blockFrames> disturbances;
    std::array<int, blockFrames> reasons;
    Values present; // reasons, from the last time
    bool followsOthers = false;
    for (int first = 0; first < frameCount; first += blockFrames) {
        const int count = std::min(blockFrames, frameCount - first);
        readMoments(live.frames, sources, first, count, moments);
        gaps.find(live.frames, first, std::span(isBehindGap).first(count));
        if (reasonChannel)
            readSamples(live.frames, *reasonChannel, first, std::span(present).first(count), false);
        conditions.find(live.frames, first, std::span(disturbances).first(count));
        for (int i = 0; i < count; ++i) {
            const bool hasOtherFuel =
                reasonChannel && present[i] == float(RejectionReason::otherFuelSettings);
            const bool follows = std::exchange(followsOthers, hasOtherFuel) || isBehindGap[i];
            const RejectionReason reason = hasOtherFuel ? RejectionReason::otherFuelSettings
                                                        : judge.judge(live.frames.getLogFrame(first + i),
                                                                      moments, i, follows, disturbances[i]);
            reasons[i] = static_cast<int>(reason);
            if (reason != RejectionReason::none) continue;
            const Moments& now = moments;
            const Mixture mixture{now.lambda[i], now.lambdaTarget[i], now.trim[i]};
            samples.push_back({now.ve[i], mixture.veFactor() * now.ve[i], now.rpm[i],
                               load == LoadKind::pressure ? now.map[i] : now.tps[i], mixture.target,
                               mixture.measured});
        }
        if (reasonChannel &&
            !std::ranges::equal(std::span(reasons).first(count), std::span(present).first(count)))
            live.frames.annotate(*reasonChannel, first, std::span(reasons).first(count));
    }
    return samples;
}
