/*
 * Simulates an engine and its car in steps of 2 ms, with an EngineControl in the loop. The
 * controller computes from the settings, while the physics read the values the engine was built
 * with, so a difference between the two shows in mixture, knock and torque. Each step passes from
 * controls and controller to air, fuel, torque and motion, then to temperatures and sensors. The
 * stages share `car` and a few hidden states, such as boost and the fuel film, and each uses what
 * the earlier ones have just left there.
 */
#include "Simulator/engineModel.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr double stepTime = 0.002;
constexpr double radians = std::numbers::pi / 30; ///< of a revolution per minute
constexpr double engineInertia = 0.16;            ///< kg m²
constexpr double mass = 1350;                     ///< kg
constexpr double petrolDensity = 0.745;           ///< g/cm³

/// Moves a value towards its goal, with the time constant in seconds.
void follow(double& value, double goal, double time, double seconds) {
    // With a time constant of 0.03 s, a step of 0.002 s covers a fifteenth of the way. The limit
    // of 1 keeps a time constant shorter than the step from overshooting.
    value += (goal - value) * std::min(1.0, seconds / time);
}

/// The share of the pressure before the throttle that the manifold reaches. `capacity` compares what the
/// throttle lets through at the speed of sound with what the cylinders ask for.
double manifoldShare(double capacity) {
    constexpr double critical = 0.528;
    // At the speed of sound the flow no longer depends on the manifold, so the share equals the
    // capacity.
    if (capacity < critical) return capacity;
    // Above the critical ratio the flow falls along an ellipse.
    constexpr double axis = (1 - critical) * (1 - critical);
    // Solves the quadratic equation where the flow on the ellipse equals what the cylinders take.
    // It joins the straight part at 0.528, gives about 0.81 for a capacity of 1 and approaches 1
    // for a wide open throttle.
    const double x = capacity * capacity;
    return (x * critical +
            std::sqrt(x * x * critical * critical - (axis + x) * x * (critical * critical - axis))) /
           (axis + x);
}

} // namespace

// The controller gets `settings`, the engine's own data come from `built`. The cylinder size is
// divided by the member m_cylinders, so the class has to declare that one first.
EngineModel::EngineModel(const eMemoryMap& built, eMemoryMap& settings, EngineMode mode, unsigned seed,
                         const eConfigTreeStructure* tree)
    : control(settings, tree), m_built(built), m_settings(settings), m_tree(tree), m_mode(mode),
      m_random(seed), m_cylinders(built.getVariableValue("numCylinders")),
      m_cylinderSize(built.getVariableValue("engineDisplacement") / m_cylinders),
      m_injectorFlow(built.getVariableValue("injectorsSize") * petrolDensity / 60),
      m_hasCharger(built.getRawValueByName("boostControlType") != 0) {}

// Makes a new controller, so its integrals and timers are gone. Of `car` only the speed is reset:
// temperatures stay, and a warm engine restarts warm. The clock goes back to zero because turn()
// waits a second before the starter engages.
void EngineModel::restart() {
    control = EngineControl(m_settings, m_tree);
    m_driver = {};
    m_controls = {};
    m_killed = false;
    m_time = 0;
    car.rpm = 0;
}

double EngineModel::noise(double amplitude) {
    return std::uniform_real_distribution(-amplitude, amplitude)(m_random);
}

void EngineModel::run(double seconds) {
    // Rounds to whole steps: 4.5 ms make two and 5.5 ms three. The half step also absorbs the
    // rounding errors of the subtraction, which could otherwise add a step.
    for (double rest = seconds; rest > stepTime / 2; rest -= stepTime)
        step(stepTime);
}

// The controller sees `car` as the last step left it, like a real one that reads its sensors
// first. burn() needs the air charge from breathe(), and turn() needs the mixture and efficiency
// from burn().
void EngineModel::step(double seconds) {
    m_time += seconds;
    if (m_mode == EngineMode::drive && !m_killed) m_controls = m_driver.drive(car, control.rpmLimit, seconds);
    // Comes after the driver and replaces all controls, so a killed engine gets no pedal and the
    // car is braked gently.
    if (m_killed) m_controls = {.brake = 0.3};
    control.update(car, seconds);
    breathe(seconds);
    burn(seconds);
    turn(seconds);
    heat(seconds);
    measure(seconds);
}

// Differs from the built table by up to 5.5 percent, depending on speed and pressure, so even
// unchanged settings leave the lambda control something to correct.
double EngineModel::trueVe(double map, double rpm) const {
    return m_built.table("veTable", map, rpm) * (1 + 0.055 * std::sin(rpm / 850) * std::cos(map / 38));
}

void EngineModel::breathe(double seconds) {
    const double throttleBefore = car.throttle;
    car.pedal = m_controls.pedal;
    follow(car.throttle, car.pedal, 0.03, seconds);
    // Change per second, smoothed because the raw difference of a single step would jump.
    follow(car.throttleRate, (car.throttle - throttleBefore) / seconds, 0.04, seconds);

    // The exhaust drives the turbocharger, the wastegate lets go by what is too much.
    const double available = m_hasCharger ? std::clamp((car.airFlow - 22) * 2.6, 0.0, 190.0) : 0;
    // Without any duty the wastegate holds about 16 kPa, and each percent adds 1.75: a duty of 40
    // allows 86 kPa, if the exhaust can deliver it.
    const double wanted = std::min(available, 16 + 1.75 * control.boost.duty);
    const double closing = car.throttle < 12 ? 8 : 1;
    // A damped spring, so the boost lags and overshoots a little. A nearly closed throttle makes
    // the spring 8 times stiffer, and the damping grows by the root of 8 to keep the same shape of
    // response.
    m_boostRate += ((wanted - m_boost) * 30 * closing - m_boostRate * 7 * std::sqrt(closing)) * seconds;
    // Must not go below zero, as the turbocharger speed takes its square root.
    m_boost = std::max(0.0, m_boost + m_boostRate * seconds);
    car.preThrottle = car.baro + m_boost;
    follow(car.turboSpeed, 14 + 10.5 * std::sqrt(m_boost) + car.airFlow * 0.12, 0.3, seconds);

    const double mapBefore = car.map;
    // The idle air is a small opening beside the throttle, so the engine breathes with a released
    // pedal.
    const double open = 0.0155 * control.idle.airflow / 100 + std::pow(car.throttle / 100, 1.5);
    const double litres = m_cylinders * m_cylinderSize / 1000;
    // Relative to a litre per revolution at 7000 1/min and a VE of 85: an engine of 2 litres has a
    // demand of 1 there. The lower bounds for speed and VE keep the division below from reaching
    // zero.
    const double demand = litres / 2 * std::max(car.rpm, 1.0) / 7000 *
                          std::max(m_built.table("veTable", car.map, car.rpm), 20.0) / 85;
    // Exhaust gas that flows back keeps the manifold from ever being empty.
    const double share = 0.16 + 0.84 * manifoldShare(2.8 * open / demand);
    follow(car.map, car.preThrottle * share, 0.05, seconds);
    follow(car.mapRate, (car.map - mapBefore) / seconds, 0.06, seconds);

    const double ve = trueVe(car.map, car.rpm) / 100;
    const double charge =
        std::lerp(car.iat, car.clt, m_built.table("chargeTempTbl", car.map, car.throttle) / 100);
    // The controller's air equation, but with the true VE and the built charge temperature table.
    // The result is in mg per cylinder and cycle.
    car.airCharge = car.rpm > 0 ? ve * car.map / (0.287 * (charge + 273.15)) * m_cylinderSize : 0;
    // Grams per second: 465 mg in 4 cylinders at 3000 1/min are 46.5 g/s.
    car.airFlow = car.airCharge * m_cylinders * car.rpm / 120 / 1000;
}

/// A cold engine burns only a part of its fuel: the rest stays liquid.
double EngineModel::enrichmentNeeded() const {
    // Mirrors the controller's corrections with the built tables. Where the settings agree with
    // them the factors cancel out, where they don't the engine runs rich or lean. Warmup of 20 and
    // afterstart of 10 percent need 1.32 times the fuel.
    const double warmup = m_built.table("warmupTbl", car.clt, car.map) / 100;
    const double afterstart = m_built.table("aseTbl", car.runtime, car.clt) / 100;
    const double cranking = control.cranking ? m_built.table("crankingFuelTbl", car.clt, 0) / 100 : 1;
    return (1 + warmup) * (1 + afterstart) * cranking;
}

void EngineModel::burn(double seconds) {
    const double opening = m_built.table("injOpeningTimeTbl", car.battery, 300);
    // The injector passes nothing until it is open, so a pulse shorter than the true opening time
    // injects no fuel.
    const double injected = std::max(0.0, control.fuel.pulseWidth - opening) * m_injectorFlow;

    // A part of the fuel wets the walls and comes later, so a quick throttle makes the mixture lean.
    constexpr double wetting = 0.22;
    const double cycles = car.rpm / 120 * seconds;
    // In a steady state the film gives back just what is added to it, which happens at 0.63 of an
    // injection, and the mixture is as injected. After a sudden increase the film has to grow
    // first, and less fuel burns.
    const double drying = m_film * 0.35;
    const double burnt = (injected * (1 - wetting) + drying) / enrichmentNeeded();
    // The film changes per engine cycle, not per second: a step at 3000 1/min is 0.05 of a cycle.
    // In a standing engine it stays as it is.
    m_film += (injected * wetting - drying) * std::min(cycles, 1.0);

    // Lambda of what burns. The value 4 stands for no usable fuel, and combustionTorque() gives no
    // torque above 1.9.
    m_mixture = car.rpm > 0 && burnt > 0.1 ? std::clamp(car.airCharge / 14.7 / burnt, 0.5, 4.0) : 4;
    // The best angle rises with speed and falls with load: 36 degrees at 4500 1/min and 40 kPa, 33
    // at 100 kPa. Being 10 degrees off costs 6 percent.
    const double best = 14 + 22 * std::min(car.rpm / 4500, 1.0) - 0.05 * (car.map - 40);
    const double offset = control.ignition.angle - best;
    m_efficiency = std::max(0.15, 1 - 0.0006 * offset * offset);

    // Too much spark advance under load knocks.
    const double limit = m_built.table("ignTable", car.map, car.rpm) + 4;
    const double knocking = car.map > 90 ? std::max(0.0, control.ignition.angle - limit) : 0;
    const double engineNoise = m_built.table("knockNoiseTable", car.rpm, car.map);
    // Plain noise reaches at most 1.02 times the table value, below the controller's threshold of
    // 1.3 times plus 0.1 as long as both use the same noise table.
    car.knock = car.rpm > 0 ? engineNoise * (0.9 + noise(0.12)) + knocking * std::abs(noise(0.5)) : 0;
}

double EngineModel::combustionTorque(double seconds) {
    if (car.rpm <= 0 || m_mixture > 1.9 || !wantsToRun() || m_mode == EngineMode::crank) return 0;
    const double rich = 1 - m_mixture;
    // Lean torque falls with the fuel: 0.8 at lambda 1.25. Rich torque peaks near lambda 0.91,
    // about 1 percent above that at lambda 1, and falls again beyond.
    const double mixtureShare = rich < 0 ? 1 / m_mixture : 1 + 0.25 * rich - 1.4 * rich * rich;
    follow(m_roughness, noise(1), 0.06, seconds);
    return car.airCharge * m_cylinders * 0.085 * mixtureShare * m_efficiency * (1 + 0.5 * m_roughness);
}

void EngineModel::turn(double seconds) {
    // A cold engine turns harder: at 20 degrees 8.45 Nm are added to what it needs at 85.
    const double friction = 13 + car.rpm * 0.0042 + std::max(0.0, 85 - car.clt) * 0.13;
    const double pumping = (car.baro - std::min(car.map, car.baro)) * 0.159;
    const double torque = combustionTorque(seconds);
    car.torque = car.rpm > 0 ? torque - friction - pumping : 0;
    // The starter's torque fades with speed and reaches zero at 450 1/min.
    const double starter = wantsToRun() && control.cranking ? 60 * (1 - car.rpm / 450) : 0;

    // The clutch joins engine and wheels like a stiff spring that slips.
    const bool inGear = m_controls.gear > 0;
    // Engine speed per km/h. The setting acts as the speed at 1000 1/min: 25 gives 40, so 100 km/h
    // belong to 4000 1/min.
    const double turnsPerSpeed =
        inGear ? 1000 / std::max(m_built.value(wxString::Format("gearRatio%d", m_controls.gear)), 1.0) : 0;
    // Radians of the engine per metre of road. It turns clutch torque into force at the wheels,
    // and the tyre grip back into a torque.
    const double perMetre = turnsPerSpeed * radians * 3.6;
    constexpr double grip = 7200; // N that the tyres can pass on
    // The weaker of clutch and tyres sets the limit. Out of gear it is zero, which also avoids
    // dividing by a zero `perMetre`.
    const double most = inGear ? std::min(m_controls.clutch * 480, grip / perMetre) : 0;
    const double clutch = std::clamp((car.rpm - car.speed * turnsPerSpeed) * radians * 45, -most, most);

    const double before = car.rpm;
    const double push = car.torque + starter - clutch;
    // A standing engine isn't moved by torque. It starts only through the next line, which sets 40
    // 1/min and so lets the controller see it turn.
    if (car.rpm > 0) car.rpm = std::max(0.0, car.rpm + push / engineInertia / radians * seconds);
    if (car.rpm <= 0 && wantsToRun() && m_time > 1) car.rpm = 40; // the starter engages
    if (car.rpm < 60 && !wantsToRun()) car.rpm = 0;
    follow(car.rpmRate, (car.rpm - before) / seconds, 0.06, seconds);
    // Counts from the end of cranking and starts anew after a stall, as the afterstart tables
    // expect.
    car.runtime = car.rpm > 0 && !control.cranking ? car.runtime + seconds : 0;

    constexpr double drivelineEfficiency = 0.9;
    roll(clutch * perMetre * drivelineEfficiency, seconds);
}

void EngineModel::roll(double force, double seconds) {
    // Rolling resistance and brake act only on a moving car, or they would push a standing one
    // backwards. Below 0.3 km/h without a driving force the car is stopped altogether.
    const bool moves = car.speed > 0.3;
    const double metres = car.speed / 3.6;
    const double drag = 0.42 * metres * metres + (moves ? 160 + m_controls.brake * 9500 : 0);
    const double acceleration = (force - drag) / mass;
    car.speed = moves || force > 0 ? std::max(0.0, car.speed + acceleration * 3.6 * seconds) : 0;
    follow(car.acceleration, car.speed > 0 ? acceleration / 9.81 : 0, 0.08, seconds);
    car.gear = m_controls.gear;
    car.clutchPressed = m_controls.clutch < 0.5 && m_controls.gear > 0;
    car.brakePressed = m_controls.brake > 0;
    car.steering = car.speed > 20 ? 9 * std::sin(m_time / 3.1) + 5 * std::sin(m_time / 1.3) : 0;
}

void EngineModel::heat(double seconds) {
    const bool runs = car.rpm > 0;
    constexpr double heatCapacity = 45; // kJ/K of engine and coolant
    const double heat = runs ? 3 + car.airFlow * 0.42 : 0;
    // Opens from 84 to 92 degrees. Until then the radiator takes almost nothing, and driving wind
    // and fan hardly matter.
    const double thermostat = std::clamp((car.clt - 84) / 8, 0.0, 1.0);
    const double radiator = 0.02 + thermostat * (0.04 + 0.01 * car.speed + (control.fan ? 0.33 : 0));
    car.clt += (heat - (car.clt - car.ambient) * radiator) / heatCapacity * seconds;
    follow(car.oil, runs ? car.clt + 4 + car.airFlow * 0.12 : car.ambient, 90, seconds);

    // 100 kPa of boost heat the air by 85 degrees. The intercooler leaves 16 percent of that, 13.6
    // degrees, in the intake air.
    const double compressed = car.ambient + m_boost * 0.85;
    follow(car.beforeIntercooler, compressed, 0.8, seconds);
    // Heat from the engine bay warms the intake most when the car stands and little air flows.
    const double soaking = (car.clt - car.ambient) * 0.28 / (1 + car.speed / 25 + car.airFlow / 10);
    follow(car.iat, car.ambient + 3 + soaking + (car.beforeIntercooler - car.ambient) * 0.16, 6, seconds);

    // What a bad ignition angle takes from the torque leaves as heat in the exhaust. Surplus fuel
    // cools it.
    const double burning = 420 + 3.2 * std::min(car.airFlow, 130.0) + (1 - m_efficiency) * 420;
    const double enriched = std::max(0.0, 1 - m_mixture) * 380;
    // Litres: the air flow gives grams of petrol per second, and a litre weighs 745 g.
    car.fuelUsed += car.airFlow / 14.7 / m_mixture / 745 * seconds;
    const double exhaust = control.fuel.pulseWidth > 0 ? burning - enriched : 280;
    follow(car.egt, runs ? exhaust : car.ambient, 1.6, seconds);
    follow(car.ecu, car.ambient + 14, 200, seconds);
}

void EngineModel::measure(double seconds) {
    // The exhaust gas reaches the sensor sooner with more flow: after about 0.11 s at 20 g/s, but
    // 0.26 s at 2 g/s. The lambda control has to live with this lag.
    const double delay = 0.06 + 1.2 / (car.airFlow + 4);
    follow(m_exhaust, m_mixture, delay, seconds);
    // The sensor's range ends at 1.9, so during a fuel cut the reading settles there instead of at
    // 4.
    follow(car.lambda, std::min(m_exhaust, 1.9), 0.05, seconds);

    const bool runs = car.rpm > 0;
    // Hot oil is thinner: full pressure up to 60 degrees, 0.8 of it at 104, and no less than 0.6.
    const double thin = 1 - std::clamp((car.oil - 60) / 220, 0.0, 0.4);
    follow(car.oilPressure, runs ? std::min(5.4, 0.9 + car.rpm / 950) * thin : 0, 0.25, seconds);
    // The pressure follows the manifold, which keeps the difference across the injector constant:
    // 2.4 at 40 kPa when the air has 100.
    follow(car.fuelPressure, 3.0 + (car.map - car.baro) / 100, 0.1, seconds);
    const double charging = m_built.table("altCtrlTargetVoltage", car.rpm) - (control.fan ? 0.25 : 0);
    // The voltage dips while cranking, and the controller's dwell and injector opening time follow
    // it in the next step.
    follow(car.battery, (control.cranking ? 10.2 : runs ? charging : 12.4) + noise(0.25), 0.15, seconds);
}
