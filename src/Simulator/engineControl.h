#pragma once

#include "Simulator/calibration.h"
#include "Simulator/carState.h"
#include "Simulator/chosenTable.h"

/// What the simulated firmware makes of its maps: injection, ignition, idle, boost and fan.
///
/// It computes as the settings in RAM say, so an edited cell changes the engine at once, and a wrong one
/// shows in the mixture.
class EngineControl {
public:
    EngineControl(eMemoryMap& map, const eConfigTreeStructure* tree);

    /// Another step of `seconds`, from what the sensors show.
    void update(const CarState& car, double seconds);
    struct Fuel {
        double ve = 0; ///< percent
        double lambdaTarget = 1;
        double warmup = 0; ///< corrections in percent
        double afterstart = 0;
        double acceleration = 0;
        double iat = 0;
        double overrun = 0;
        double shortTermTrim = 0;
        double total = 100;
        double openingTime = 0; ///< ms
        double pulseWidth = 0;  ///< ms
        double duty = 0;        ///< percent
        bool overrunActive = false;
        bool closedLoop = false;
    } fuel;

    struct Ignition {
        double table = 0; ///< degrees before top dead centre
        double idle = 0;  ///< correction
        double knock = 0; ///< retard
        double angle = 0;
        double dwell = 0; ///< ms
        int knocks = 0;   ///< counted
    } ignition;

    struct Idle {
        double target = 0; ///< 1/min
        double error = 0;
        double integral = 0; ///< percent
        double airflow = 0;  ///< percent
        bool active = false;
    } idle;

    struct Boost {
        double target = 0; ///< kPa above the air pressure
        double error = 0;
        double integral = 0;
        double baseDuty = 0;
        double duty = 0;
    } boost;

    double rpmLimit = 0;
    bool revLimiter = false;
    bool cranking = false;
    bool hasCamSignal = false;
    bool fan = false;
    bool secondTables = false; ///< the driver's switch is on as soon as the settings name one

private:
    void updateFuel(const CarState& car, double seconds);
    void updateIgnition(const CarState& car, double seconds);
    void updateIdle(const CarState& car, double seconds);
    void updateBoost(const CarState& car, double seconds);

    Calibration m_map;
    ChosenTable m_ve, m_ve2, m_lambda, m_warmup, m_ignition, m_boost;
    double m_overrunTime = 0;
    double m_accelerationHold = 0;
    bool m_knocking = false;
};
