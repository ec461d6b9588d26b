#include "Application/autotune/tuningConditions.h"

#include "Application/liveData/frameStore.h"
#include "Application/liveData/logMap.h"
#include "Application/liveData/sampleReader.h"

#include <algorithm>
#include <limits>
#include <ranges>

namespace {

struct Row {
    const char* channel;
    float lowest;
    float highest;
    RejectionReason reason;
};

using enum RejectionReason;
constexpr float any = std::numeric_limits<float>::infinity();
constexpr Row needed[] = {
    {"CLT", TuningConditions::leastTemperature, any, coldEngine},
    {"mapFailSafe", 0, 0, failSafe},
    {"cltFailSafe", 0, 0, failSafe},
    {"iatFailSafe", 0, 0, failSafe},
    {"overrunFuelCorrection", 0, 0, overrun},
    {"overrunStatus", 0, 1, overrun},
    {"fuelCut", 0, 0, fuelCut},
    {"fcProbability", 0, 0, fuelCut},
    {"sparkCutPercent", 0, 0, sparkCut},
    {"TPSRate", -2, 2, acceleration},
    {"accEnrich", -2, 2, acceleration},
    {"injDC", 0, 99.5F, fullInjectors},
};

/// What a cold engine gets does not count: it needs that to have its mixture.
constexpr const char* fuelOfStrategies[] = {"fuelCorrEGT",         "fuelCorrTimer",     "fuelCorrLaunch",
                                            "fuelCorrAntiLag",     "fuelCorrFlatShift", "fuelCorrNitrous",
                                            "fuelCorrLambdaGuard", "knockActionActive"};

/// By what the ECU says, and by the voltage and the resistance of the sensor's cell. A resistance of 0 comes
/// from a controller outside the ECU, which tells nothing: its sensor counts as ready.
bool isSensorReady(float status, float voltage, float resistance) {
    constexpr float off = 0, ready = 3; // the others are heating and error
    return (status == off || status == ready) &&
           (resistance == 0 ||
            (voltage >= 2.67F && voltage <= 2.87F && resistance >= 0.55F && resistance <= 1));
}

bool isWithin(float value, float lowest, float highest) {
    return value >= lowest && value <= highest; // what is no number never is
}

float valueOf(const eLogMapEntry* channel, const eLogFrame& frame) {
    return channel ? channel->valueIn(frame, false) : std::numeric_limits<float>::quiet_NaN();
}

} // namespace

TuningConditions::TuningConditions(const eLogMap& channels)
    : m_sensor{channels.findChannel("wboStatus"), channels.findChannel("wboVS"),
               channels.findChannel("wboRI")} {
    for (const auto& [name, lowest, highest, reason] : needed)
        m_conditions.push_back({channels.findChannel(name), lowest, highest, reason});
    for (const char* name : fuelOfStrategies)
        if (const eLogMapEntry* channel = channels.findChannel(ifDefined(name)))
            m_conditions.push_back({channel, 0, 0, addedFuel});
}

bool TuningConditions::canTell() const {
    return std::ranges::all_of(m_sensor, std::identity()) &&
           std::ranges::all_of(m_conditions, &Condition::channel);
}

RejectionReason TuningConditions::reasonIn(const eLogFrame& frame) const {
    if (!isSensorReady(valueOf(m_sensor[0], frame), valueOf(m_sensor[1], frame), valueOf(m_sensor[2], frame)))
        return sensorNotReady;
    for (const auto& [channel, lowest, highest, reason] : m_conditions)
        if (!isWithin(valueOf(channel, frame), lowest, highest)) return reason;
    return none;
}

void TuningConditions::find(const eFrameStore& frames, int first, std::span<RejectionReason> reasons) const {
    const auto read = [&](const eLogMapEntry* channel) {
        std::vector<float> values(reasons.size());
        readSamples(frames, *channel, first, values, false);
        return values;
    };
    std::ranges::fill(reasons, none);
    for (const auto& [channel, lowest, highest, reason] : m_conditions | std::views::reverse) {
        const std::vector<float> values = read(channel);
        for (std::size_t i = 0; i < reasons.size(); ++i)
            reasons[i] = isWithin(values[i], lowest, highest) ? reasons[i] : reason;
    }
    const auto status = read(m_sensor[0]), voltage = read(m_sensor[1]), resistance = read(m_sensor[2]);
    for (std::size_t i = 0; i < reasons.size(); ++i)
        if (!isSensorReady(status[i], voltage[i], resistance[i])) reasons[i] = sensorNotReady;
}
