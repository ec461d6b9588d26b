#pragma once

/// What can be measured on the simulated engine and car, in the metric units that the client shows.
struct CarState {
    // Engine
    double rpm = 0;
    double rpmRate = 0; ///< per second
    double runtime = 0; ///< seconds since it runs by itself
    double map = 99;    ///< kPa, absolute
    double mapRate = 0;
    double preThrottle = 99; ///< kPa, absolute
    double baro = 99;
    double airCharge = 0;  ///< mg per cylinder and cycle
    double airFlow = 0;    ///< g/s
    double torque = 0;     ///< Nm at the flywheel
    double turboSpeed = 0; ///< 1000/min
    double lambda = 1;     ///< as the sensor shows it
    double knock = 0;      ///< V
    double fuelUsed = 0;   ///< l

    // Temperatures in °C, pressures in bar
    double clt = 66;
    double iat = 26;
    double oil = 61;
    double egt = 30;
    double ambient = 21;
    double beforeIntercooler = 21;
    double ecu = 31;
    double oilPressure = 0;
    double fuelPressure = 0;
    double battery = 12.4; ///< V

    // Car and driver
    double pedal = 0;    ///< percent
    double throttle = 0; ///< percent
    double throttleRate = 0;
    double speed = 0;        ///< km/h
    double acceleration = 0; ///< g
    double steering = 0;     ///< degrees
    int gear = 0;            ///< 0: neutral
    bool clutchPressed = false;
    bool brakePressed = false;
};
