/*
 * Turns the stored log into samples, which hold the VE that would have met the lambda target, and
 * the speed and load where it was needed. Frames pass in their order through the checks of fuel
 * settings, disturbances and sensor range, and then through a judge that remembers what spoils the
 * following ones. The verdicts are written back to the log as rejection reasons. When no frame is
 * left, they also supply the text of the failure.
 */
#include "Application/autotune/logSamples.h"

#include "Application/autotune/veCorrection.h"
#include "Application/liveData/liveData.h"
#include "Application/liveData/sampleDecoder.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/fuelSettings.h"
#include "Application/tables/tableUse.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <array>
#include <cmath>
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
    // A mere hint to the processor; it changes no result.
    for (int place = 0; place < 4 * cacheLine; place += cacheLine)
        __builtin_prefetch(&frame.bytes[place]);
    __builtin_prefetch(&frame.bytes[eLogFrame::maxDataSize]);
}

/// Tells frames that an ECU has sent with other fuel settings than the project's.
class SettingsCheck {
public:
    explicit SettingsCheck(const eMemoryMap& project)
        : m_wanted(fuelScaleOf(project)), m_olderWanted(olderFuelScaleOf(project)) {}

    /// Where nobody knows them the frame counts, unless the program that recorded it has left a mark.
    bool areOthers(const eLogFrame& frame, bool isMarked) {
        const FuelScale scale = frame.fuelScale();
        // Returns without touching `m_last`, so the verdict on the last known scale stays usable
        // for the frames after.
        if (!scale.isKnown()) return isMarked;
        if (scale != m_last) {
            m_last = scale;
            m_areOthers = !scale.isLike(m_wanted) && !scale.isLike(m_olderWanted);
        }
        return m_areOthers;
    }

private:
    FuelScale m_wanted;
    FuelScale m_olderWanted; ///< in logs of older programs
    FuelScale m_last;        ///< most frames have the same as the one before
    bool m_areOthers = false;
};

/// A lambda sensor shows one of its ends for all that lies beyond them.
class SensorRange {
public:
    SensorRange(const eLogMap& channels, const eMemoryMap& project) {
        const bool hasController = project.getRawValueByName("oxygenSensorType") == 3;
        const eLogMapEntry* channel = channels.findChannel(hasController ? "wboAFR" : "wboLambda");
        if (!channel) return;
        // Sorted, because the voltage may rise or fall with the AFR.
        const auto [lowest, highest] = hasController ? std::minmax({project.getVariableValue("wboAFRAt0V"),
                                                                    project.getVariableValue("wboAFRAt5V")})
                                                     : std::pair(0.65F, 1.9F);
        constexpr float near = 0.02F;
        m_channel = SampleDecoder(*channel);
        // The limits lie 2 percent inside the ends, 0.663 and 1.862 for 0.65 and 1.9, since a
        // reading at an end may stand for anything beyond it. They are kept raw, so that a frame
        // needs no conversion.
        m_lowest = channel->toRaw(lowest * (1 + near));
        m_highest = channel->toRaw(highest * (1 - near));
    }

    bool covers(const eLogFrame& frame) const {
        const int raw = m_channel.rawIn(frame);
        return raw >= m_lowest && raw <= m_highest;
    }

private:
    SampleDecoder m_channel;
    int m_lowest = 0;
    int m_highest = 0;
};

/// Judges frames in their order, since a disturbance spoils the next ones too.
class FrameJudge {
public:
    FrameJudge(const AutotuneLimits& limits, const TableUse& use) : m_limits(limits), m_use(use) {}

    /// What came before the next frame has nothing to do with it.
    void interrupt() { m_isInterrupted = true; }

    RejectionReason judge(const eLogFrame& frame, const Moment& now, RejectionReason disturbance) {
        // Leaves before any state is touched: the settling does not count down, and a pending
        // interruption waits for the next frame that gets past here.
        if (now.rpm < float(m_limits.minRpm) || now.lambdaTarget < 0.4F) return speedOrTarget;
        const bool isOtherTable = !m_use.isAlone(frame);
        const RejectionReason reason = isOtherTable ? otherTable : disturbance;
        // Set anew by every disturbed frame, so the wait runs from the last of them. That frame
        // uses up one itself: 20 leave out 19 more.
        if (std::exchange(m_isInterrupted, false) || reason != none) m_settling = settlingFrames(now.rpm);
        // Behind air, and behind another target, the sensor shows the former mixture for longer.
        if (reason == overrun || reason == fuelCut || reason == sensorNotReady)
            m_settling += TuningConditions::sensorFrames;
        // Measured from the last target that was taken over, so small steps add up: from 1.00 to
        // 0.99 nothing happens, at 0.975 the settling begins. At the first frame `m_target` is 0
        // and the quotient infinite, which stores the target without a wait.
        if (std::abs(now.lambdaTarget / m_target - 1) > 0.02F) {
            if (m_target > 0) m_settling = std::max(m_settling, TuningConditions::sensorFrames);
            m_target = now.lambdaTarget;
        }
        // While the other table takes part the wait is renewed, so that it covers the blending
        // after it.
        if (isOtherTable) m_settling = std::max(m_settling, m_use.blendFrames());
        if (m_settling > 0) {
            --m_settling;
            return reason == none ? settling : reason;
        }
        // The limits come after the settling and start none: a frame outside them is left out
        // alone and does not spoil its successors.
        if (now.tps < float(m_limits.minTps) || now.tps > float(m_limits.maxTps)) return throttle;
        if (now.map < float(m_limits.minMap) || now.map > float(m_limits.maxMap)) return pressure;
        return now.rpm > float(m_limits.maxRpm) ? speedOrTarget : none;
    }

private:
    using enum RejectionReason;

    int settlingFrames(float rpm) const {
        // One frame stands for 50 ms. Slow engines get longer: a delay of 500 ms gives 20 frames
        // at 1200 rpm, and 10 above 3000. The caller has already turned away speeds below the
        // user's least one.
        return int(float(m_limits.transientDelayMs) * (rpm <= 3000 ? 1200 / rpm + 1 : 1) / 50);
    }

    const AutotuneLimits& m_limits;
    const TableUse& m_use;
    bool m_isInterrupted = false;
    float m_target = 0; ///< lambda
    int m_settling = 0; ///< frames still to leave out
};

} // namespace

Result<HugeVector<eAutotuneSample>> collectSamples(LiveData& live, const AutotuneLimits& limits,
                                                   LoadKind load, const TableUse& use,
                                                   const eMemoryMap& project) {
    std::vector<std::pair<SampleDecoder, float Moment::*>> fields;
    for (const auto& [name, field] : channels) {
        const eLogMapEntry* channel = live.logMap().findChannel(name);
        // A sample needs all of these channels, so a single missing one ends the run before any
        // frame is read.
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
    bool lacksVe = false; ///< serial loggers do not note it
    FrameJudge judge(limits, use);
    SettingsCheck settings(project);
    const SensorRange sensor(live.logMap(), project);
    for (const auto& [first, end, missing] : live.times.stretches(0, frameCount)) {
        // Frames are missing before every stretch but one that begins the log, so what the judge
        // remembers no longer fits.
        if (first > 0) judge.interrupt();
        for (int i = first; i < end; ++i) {
            const eLogFrame& frame = live.frames.getLogFrame(i);
            fetch(live.frames.getLogFrame(i + 16));
            const int present = presentReason.rawIn(frame);
            constexpr int otherSettings = static_cast<int>(RejectionReason::otherFuelSettings);
            if (settings.areOthers(frame, present == otherSettings)) {
                // The judge does not see this frame, so it has to be told that its sequence is
                // broken.
                judge.interrupt();
                // Every frame visited adds exactly one reason, here or below, because `annotate`
                // lays them over the log by position, from frame 0.
                reasons.push_back(otherSettings);
                hasNewReasons |= present != otherSettings;
                continue;
            }
            RejectionReason disturbance = conditions.reasonIn(frame);
            // A reading at the sensor's end counts as a disturbance, so the judge also leaves out
            // the frames after it. A reason found before takes precedence.
            if (disturbance == RejectionReason::none && !sensor.covers(frame))
                disturbance = RejectionReason::sensorNotReady;
            Moment now;
            for (const auto& [decoder, field] : fields)
                now.*field = decoder.valueIn(frame);
            RejectionReason reason = judge.judge(frame, now, disturbance);
            // Without a VE there is nothing to scale. This comes after the judge, so it starts no
            // settling.
            if (reason == RejectionReason::none && now.ve <= 0) {
                reason = RejectionReason::otherTable;
                lacksVe = true;
            }
            reasons.push_back(static_cast<int>(reason));
            hasNewReasons |= reasons.back() != present;
            if (reason != RejectionReason::none) continue;
            const Mixture mixture{now.lambda, now.lambdaTarget, now.trim};
            // A VE of 60 and a factor of 1.05 give a sample of 63.
            samples.push_back({mixture.veFactor() * now.ve, now.rpm,
                               load == LoadKind::pressure ? now.map : now.tps, mixture.target,
                               mixture.measured});
        }
    }
    // A run that comes to the same reasons as the log already holds leaves it unwritten.
    if (hasNewReasons) live.frames.annotate(*reasonChannel, 0, reasons);
    if (!samples.empty()) return samples;
    if (lacksVe) return Failure{localizedText(Text::autotuneNeedsVe)};
    // Indexed by the reason, so the values of `RejectionReason` have to stay below 16.
    std::array<int, 16> frequencies{};
    for (const int reason : reasons)
        ++frequencies[reason];
    // Of equally frequent reasons the one with the lowest value is named.
    const int mostFrequent = static_cast<int>(std::ranges::max_element(frequencies) - frequencies.begin());
    return Failure{localizedText(Text::autotuneNoFrameCounts, reasonChannel->getValueText(mostFrequent))};
}
