#pragma once

#include "Application/liveData/logMapEntry.h"

#include <array>

/// The range on which a gauge shows a channel, in the user's units, and how it is marked.
struct GaugeScale {
    float minimum = 0;
    float maximum = 1;
    float tick = 0;       ///< wanted distance of the labels; 0: as many as there is room for
    int labelDivisor = 1; ///< labels show the values divided by this
    int precision = 0;    ///< code of `formatDialValue`
    float redline = 1;
    AlarmCondition redSide = AlarmCondition::none; ///< of the red line

    bool operator==(const GaugeScale&) const = default;

    /// Whether there is a range at all; without one every value stands at its start.
    bool isRange() const;
    /// 0 … 1, for values outside the range as well.
    double positionOf(double value) const;
    /// The part of the scale that is marked red, as positions; empty (0, 0) without one.
    std::pair<double, double> redZone() const;
    /// Whether a mark at this value lies in the red zone, its end included.
    bool isRed(double value) const;
};

GaugeScale gaugeScaleOf(const eLogMapEntry& channel);

/// What stands below a bar at its start, middle and end. Decimals only where one of them needs any.
std::array<wxString, 3> barLabels(const GaugeScale& scale);

struct DialTick {
    double position = 0; ///< 0 … 1 along the scale
    bool isMajor = false;
    bool isRed = false;
    wxString label = {};
};

/// The ticks of a dial that has room for `most` labelled intervals, from the start to the end of the scale.
///
/// They stand at multiples of the channel's own tick distance, or of a wider one when that would be too many,
/// and at both ends. Labels that would run into each other are left out. They have decimals only
/// where one of them needs any.
std::vector<DialTick> dialTicks(const GaugeScale& scale, int most);
