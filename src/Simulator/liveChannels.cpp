/*
 * Turns the state of the simulated engine and throttle into the numbers that a live frame carries.
 * A constant table pairs channel names with functions that compute a value from the measurements.
 * The constructor matches it once against the channel map, so that writing a sample needs no
 * search by name, and gives fixed values to plain channels that have no row. After that the caller
 * writes the samples of a frame one by one, the last one completing it, and then takes a copy of
 * the bytes. The same buffer serves frame after frame, so whatever is not rewritten stays as it
 * was.
 */
#include "Simulator/liveChannels.h"

#include "Application/parameters/sensorInputs.h"
#include "Simulator/engineModel.h"
#include "Simulator/throttleModel.h"

#include <algorithm>
#include <cmath>

// The header only declares this type, so rows can be added without touching it. The value is a
// plain function pointer, which takes named functions and lambdas without captures alike. A lambda
// converts only if it returns exactly double, hence the `* 1.0` on flags and counters in the
// table: without it such a row would not compile.
struct LiveChannels::Row {
    const char* channel;
    double (*value)(const Measurements& m);
};

namespace {

using M = const Measurements&;

// The backPressure row divides by this to show bar, although it adds up kilopascal: baro 100 and
// an air flow of 50 give (100 + 50 * 0.8) / 100 = 1.4.
constexpr double barInKilopascal = 100;

// Relative to the outside air and not clamped, so it is negative while the manifold is under
// vacuum: map 35 at baro 100 gives -65. Rows built on it follow below their base value;
// crankCasePressure then shows 100 - 65 * 0.02 = 98.7.
double boost(M m) {
    return m.engine.car.map - m.engine.car.baro;
}

// Any speed above zero counts, even that of the starter, so whoever needs to tell cranking apart
// must ask the control as well.
bool runs(M m) {
    return m.engine.car.rpm > 0;
}

/// The ECU's own state as the list `qorState` numbers it.
double ecuState(M m) {
    // The tests go from the most specific state to the most general, and the first that holds
    // wins. Cranking hides the run time, and the first three seconds hide the warm-up: with a
    // warm-up enrichment of 20, a run time of 2.5 gives 3 and one of 5 gives 4. Once the
    // enrichment is down to 0 the state is 5.
    enum { ready, cranking = 2, startUp = 3, warmUp = 4, running = 5 };
    if (!runs(m)) return ready;
    if (m.engine.control.cranking) return cranking;
    if (m.engine.car.runtime < 3) return startUp;
    return m.engine.control.fuel.warmup > 0 ? warmUp : running;
}

double boostState(M m) {
    enum { off, spoolUp, openLoop, closedLoop };
    // A duty of exactly 0 means off, whatever the pressure is. After that any integral other than
    // 0, a negative one too, counts as closed loop, and the pressure matters only while the
    // integral is 0.
    if (m.engine.control.boost.duty == 0) return off;
    return m.engine.control.boost.integral != 0 ? closedLoop : boost(m) < 10 ? openLoop : spoolUp;
}

double idleState(M m) {
    // The numbers come from the order of the names: cranking is 1 and active is 3. A name put in
    // between would shift those after it and change what the channel reports.
    enum { inactive, cranking, armed, active };
    if (m.engine.control.cranking) return cranking;
    return m.engine.control.idle.active ? active : inactive;
}

// Shared by the autotune reason and the wideband rows, so that they change over in the same frame.
// A stopped engine makes the sensor cold whatever its run time says; a running one needs 10
// seconds, so 9.9 is still cold.
bool isSensorWarm(M m) {
    return runs(m) && m.engine.car.runtime >= 10;
}

/// Why autotune would not learn from this frame, as the list `autoTuneRejectionReason` numbers it.
double autotuneRejection(M m) {
    // The gaps in the numbering belong to reasons that are not reported here. The numbers go into
    // the frame as they are, so they must stay in step with the list.
    enum { accepted, transient = 4, overrun = 5, fuelCut = 6, acceleration = 8, sensor = 9 };
    const EngineControl& control = m.engine.control;
    // Only one reason fits into the channel, so the order of these tests is the order of
    // precedence. A cold sensor comes first: overrun within the first ten seconds is still
    // reported as 9, not as 5.
    if (!isSensorWarm(m)) return sensor;
    if (control.fuel.overrunActive) return overrun;
    if (control.revLimiter) return fuelCut;
    if (control.fuel.acceleration > 1) return acceleration;
    // The rate counts in both directions, so a manifold emptying at -200 is as much a transient as
    // one filling at 200. Exactly 150 is still accepted.
    return std::abs(m.engine.car.mapRate) > 150 ? transient : accepted;
}

// Gives 1 only for the output under test and only while it is switched on. The rows ask for 1 to
// 6, so a tested output of 0, which means none, matches none of them.
double outputState(M m, int output) {
    return m.testedOutput == output && m.testedOutputOn;
}

} // namespace

// Names must match the map letter for letter, odd spellings included; a row that matches nothing
// is simply not used. Rows read the measurements and keep no state, so their order is free. Limits
// in the formulas keep results finite or in range: fuelFlow takes lambda as at least 0.6 before
// dividing, gearRatio is 0 up to a speed of 3, and coilDC stops at 100. With a dwell of 3 at 6000
// rpm, coilDC is 3 * 6000 / 600 = 30. The frame stamp wraps, so 256 shows as 0.
const LiveChannels::Row LiveChannels::rows[] = {
    // engine
    {"RPM", [](M m) { return m.engine.car.rpm; }},
    {"MAP", [](M m) { return m.engine.car.map; }},
    {"TPS", [](M m) { return m.throttle.percent(); }},
    {"CLT", [](M m) { return m.engine.car.clt; }},
    {"IAT", [](M m) { return m.engine.car.iat; }},
    {"Batt", [](M m) { return m.engine.car.battery; }},
    {"rpmRate", [](M m) { return m.engine.car.rpmRate; }},
    {"RPM2nd", [](M m) { return m.engine.car.rpm; }},
    {"revLimiterTarget", [](M m) { return m.engine.control.rpmLimit; }},
    {"actualTorque", [](M m) { return m.engine.car.torque; }},
    {"engineRuntime", [](M m) { return m.engine.car.runtime; }},
    {"tablesSet", [](M m) { return m.engine.control.secondTables * 1.0; }},
    {"fwVersion", [](M m) { return m.firmwareVersion * 1.0; }},
    {"ignitionState", [](M m) { return !runs(m)                        ? 0.0
                                       : m.engine.control.hasCamSignal ? 3.0
                                                                       : 2.0; }},
    {"qorState", ecuState},
    {"revLimiterActive", [](M m) { return m.engine.control.revLimiter * 1.0; }},
    {"fcProbability", [](M m) { return m.engine.control.revLimiter * 100.0; }},
    {"sparkCutPercent", [](M) { return 0.0; }},
    {"fuelCut", [](M m) { return m.engine.control.revLimiter * 1.0; }},
    {"engineKill", [](M m) { return m.engine.isKilled() * 1.0; }},

    // throttle and pedal
    {"PPS", [](M m) { return m.engine.car.pedal; }},
    {"TPSRate", [](M m) { return m.engine.car.throttleRate; }},
    {"dbwTarget", [](M m) { return m.engine.car.pedal; }},
    {"dbwError", [](M m) { return m.engine.car.pedal - m.throttle.percent(); }},
    {"dbwLimit", [](M) { return 100.0; }},
    {"dbwMotorDC", [](M m) { return m.throttle.duty(); }},
    {"tpsVoltage", [](M m) { return m.throttle.voltage(); }},
    {"tpsCheckVoltage", [](M m) { return 5 - m.throttle.voltage(); }},
    {"ppsVoltage", [](M m) { return 0.8 + 0.034 * m.engine.car.pedal; }},
    {"ppsCheckVoltage", [](M m) { return 0.4 + 0.017 * m.engine.car.pedal; }},
    {"tpsStatusMain", [](M) { return 1.0; }},
    {"tpsStatusCheck", [](M) { return 1.0; }},
    {"ppsStatusMain", [](M) { return 1.0; }},
    {"ppsStatusCheck", [](M) { return 1.0; }},
    {"dbwState", [](M m) { return m.throttle.isOverridden() ? 8.0 : 1.0; }},
    {"dbwPIDTu", [](M m) { return m.throttle.swing().milliseconds; }},
    {"dbwPIDAmplitude", [](M m) { return m.throttle.swing().percent; }},

    // fuel and mixture
    {"pulseWidth", [](M m) { return m.engine.control.fuel.pulseWidth; }},
    {"injDC", [](M m) { return m.engine.control.fuel.duty; }},
    {"scondarypulseWidth", [](M) { return 0.0; }},
    {"secondaryInjDC", [](M) { return 0.0; }},
    {"secondaryInjSplit", [](M) { return 0.0; }},
    {"injOpeningTime", [](M m) { return m.engine.control.fuel.openingTime; }},
    {"VE", [](M m) { return m.engine.control.fuel.ve; }},
    {"airFlow", [](M m) { return m.engine.car.airFlow; }},
    {"airCharge", [](M m) { return m.engine.car.airCharge; }},
    {"chargeTemperature", [](M m) { return m.engine.car.iat + 6; }},
    {"injectorPressure", [](M) { return 3.0; }},
    {"fuelFlow",
     [](M m) { return m.engine.car.airFlow / 14.7 / std::max(m.engine.car.lambda, 0.6) * 3.6 / 0.745; }},
    {"fuelUsed", [](M m) { return m.engine.car.fuelUsed; }},
    {"flexFuelEthanolContent", [](M) { return 5.0; }},
    {"fuelStoichAFR", [](M) { return 14.7; }},
    {"fuelLevel", [](M m) { return 62 - m.engine.car.fuelUsed; }},
    {"overrunStatus", [](M m) { return m.engine.control.fuel.overrunActive ? 3.0 : 0.0; }},
    {"accEnrichActive", [](M m) { return m.engine.control.fuel.acceleration >= 1 ? 1.0 : 0.0; }},
    {"afterstartActive", [](M m) { return m.engine.control.fuel.afterstart > 0 && runs(m) ? 1.0 : 0.0; }},
    {"warmupActive", [](M m) { return m.engine.control.fuel.warmup > 0 && runs(m) ? 1.0 : 0.0; }},
    {"fuelCorrTotal", [](M m) { return m.engine.control.fuel.total; }},
    {"accEnrich", [](M m) { return m.engine.control.fuel.acceleration; }},
    {"overrunFuelCorrection", [](M m) { return m.engine.control.fuel.overrun; }},
    {"fuelCorrAfterstart", [](M m) { return m.engine.control.fuel.afterstart; }},
    {"fuelCorrWarmup", [](M m) { return m.engine.control.fuel.warmup; }},
    {"fuelCorrIAT", [](M m) { return m.engine.control.fuel.iat; }},
    {"wboLambda", [](M m) { return m.engine.car.lambda; }},
    {"wboAFR", [](M m) { return m.engine.car.lambda * 14.7; }},
    {"wboLambda2", [](M m) { return m.engine.car.lambda; }},
    {"lambdaTarget", [](M m) { return m.engine.control.fuel.lambdaTarget; }},
    {"shorTermTrim", [](M m) { return m.engine.control.fuel.shortTermTrim; }},
    {"lambdaErrorMult", [](M m) { return m.engine.car.lambda / m.engine.control.fuel.lambdaTarget; }},
    {"wboVS", [](M m) { return isSensorWarm(m) ? 2.77 : 2.95; }},
    {"wboRI", [](M m) { return isSensorWarm(m) ? 0.8 : 2.0; }},
    {"wboIP", [](M m) { return std::clamp(3 * (m.engine.car.lambda - 1), -2.5, 2.5); }},
    {"wboHeaterDC", [](M m) { return runs(m) ? 48 - m.engine.car.egt / 40 : 0; }},
    {"wboStatus", [](M m) { return !runs(m)          ? 0.0
                                   : isSensorWarm(m) ? 3.0
                                                     : 2.0; }},
    {"fuelCorrEGO", [](M m) { return m.engine.control.fuel.closedLoop * 1.0; }},
    {"closedLoopStatus", [](M m) { return m.engine.control.fuel.closedLoop ? 0.0 : 1.0; }},
    {"autoTuneRejectionReason", autotuneRejection},

    // ignition and knock
    {"IgnAngle", [](M m) { return m.engine.control.ignition.angle; }},
    {"dwellTime", [](M m) { return runs(m) ? m.engine.control.ignition.dwell : 0; }},
    {"coilDC", [](M m) { return std::min(100.0, m.engine.control.ignition.dwell * m.engine.car.rpm / 600); }},
    {"ignWastedSpark", [](M) { return 1.0; }},
    {"triggerErrorCnt", [](M) { return 0.0; }},
    {"ignAngleCyl1", [](M m) { return m.engine.control.ignition.angle; }},
    {"ignAngleCyl2", [](M m) { return m.engine.control.ignition.angle; }},
    {"ignAngleCyl3", [](M m) { return m.engine.control.ignition.angle; }},
    {"ignAngleCyl4", [](M m) { return m.engine.control.ignition.angle; }},
    {"ignAngleTable", [](M m) { return m.engine.control.ignition.table; }},
    {"ignCorrKnock", [](M m) { return -m.engine.control.ignition.knock; }},
    {"knockLevel", [](M m) { return m.engine.car.knock; }},
    {"knockCount", [](M m) { return m.engine.control.ignition.knocks * 1.0; }},
    {"engineNoiseCyl1", [](M m) { return m.engine.car.knock * 0.98; }},
    {"engineNoiseCyl2", [](M m) { return m.engine.car.knock * 1.04; }},
    {"engineNoiseCyl3", [](M m) { return m.engine.car.knock * 1.01; }},
    {"engineNoiseCyl4", [](M m) { return m.engine.car.knock * 0.95; }},

    // idle and boost
    {"idleTarget", [](M m) { return m.engine.control.idle.target; }},
    {"idleRPMError", [](M m) { return m.engine.control.idle.error; }},
    {"idleValveDC", [](M m) { return m.engine.control.idle.airflow; }},
    {"idleStepperPosition", [](M m) { return m.engine.control.idle.airflow * 2; }},
    {"idleAirflow", [](M m) { return m.engine.control.idle.airflow; }},
    {"curentPIDCorrection", [](M m) { return m.engine.control.idle.integral; }},
    {"idlePIDIgnCorr", [](M m) { return m.engine.control.ignition.idle; }},
    {"idleITerm", [](M m) { return m.engine.control.idle.integral; }},
    {"idleState", idleState},
    {"Boost", boost},
    {"boostTarget", [](M m) { return m.engine.control.boost.target; }},
    {"boostError", [](M m) { return m.engine.control.boost.error; }},
    {"boostDC", [](M m) { return m.engine.control.boost.duty; }},
    {"boostBaseDC", [](M m) { return m.engine.control.boost.baseDuty; }},
    {"boostPIDCorrection", [](M m) { return m.engine.control.boost.duty - m.engine.control.boost.baseDuty; }},
    {"boostITerm", [](M m) { return m.engine.control.boost.integral; }},
    {"boostState", boostState},
    {"preThrottleBoostPressure", [](M m) { return m.engine.car.preThrottle - m.engine.car.baro; }},
    {"wastegateDomePressure", [](M m) { return (m.engine.car.preThrottle - m.engine.car.baro) * 0.7; }},
    {"turboShaftSpeed", [](M m) { return m.engine.car.turboSpeed; }},

    // pressures and temperatures
    {"Baro", [](M m) { return m.engine.car.baro; }},
    {"oilPressure", [](M m) { return m.engine.car.oilPressure; }},
    {"fuelPressure", [](M m) { return m.engine.car.fuelPressure; }},
    {"fuellPressureError", [](M) { return 0.0; }},
    {"coolantPressure", [](M m) { return 100 + std::max(0.0, m.engine.car.clt - 40) * 0.9; }},
    {"crankCasePressure", [](M m) { return m.engine.car.baro + boost(m) * 0.02; }},
    {"backPressure", [](M m) { return (m.engine.car.baro + m.engine.car.airFlow * 0.8) / barInKilopascal; }},
    {"mapSensorRate", [](M m) { return m.engine.car.mapRate; }},
    {"brakePressure", [](M m) { return m.engine.car.brakePressed * 22.0; }},
    {"oilTemperature", [](M m) { return m.engine.car.oil; }},
    {"fuelTemperature", [](M m) { return m.engine.car.ambient + 7; }},
    {"Egt1", [](M m) { return m.engine.car.egt; }},
    {"Egt2", [](M m) { return m.engine.car.egt * 0.985; }},
    {"cylHeadTemp1", [](M m) { return m.engine.car.clt + 22; }},
    {"cylHeadTemp2", [](M m) { return m.engine.car.clt + 24; }},
    {"ambientTemperature", [](M m) { return m.engine.car.ambient; }},
    {"preICTemperature", [](M m) { return m.engine.car.beforeIntercooler; }},
    {"postICTemperature", [](M m) { return m.engine.car.iat; }},
    {"gearBoxOilTemp", [](M m) { return m.engine.car.oil * 0.8; }},
    {"qorTemp", [](M m) { return m.engine.car.ecu; }},

    // car
    {"vssSpeed", [](M m) { return m.engine.car.speed; }},
    {"drivenSpeed", [](M m) { return m.engine.car.speed * 1.01; }},
    {"undrivenSpeed", [](M m) { return m.engine.car.speed; }},
    {"wheelSpeedFL", [](M m) { return m.engine.car.speed * (1.01 + m.engine.car.steering / 3000); }},
    {"wheelSpeedFR", [](M m) { return m.engine.car.speed * (1.01 - m.engine.car.steering / 3000); }},
    {"wheelSpeedRL", [](M m) { return m.engine.car.speed * (1 + m.engine.car.steering / 3000); }},
    {"wheelSpeedRR", [](M m) { return m.engine.car.speed * (1 - m.engine.car.steering / 3000); }},
    {"gpsSpeed", [](M m) { return m.engine.car.speed; }},
    {"gpsSatellites", [](M) { return 9.0; }},
    {"gpsValid", [](M) { return 1.0; }},
    {"gear", [](M m) { return m.engine.car.gear * 1.0; }},
    {"gearRatio", [](M m) { return m.engine.car.speed > 3 ? m.engine.car.rpm / m.engine.car.speed : 0; }},
    {"longitudinalG", [](M m) { return m.engine.car.acceleration; }},
    {"lateralG", [](M m) { return m.engine.car.steering * m.engine.car.speed / 3500; }},
    {"yawRate", [](M m) { return m.engine.car.steering * m.engine.car.speed / 120; }},
    {"steeringAngle", [](M m) { return m.engine.car.steering; }},
    {"brakePedal", [](M m) { return m.engine.car.brakePressed * 1.0; }},
    {"clutchPedal", [](M m) { return m.engine.car.clutchPressed * 1.0; }},

    // outputs and the ECU itself
    {"fpumpOutput", [](M m) { return runs(m) * 1.0; }},
    {"cfanOutput", [](M m) { return m.engine.control.fan * 1.0; }},
    {"cfanDC", [](M m) { return m.engine.control.fan * 100.0; }},
    {"mainRelay", [](M) { return 1.0; }},
    {"alternatorTarget", [](M) { return 14.1; }},
    {"outputTestActive", [](M m) { return m.testedOutput > 0 ? 1.0 : 0.0; }},
    {"auxOutput1", [](M m) { return outputState(m, 1); }},
    {"auxOutput2", [](M m) { return outputState(m, 2); }},
    {"auxOutput3", [](M m) { return outputState(m, 3); }},
    {"auxOutput4", [](M m) { return outputState(m, 4); }},
    {"auxOutput5", [](M m) { return outputState(m, 5); }},
    {"auxOutput6", [](M m) { return outputState(m, 6); }},
    {"canBUSState", [](M) { return 1.0; }},
    {"canErrorCnt", [](M) { return 0.0; }},
    {"frameStamp", [](M m) { return m.frameStamp % 256 * 1.0; }},
    {"scopeNumReadPulses", [](M m) { return m.scopePulses * 1.0; }},
    {"sensorSupply", [](M) { return 5.0; }},
    {"cpuLoad", [](M m) { return 18 + m.engine.car.rpm / 160; }},
    {"loopTime", [](M) { return 1.2; }},
};

// Keeps a reference to the map and pointers to its entries, so the map must outlive this object
// and its channels must not move in memory afterwards.
LiveChannels::LiveChannels(eLogMap& map, const eMemoryMap& settings) : m_map(map) {
    for (eLogMapEntry& entry : map.channels()) {
        // Done for every entry, with or without a row, and before the first setValue below, which
        // needs the frame to write to.
        entry.bindTo(m_frame);
        const auto row = std::ranges::find_if(rows, [&](const Row& r) { return entry.name == r.channel; });
        if (row != std::end(rows)) {
            // The sensor's input is looked up once, but its value is read at each write, so only
            // the pointer is fixed here. These channels get no starting value: until the first
            // write they hold what the new frame began with.
            m_channels.push_back({&entry, row, inputOfSensor(entry.name, settings)});
        } else if (entry.bitWidth() == 0 && entry.listName().empty()) {
            // Such a channel is not added to m_channels, so write() never touches it and this
            // value stays for good. A gauge from 0 to 200 shows 100 in all its samples. Bits and
            // lists are left out, because the middle of a range would be an arbitrary state for
            // them.
            for (int sample = 0; sample < entry.elementCount; ++sample)
                entry.setValue((entry.gaugeMin + entry.gaugeMax) / 2, sample);
        }
    }
}

// Expects samples counted from 0 to samples - 1. If the last one is never written, channels with a
// single value keep that of the frame before. With samples = 1, the only call is also the last.
void LiveChannels::write(const Measurements& now, int sample, int samples) {
    for (const auto& [entry, row, input] : m_channels) {
        const bool last = sample == samples - 1;
        // A null input means that no setting governs the channel, so it is never open. Otherwise a
        // raw value of 0 stands for no input chosen; it is read afresh each time, so a changed
        // setting shows in the next frame.
        const bool isOpen = input && input->getRawValue() == 0;
        // Channels may have fewer elements than the frame has samples. With 4 elements and 8
        // samples, samples 3 to 7 all go to element 3, which ends up with the newest value;
        // without the limit, the index would run past the channel.
        if (entry->elementCount > 1)
            entry->setValue(row->value(now), std::min(sample, entry->elementCount - 1));
        else if (last)
            entry->setValue(isOpen ? 0 : row->value(now));
    }
}

std::vector<std::uint8_t> LiveChannels::data() const {
    // Copies only as many bytes as the map's frame size, which must not exceed the buffer. The
    // result is independent of the buffer, so later writes don't change it.
    return {m_frame.bytes.begin(), m_frame.bytes.begin() + m_map.frameSize()};
}
