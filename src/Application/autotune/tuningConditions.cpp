#include "Application/autotune/tuningConditions.h"

#include "Application/liveData/logMap.h"

#include <limits>

namespace {

struct Row {
    const char* channel;
    float lowest;
    float highest;
    RejectionReason reason;
    int bits = ~0; ///< of the raw value
};

using enum RejectionReason;
constexpr float any = std::numeric_limits<float>::infinity();
constexpr Row needed[] = {
    {"CLT", TuningConditions::leastTemperature, any, coldEngine},
    {"mapFailSafe", 0, 0, failSafe},
    {"cltFailSafe", 0, 0, failSafe},
    {"iatFailSafe", 0, 0, failSafe},
    {"cel", 0, 0, failSafe, 0b101'0000'1111}, // MAP, CLT, IAT, lambda, flex fuel and fuel pressure
    {"overrunFuelCorrection", 0, 0, overrun},
    {"overrunStatus", 0, 1, overrun},
    {"fuelCut", 0, 0, fuelCut},
    {"fcProbability", 0, 0, fuelCut},
    {"sparkCutPercent", 0, 0, sparkCut},
    {"TPSRate", -2, 2, acceleration},
    {"accEnrich", -2, 2, acceleration},
    {"injDC", 0, 99.5F, fullInjectors},
    {"secondaryInjDC", 0, 99.5F, fullInjectors},
    {"nitrousActive", 0, 0, addedFuel},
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

} // namespace

TuningConditions::TuningConditions(const eLogMap& channels) {
    const auto add = [&](const eLogMapEntry& channel, const Row& row) {
        m_conditions.push_back({SampleDecoder(channel), channel.toRaw(row.lowest), channel.toRaw(row.highest),
                                row.bits, row.reason});
    };
    for (const Row& row : needed)
        if (const eLogMapEntry* channel = channels.findChannel(row.channel))
            add(*channel, row);
        else
            m_canTell = false;
    for (const char* name : fuelOfStrategies)
        if (const eLogMapEntry* channel = channels.findChannel(ifDefined(name)))
            add(*channel, {name, 0, 0, addedFuel});
    for (int i = 0; const char* name : {"wboStatus", "wboVS", "wboRI"})
        if (const eLogMapEntry* channel = channels.findChannel(name))
            m_sensor[i++] = SampleDecoder(*channel);
        else
            m_canTell = false;
}

RejectionReason TuningConditions::reasonIn(const eLogFrame& frame) const {
    const auto& [status, voltage, resistance] = m_sensor;
    if (!m_canTell ||
        !isSensorReady(status.valueIn(frame), voltage.valueIn(frame), resistance.valueIn(frame)))
        return sensorNotReady;
    for (const auto& [channel, lowest, highest, bits, reason] : m_conditions) {
        const int raw = channel.rawIn(frame) & bits;
        if (raw < lowest || raw > highest) return reason;
    }
    return none;
}
