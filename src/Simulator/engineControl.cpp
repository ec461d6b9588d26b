/*
 * Computes injection, ignition, idle air and boost from the settings and from what the sensors of
 * a CarState show. update() first settles the states that the parts share, which are cranking, the
 * rev limiter and the fan, and then runs idle, fuel, ignition and boost in that order. Ignition
 * reads the idle state and the overrun state of the same step, so it has to come after both.
 * Integrals, timers and switch states live on between calls, which is why each call needs the time
 * that has passed.
 */
#include "Simulator/engineControl.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double petrolAfr = 14.7;
constexpr double petrolDensity = 0.745; ///< g/cm³

/// A controller's integral part, moving at `rate` per second inside its limits.
void integrate(double& integral, double rate, double seconds, double lowest, double highest) {
    // The upper limit is raised to the lower one if the settings have them crossed, because
    // std::clamp is undefined for such a range.
    integral = std::clamp(integral + rate * seconds, lowest, std::max(lowest, highest));
}

} // namespace

EngineControl::EngineControl(eMemoryMap& map, const eConfigTreeStructure* tree)
    : m_map(map), m_ve(map, tree, "veTable"), m_ve2(map, tree, "veTable2"),
      m_lambda(map, tree, "lambdaTable"), m_warmup(map, tree, "warmupTbl"), m_ignition(map, tree, "ignTable"),
      m_boost(map, tree, "boostTarget1") {}

void EngineControl::update(const CarState& car, double seconds) {
    cranking = car.rpm > 0 && car.rpm < m_map.value("crankingThreshold");
    hasCamSignal = m_map.isOn("secTrigerPattern");
    rpmLimit = std::min(m_map.value("rpmLimit"), m_map.table("revLimiterCLTTarget", car.clt));
    // Hysteresis of 100 1/min: with a limit of 7000 the limiter comes on above 7000 and stays
    // until the speed is down to 6900.
    revLimiter = car.rpm > rpmLimit - (revLimiter ? 100 : 0);
    const double fanOn = m_map.value("coolantFanActTemp");
    // The fan works the same way. On at 95 with a hysteresis of 5, it starts above 95 and stops at
    // 90, or as soon as the engine stands.
    fan = car.rpm > 0 && car.clt > fanOn - (fan ? m_map.value("coolantFanHyst") : 0);

    updateIdle(car, seconds);
    updateFuel(car, seconds);
    updateIgnition(car, seconds);
    updateBoost(car, seconds);
}

void EngineControl::updateFuel(const CarState& car, double seconds) {
    secondTables = m_map.isOn("tablesSwitchInput");
    const bool secondVe = secondTables && m_map.isOn("tablesSwitchVE");
    fuel.ve = (secondVe ? m_ve2 : m_ve).at(car, seconds);
    // The fuel mass is divided by the target further down, so a zero cell must not get through.
    fuel.lambdaTarget = std::max(m_lambda.at(car, seconds), 0.4);
    fuel.warmup = m_warmup.at(car, seconds);
    fuel.afterstart = m_map.table("aseTbl", car.runtime, car.clt);
    fuel.iat = m_map.table("fuelIATCorr", car.iat);

    // While the throttle opens fast, the enrichment only rises to the highest value met, and the
    // hold time starts anew. After that the hold runs down in the condition of the else branch,
    // and only then does the enrichment fade.
    if (m_map.isOn("accEnrichType") && car.throttleRate > m_map.value("accEnrichTPSThreshold")) {
        fuel.acceleration =
            std::max(fuel.acceleration, m_map.table("accEnrichTbl", car.rpm, car.throttleRate));
        m_accelerationHold = m_map.value("accEnrichHold");
    } else if ((m_accelerationHold -= seconds) < 0) {
        // Leaves about 5 percent after the decay time: with 0.3 s and steps of 0.002 s each step
        // keeps 0.98, and 150 steps keep 0.048. The outer max stops a long step from turning the
        // sign.
        fuel.acceleration *= std::max(0.0, 1 - 3 * seconds / std::max(m_map.value("accEnrichDecay"), 0.01));
    }

    // Both thresholds depend on whether overrun was active in the last step, so the fuel doesn't
    // flicker on and off at the edge.
    const bool lifted = car.pedal < m_map.value(fuel.overrunActive ? "overrunPPSOff" : "overrunPPSOn");
    const bool fast = car.rpm > m_map.value(fuel.overrunActive ? "overrunRPMInactive" : "overrunRPMActive");
    const bool allowed = m_map.isOn("overrunEnable") && car.clt > m_map.value("overrunMinCLT");
    // One failed condition clears the timer, so the delay has to pass again in full.
    m_overrunTime = lifted && fast && allowed ? m_overrunTime + seconds : 0;
    fuel.overrunActive = m_overrunTime > m_map.value("overrunDelay");
    fuel.overrun = fuel.overrunActive ? m_map.table("overrunFuel", car.rpm) : 0;

    fuel.closedLoop = m_map.isOn("shortTermEnable") && !fuel.overrunActive && fuel.acceleration < 1 &&
                      car.clt > m_map.value("shortTermMinClt") && car.rpm > m_map.value("shortTermMinRPM") &&
                      car.rpm < m_map.value("shortTermMaxRPM") && car.map > m_map.value("shortTermMinMAP") &&
                      car.map < m_map.value("shortTermMaxMAP") &&
                      car.throttle < m_map.value("shortTermMaxTPS");
    // A lean mixture raises the trim: lambda 1.05 against a target of 1.00 adds 3 percent per
    // second. Outside closed loop the trim is dropped, so the next phase starts from zero.
    if (fuel.closedLoop)
        integrate(fuel.shortTermTrim, 60 * (car.lambda - fuel.lambdaTarget), seconds,
                  m_map.value("lambdaTrimIntegralLimitMin"), m_map.value("lambdaTrimIntegralLimitMax"));
    else
        fuel.shortTermTrim = 0;

    // The corrections multiply rather than add: 10 and 20 percent give 132, and a single -100
    // takes away all fuel.
    fuel.total = 100;
    for (double correction :
         {fuel.warmup, fuel.afterstart, fuel.iat, fuel.acceleration, fuel.overrun, fuel.shortTermTrim})
        fuel.total *= 1 + correction / 100;

    // The charge temperature lies between intake air and coolant, by the share from the table, and
    // is in kelvin for the gas equation.
    const double coolantShare = m_map.table("chargeTempTbl", car.map, car.throttle) / 100;
    const double charge = std::lerp(car.iat, car.clt, coolantShare) + 273.15;
    const double cylinderSize =
        m_map.value("engineDisplacement") / std::max(m_map.value("numCylinders"), 1.0);
    // Milligrams per cylinder and cycle, from kPa, kelvin and cm³. VE 80, 100 kPa, 300 K and 500
    // cm³ give about 465 mg, which needs 31.6 mg of petrol at lambda 1.
    const double air = fuel.ve / 100 * car.map / (0.287 * charge) * cylinderSize;
    const double injectorFlow = std::max(m_map.value("injectorsSize"), 1.0) * petrolDensity / 60; // mg/ms
    const double mass = revLimiter ? 0 : air / petrolAfr / fuel.lambdaTarget * fuel.total / 100;

    fuel.openingTime = m_map.table("injOpeningTimeTbl", car.battery, m_map.value("fuelRailBasepressure"));
    const double openFor =
        mass / injectorFlow * (cranking ? m_map.table("crankingFuelTbl", car.clt, 0) / 100 : 1);
    // The opening time is added only if there is fuel to inject. Otherwise the rev limiter or a
    // full fuel cut would still leave a short pulse.
    fuel.pulseWidth = car.rpm > 0 && openFor > 0 ? openFor + fuel.openingTime : 0;
    // A cycle takes two revolutions, or 120000 / rpm milliseconds: 10 ms at 6000 1/min are 50
    // percent.
    fuel.duty = std::min(100.0, fuel.pulseWidth * car.rpm / 1200);
}

void EngineControl::updateIgnition(const CarState& car, double seconds) {
    ignition.table = m_ignition.at(car, seconds);
    ignition.dwell =
        m_map.table("dwellTime", car.battery) *
        (1 + (m_map.table("dwellRPMCorr", car.rpm) + m_map.table("dwellMAPCorr", car.map)) / 100);
    ignition.idle = 0;

    // Later choices override earlier ones: the table, then idle, overrun and cranking. A locked
    // angle replaces the whole sum at the end.
    double angle = ignition.table;
    if (idle.active && m_map.isOn("idleIgnEnable")) {
        angle = m_map.table("idleIgnTargetTbl", car.clt);
        ignition.idle = m_map.table("idleIgnCorrTbl", idle.error);
    }
    if (fuel.overrunActive) angle = m_map.table("overrunIgnition", car.rpm);
    if (cranking) angle = m_map.value("crankingIgnAnlge");

    const bool knocking = m_map.isOn("knockActionActive") &&
                          car.knock > 1.3 * m_map.table("knockNoiseTable", car.rpm, car.map) + 0.1;
    // Only the beginning of knocking is counted, so a knock that lasts many steps counts once.
    if (knocking && !m_knocking) ++ignition.knocks;
    m_knocking = knocking;
    // Retard builds up while it knocks and goes back at the restore rate afterwards. The lower
    // limit of 0 keeps the restoring from advancing the spark beyond the table.
    const double retardRate =
        knocking ? 20 * m_map.value("knockIgnRetardRate") : -m_map.value("knockRestoreRate");
    integrate(ignition.knock, retardRate, seconds, 0, m_map.value("knockMaxIgnRetard"));

    ignition.angle = m_map.isOn("lockIgnition") ? m_map.value("lockIgnitionAngle")
                                                : angle + ignition.idle - ignition.knock;
}

void EngineControl::updateIdle(const CarState& car, double seconds) {
    idle.target = m_map.table("idleRPM", car.clt) +
                  m_map.table("idleAfterstartRPMincrease", car.runtime, car.clt) +
                  (fan ? m_map.value("idleCoolantFanCorr") : 0);
    // Positive when the engine is too slow, so a positive error asks for more air.
    idle.error = idle.target - car.rpm;

    // An electronic throttle is moved by the idle control itself.
    const double opened = m_map.isOn("dbwMode") ? car.pedal : car.throttle;
    // The threshold depends on the state of the last step, which gives the pedal a hysteresis.
    const bool released = opened < m_map.value(idle.active ? "idleOffIfTPSOver" : "idleOnIfTPSBelow");
    // Idle control takes over only near the target: with a target of 900 and an armed speed of 300
    // it waits until the engine is below 1200.
    idle.active = released && !cranking && car.rpm > 0 && -idle.error < m_map.value("idleArmedRPM");
    if (cranking || car.rpm <= 0) {
        idle.airflow = m_map.table("idleCrankingDC", car.clt);
    } else if (idle.active) {
        // The integral isn't cleared when idle ends, so the next idle phase begins with what was
        // learnt. An error of 100 1/min adds 2 percent per second here and 2 percent at once
        // below.
        if (m_map.isOn("idleControlMode"))
            integrate(idle.integral, idle.error * 0.02, seconds, m_map.value("idleIntegralLimitMin"),
                      m_map.value("idleIntegralLimitMax"));
        idle.airflow =
            m_map.table("idleActiveAirflow", car.clt, idle.target) + idle.integral + idle.error * 0.02;
    } else {
        // A released throttle at a speed still too high for idle control gets the armed airflow,
        // an open one the inactive airflow.
        idle.airflow = m_map.table(released ? "idleArmedAirFlow" : "idleInactiveAirFlow", car.rpm);
    }
    idle.airflow = std::clamp(idle.airflow, 0.0, 100.0);
}

void EngineControl::updateBoost(const CarState& car, double seconds) {
    if (!m_map.isOn("boostControlType")) {
        // Clears the integral too, so nothing old is left when boost control is switched on again.
        boost = {};
        return;
    }
    const double pressure = car.map - car.baro;
    boost.target = m_boost.at(car, seconds);
    boost.error = boost.target - pressure;
    boost.baseDuty = m_map.table("dcBoostRef1", boost.target, car.rpm);
    // Below the minimum pressure only the base duty works. The integral is held at zero there, or
    // it would wind up while the turbocharger can't deliver yet.
    const bool controls = m_map.isOn("boostPIDEnable") && pressure > m_map.value("boostMinPressure");
    if (controls)
        integrate(boost.integral, 0.8 * boost.error, seconds, m_map.value("boostIntegralLimitMin"),
                  m_map.value("boostIntegralLimitMax"));
    else
        boost.integral = 0;
    // An error of 10 kPa adds 3 percent at once, besides the 8 percent per second of the integral.
    boost.duty = std::clamp(boost.baseDuty + boost.integral + (controls ? 0.3 * boost.error : 0), 0.0,
                            m_map.value("boostValveMaxDC"));
}
