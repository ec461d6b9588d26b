#pragma once

#include "Application/wizards/wizardTarget.h"

#include <array>

/// One point of a thermistor's curve.
struct ThermistorPoint {
    double celsius;
    double ohms;

    bool operator==(const ThermistorPoint&) const = default;
};
using ThermistorPoints = std::array<ThermistorPoint, 3>;

/// 1 / T = a + b ln R + c (ln R)³, with T in kelvin and R in ohms.
struct SteinhartHartCoefficients {
    double a, b, c;

    /// The resistance falls with the temperature everywhere.
    bool describesNtc() const;
    wxString toText() const;
};

SteinhartHartCoefficients steinhartHartCoefficients(const ThermistorPoints& points);
/// In °C.
double steinhartHartTemperature(double ohms, const SteinhartHartCoefficients& coefficients);

/// The part of the curve that is worth breakpoints.
struct ThermistorRanges {
    float lowestVolts = 0.019F; ///< one step of the ECU's converter: hot sensors come close to ground
    float highestVolts = 4.99F; ///< cold sensors of high resistance come close to the supply
    float lowestCelsius = -40;
    float highestCelsius = 130;

    bool operator==(const ThermistorRanges&) const = default;
};

/// The first columns of a table and of its axis, as they are to become.
struct TemperatureColumn {
    float volts;
    int celsius;
};
using TemperatureColumns = std::vector<TemperatureColumn>;

/// How far the table is from this thermistor at the worst of its breakpoints, in °C.
double largestMiss(const SteinhartHartCoefficients& coefficients, const SensorTable& table, float pullUpOhms);

/// The pull-up with which a table reads this thermistor as it does; to about one in a hundred, since its
/// cells are whole degrees.
double estimatePullUp(const SteinhartHartCoefficients& coefficients, const SensorTable& table);

/// Three points of the thermistor that makes this table with the pull-up. Any pull-up will do: with another
/// one it is a thermistor of other resistances.
ThermistorPoints pointsOf(const SensorTable& table, int pullUpOhms);

/// Works out the table of a thermistor that lies between the input and ground, with a pull-up to 5 V.
///
/// A table of 10 or 14 columns gets an axis of its own, with breakpoints spread over the temperatures inside
/// the ranges; any other keeps its axis. Fails when the ranges hold no point, or so few that the breakpoints
/// left over behind them would not rise.
Result<TemperatureColumns> buildTemperatureTable(const SteinhartHartCoefficients& coefficients,
                                                 const SensorTable& table, float pullUpOhms,
                                                 const ThermistorRanges& ranges);
