#include "Application/autotune/logSamples.h"

#include "Application/autotune/veCorrection.h"
#include "Application/liveData/liveData.h"
#include "Application/liveData/sampleDecoder.h"
#include "Application/tables/tableUse.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

namespace {

/// The engine in one frame.
struct Moment {
    float rpm, map, tps, ve, lambda, lambdaTarget, trim;
};

constexpr std::pair<const char*, float Moment::*> channels[] = {
    {"RPM", &Moment::rpm},           {"MAP", &Moment::map},
    {"TPS", &Moment::tps},           {"VE", &Moment::ve},
    {"wboLambda", &Moment::lambda},  {"lambdaTarget", &Moment::lambdaTarget},
    {"shorTermTrim", &Moment::trim},
};

/// Asks the memory for what is read of a frame. To deliver it takes as long as to judge several others.
void fetch(const eLogFrame& frame) {
    constexpr int cacheLine = 64;
    for (int place = 0; place < 4 * cacheLine; place += cacheLine)
        __builtin_prefetch(&frame.bytes[place]);
}

/// Judges frames in their order, since a disturbance spoils the next ones too.
class FrameJudge {
public:
    FrameJudge(const AutotuneLimits& limits, const TableUse& use) : m_limits(limits), m_use(use) {}

    /// What came before the next frame has nothing to do with it.
    void interrupt() { m_isInterrupted = true; }

    RejectionReason judge(const eLogFrame& frame, const Moment& now, RejectionReason disturbance) {
        if (now.rpm < float(m_limits.minRpm) || now.lambdaTarget < 0.4F) return speedOrTarget;
        const bool isOtherTable = !m_use.isAlone(frame);
        const RejectionReason reason = isOtherTable ? otherTable : disturbance;
        if (std::exchange(m_isInterrupted, false) || reason != none) m_settling = settlingFrames(now.rpm);
        if (isOtherTable) m_settling = std::max(m_settling, m_use.blendFrames());
        if (m_settling > 0) {
            --m_settling;
            return reason == none ? settling : reason;
        }
        if (now.tps < float(m_limits.minTps) || now.tps > float(m_limits.maxTps)) return throttle;
        if (now.map < float(m_limits.minMap) || now.map > float(m_limits.maxMap)) return pressure;
        return now.rpm > float(m_limits.maxRpm) ? speedOrTarget : none;
    }

private:
    using enum RejectionReason;

    int settlingFrames(float rpm) const {
        return int(float(m_limits.transientDelayMs) * (rpm <= 3000 ? 1200 / rpm + 1 : 1) / 50);
    }

    const AutotuneLimits& m_limits;
    const TableUse& m_use;
    bool m_isInterrupted = false;
    int m_settling = 0; ///< frames still to leave out
};

} // namespace

Failure noFrameCounts(const LiveData& live, RejectionReason reason) {
    const eLogMapEntry* reasons = live.logMap().findChannel("autoTuneRejectionReason");
    return {localizedText(Text::autotuneNoFrameCounts,
                          reasons ? reasons->getValueText(static_cast<int>(reason)) : wxString())};
}

Result<HugeVector<eAutotuneSample>> collectSamples(LiveData& live, const AutotuneLimits& limits,
                                                   LoadKind load, const TableUse& use) {
    std::vector<std::pair<SampleDecoder, float Moment::*>> fields;
    for (const auto& [name, field] : channels) {
        const eLogMapEntry* channel = live.logMap().findChannel(name);
        if (!channel) return Failure{localizedText(Text::autotuneNotPossible)};
        fields.emplace_back(*channel, field);
    }
    const TuningConditions conditions(live.logMap());
    const eLogMapEntry* reasonChannel = live.logMap().findChannel("autoTuneRejectionReason");
    if (!reasonChannel || !conditions.canTell()) return Failure{localizedText(Text::autotuneNotPossible)};
    const SampleDecoder presentReason(*reasonChannel);

    const int frameCount = live.frames.recordedFrameCount();
    HugeVector<eAutotuneSample> samples;
    samples.reserve(frameCount);
    HugeVector<int> reasons;
    reasons.reserve(frameCount);
    bool hasNewReasons = false;
    FrameJudge judge(limits, use);
    for (const auto& [first, end, missing] : live.times.stretches(0, frameCount)) {
        if (first > 0) judge.interrupt();
        for (int i = first; i < end; ++i) {
            const eLogFrame& frame = live.frames.getLogFrame(i);
            fetch(live.frames.getLogFrame(i + 16));
            const int present = presentReason.rawIn(frame);
            if (present == static_cast<int>(RejectionReason::otherFuelSettings)) {
                judge.interrupt();
                reasons.push_back(present);
                continue;
            }
            const RejectionReason disturbance = conditions.reasonIn(frame);
            Moment now;
            for (const auto& [decoder, field] : fields)
                now.*field = decoder.valueIn(frame);
            const RejectionReason reason = judge.judge(frame, now, disturbance);
            reasons.push_back(static_cast<int>(reason));
            hasNewReasons |= reasons.back() != present;
            if (reason != RejectionReason::none) continue;
            const Mixture mixture{now.lambda, now.lambdaTarget, now.trim};
            samples.push_back({mixture.veFactor() * now.ve, now.rpm,
                               load == LoadKind::pressure ? now.map : now.tps, mixture.target,
                               mixture.measured});
        }
    }
    if (hasNewReasons) live.frames.annotate(*reasonChannel, 0, reasons);
    if (!samples.empty()) return samples;
    std::array<int, 16> frequencies{};
    for (const int reason : reasons)
        ++frequencies[reason];
    return noFrameCounts(live, RejectionReason(std::ranges::max_element(frequencies) - frequencies.begin()));
}
