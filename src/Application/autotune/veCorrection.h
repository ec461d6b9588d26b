#pragma once

#include "Application/tables/tableModel.h"

#include <vector>

/// What the wideband sensor says about the fuel of one moment.
struct Mixture {
    float measured = 1; ///< lambda
    float target = 1;   ///< lambda
    float trim = 0;     ///< percent that the closed loop has added to get there

    /// Numbers that an engine can have.
    bool isPlausible() const;
    /// Within 0.01 of the target, with less than 1 % of help from the closed loop.
    bool isOnTarget() const;
    /// By how much sensor or closed loop are off, whichever is more: 0.05 is 5 %.
    float error() const;
    /// What the VE has to be multiplied with to meet the target without trim.
    float veFactor() const { return measured / target * (trim + 100) / 100; }
};

/// Whether the wideband sensor has its working temperature, by the voltage and resistance of its cell. A
/// resistance of 0 comes from a controller outside the ECU, which tells nothing: its sensor counts as ready.
constexpr bool isSensorReady(float voltage, float resistance) {
    return resistance == 0 ||
           (voltage >= 2.67F && voltage <= 2.87F && resistance >= 0.55F && resistance <= 1);
}

struct WeightedCell {
    TableCell cell;
    float weight = 1; ///< its share of the value that the ECU looks up

    bool operator==(const WeightedCell&) const = default;
};

/// The up to four cells from which the ECU takes its value at a point.
std::vector<WeightedCell> cellsAround(OperatingPoint point);

/// A cell moved towards the value that the mixture asks for: all the way with a `strength` of 1.
float correctedVe(float ve, const Mixture& mixture, float strength);
