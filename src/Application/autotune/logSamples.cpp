#include "Application/autotune/logSamples.h"

#include "Application/autotune/veCorrection.h"
#include "Application/autotune/veTableUse.h"
#include "Application/liveData/frameGaps.h"
#include "Application/liveData/liveData.h"
#include "Application/liveData/sampleReader.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

/// The engine in one frame.
struct Moment {
    float rpm, map, tps, tpsRate, ve, lambda, lambdaTarget, trim;
    float enrichment, overrun, fuelCut, fuelCutShare, sparkCutShare, sensorVoltage, sensorResistance;
};

constexpr std::pair<const char*, float Moment::*> channels[] = {
    {"RPM", &Moment::rpm},
    {"MAP", &Moment::map},
    {"TPS", &Moment::tps},
    {"TPSRate", &Moment::tpsRate},
    {"VE", &Moment::ve},
    {"wboLambda", &Moment::lambda},
    {"lambdaTarget", &Moment::lambdaTarget},
    {"shorTermTrim", &Moment::trim},
    {"accEnrich", &Moment::enrichment},
    {"overrunFuelCorrection", &Moment::overrun},
    {"fuelCut", &Moment::fuelCut},
    {"fcProbability", &Moment::fuelCutShare},
    {"sparkCutPercent", &Moment::sparkCutShare},
    {"wboVS", &Moment::sensorVoltage},
    {"wboRI", &Moment::sensorResistance},
};

/// So many frames stay in the processor's cache while one channel after the other is read from them.
constexpr int blockFrames = 256;

struct Source {
    const eLogMapEntry* channel;
    float Moment::*field;
    std::vector<float> samples{};
};

void readMoments(const eFrameStore& frames, std::span<Source> sources, int firstFrame,
                 std::span<Moment> moments) {
    for (auto& [channel, field, samples] : sources) {
        const std::size_t perFrame = channel->elementCount;
        samples.resize(moments.size() * perFrame);
        readSamples(frames, *channel, firstFrame, samples, false);
        for (std::size_t i = 0; i < moments.size(); ++i)
            moments[i].*field = samples[i * perFrame];
    }
}

/// Judges frames in their order, since a disturbance spoils the next ones too.
class FrameJudge {
public:
    FrameJudge(const AutotuneLimits& limits, const eLogMap& channels, const VeTableUse& use, int veTable)
        : m_limits(limits), m_gaps(channels), m_use(use), m_veTable(veTable) {}

    RejectionReason judge(const eLogFrame& frame, const Moment& now) {
        m_isBehindGap |= m_previous && m_gaps.framesBetween(*m_previous, frame) > 1;
        m_previous = &frame;
        if (now.rpm < float(m_limits.minRpm) || now.lambdaTarget < 0.4F) return speedOrTarget;
        const bool isOtherTable = m_use.tableIn(frame) != m_veTable;
        RejectionReason reason = isOtherTable ? otherTable : disturbanceIn(now);
        if (std::exchange(m_isBehindGap, false) || reason != none) m_settling = settlingFrames(now.rpm);
        if (isOtherTable) m_settling = std::max(m_settling, m_use.blendFrames());
        if (!isSensorReady(now.sensorVoltage, now.sensorResistance)) {
            reason = sensorNotReady;
            if (m_settling < 2) {
                m_settling = 1;
                return reason;
            }
        }
        if (m_settling > 0) {
            --m_settling;
            return reason == none ? settling : reason;
        }
        if (now.tps < float(m_limits.minTps) || now.tps > float(m_limits.maxTps)) return throttle;
        if (now.map < float(m_limits.minMap) || now.map > float(m_limits.maxMap)) return pressure;
        return now.rpm > float(m_limits.maxRpm) ? speedOrTarget : reason;
    }

private:
    using enum RejectionReason;

    static RejectionReason disturbanceIn(const Moment& now) {
        if (now.overrun != 0) return overrun;
        if (now.fuelCut > 0 || now.fuelCutShare > 0) return fuelCut;
        if (now.sparkCutShare > 0) return sparkCut;
        return std::abs(now.tpsRate) > 2 || std::abs(now.enrichment) > 50 ? acceleration : none;
    }

    int settlingFrames(float rpm) const {
        return int(float(m_limits.transientDelayMs) * (rpm <= 3000 ? 1200 / rpm + 1 : 1) / 50);
    }

    const AutotuneLimits& m_limits;
    const FrameGaps m_gaps;
    const VeTableUse& m_use;
    const int m_veTable;
    const eLogFrame* m_previous = nullptr;
    bool m_isBehindGap = false;
    int m_settling = 0; ///< frames still to leave out
};

} // namespace

std::optional<std::vector<eAutotuneSample>> collectSamples(LiveData& live, const AutotuneLimits& limits,
                                                           LoadKind load, const VeTableUse& use,
                                                           int veTable) {
    std::vector<Source> sources;
    for (const auto& [name, field] : channels)
        if (!sources.emplace_back(Source{live.liveMap.findChannel(name), field}).channel) return std::nullopt;
    const eLogMapEntry* reasonChannel = live.liveMap.findChannel("autoTuneRejectionReason");
    const int frameCount = live.frames.storedFrameCount();

    std::vector<eAutotuneSample> samples;
    samples.reserve(frameCount);
    FrameJudge judge(limits, live.liveMap, use, veTable);
    std::array<Moment, blockFrames> moments;
    std::array<int, blockFrames> reasons;
    for (int first = 0; first < frameCount; first += blockFrames) {
        const int count = std::min(blockFrames, frameCount - first);
        readMoments(live.frames, sources, first, std::span(moments).first(count));
        for (int i = 0; i < count; ++i) {
            const Moment& now = moments[i];
            const RejectionReason reason = judge.judge(live.frames.getLogFrame(first + i), now);
            reasons[i] = static_cast<int>(reason);
            if (reason != RejectionReason::none) continue;
            samples.push_back({Mixture{now.lambda, now.lambdaTarget, now.trim}.veFactor() * now.ve, now.rpm,
                               load == LoadKind::pressure ? now.map : now.tps, now.lambdaTarget, now.lambda});
        }
        if (reasonChannel) live.frames.annotate(*reasonChannel, first, std::span(reasons).first(count));
    }
    return samples;
}
