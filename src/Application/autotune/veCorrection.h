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

/// Tells a sensor that takes no notice of the fuel. A right one keeps asking for the same VE while the cell
/// comes closer; a dead one asks for more with each correction.
class CorrectionResponse {
public:
    /// What a cell held and what the mixture asked for, before corrections and behind them.
    void add(float veBefore, float wantedBefore, float ve, float wanted);
    /// The corrections were larger than what is noticeable, and lambda has hardly followed them.
    bool isMissing(double noticeable = 0.1) const;

private:
    double m_corrected = 0;
    double m_escaped = 0;
    int m_count = 0;
};

struct WeightedCell {
    TableCell cell;
    float weight = 1; ///< its share of the value that the ECU looks up

    bool operator==(const WeightedCell&) const = default;
};

/// The up to four cells from which the ECU takes its value at a point.
std::vector<WeightedCell> cellsAround(OperatingPoint point);

/// A cell moved towards the value that the mixture asks for: all the way with a `strength` of 1.
float correctedVe(float ve, const Mixture& mixture, float strength);
