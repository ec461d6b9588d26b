#pragma once

#include "Simulator/carState.h"
#include "Simulator/driver.h"
#include "Simulator/engineControl.h"
#include "Simulator/options.h"

#include <random>

/// The engine that the simulated ECU controls, and its car. By the delivered definition it is a turbocharged
/// two-litre with four cylinders.
///
/// Everything follows from a few laws: the throttle lets air into the manifold, the cylinders take it out,
/// air and injected fuel make the mixture, mixture and spark make the torque, and the torque turns the
/// engine, drives the car and heats it all up. So the live data move together as on the road.
///
/// The real engine breathes as the definition's default VE table says, but for some percent: there is always
/// something left to tune.
class EngineModel {
public:
    /// `built` describes the engine as it is; the control reads `settings`, which the user edits, over the
    /// axes that `tree` tells.
    EngineModel(const eMemoryMap& built, eMemoryMap& settings, EngineMode mode, unsigned seed,
                const eConfigTreeStructure* tree = nullptr);

    void run(double seconds);
    void setMode(EngineMode mode) {
        m_mode = mode;
        m_controls = {}; // whoever drove takes the foot off
    }
    void kill() { m_killed = true; }
    /// The ECU has started anew: the engine has died, and the driver starts it again.
    void restart();
    bool isRunning() const { return car.rpm > 0; }
    bool isKilled() const { return m_killed; }
    /// How well the cylinders fill at this pressure and speed, in percent: what a tuned VE table holds.
    double trueVe(double map, double rpm) const;

    CarState car;
    EngineControl control;

private:
    void step(double seconds);
    void breathe(double seconds);
    void burn(double seconds);
    void turn(double seconds);
    void roll(double force, double seconds);
    void heat(double seconds);
    void measure(double seconds);
    bool wantsToRun() const { return m_mode != EngineMode::off && !m_killed; }
    double enrichmentNeeded() const;
    double combustionTorque(double seconds);
    double noise(double amplitude);

    Calibration m_built;
    eMemoryMap& m_settings;
    const eConfigTreeStructure* m_tree;
    EngineMode m_mode;
    Driver m_driver;
    Driver::Controls m_controls;
    std::mt19937 m_random;
    double m_cylinders;
    double m_cylinderSize; ///< cm³
    double m_injectorFlow; ///< mg/ms
    bool m_hasCharger;
    bool m_killed = false;
    double m_time = 0;
    double m_boost = 0;      ///< kPa that the turbocharger makes
    double m_boostRate = 0;  ///< per second
    double m_film = 0;       ///< mg of fuel on the manifold's walls
    double m_mixture = 1;    ///< lambda in the cylinder
    double m_exhaust = 1;    ///< lambda on its way to the sensor
    double m_efficiency = 0; ///< of the spark
    double m_roughness = 0;  ///< no two combustions are alike
};
