/*
 * Derives the range of a gauge from a channel's record and works out its labels, ticks and red
 * zone. Converted ranges are first widened to round ends. Ticks are then placed by value and
 * turned into positions from 0 to 1, the common measure for drawing and for the room between
 * labels. Bars get three labels, dials a full row of ticks.
 */
#include "Application/channels/gaugeScale.h"

#include "Application/channels/channelFormats.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int minorIntervals = 4;
constexpr double rounding = 1e-6;
constexpr double labelDistance = 0.09; ///< that two labels need between them

bool isWhole(double value) {
    return std::abs(value - std::round(value)) < 1e-4;
}

/// The channel's own distance or a multiple of it: if there is one that meets the end of the scale and is not
/// much wider than it must be, that one, else 2, 5, 10, 20 … times as much.
double tickDistance(const GaugeScale& scale, int most) {
    // The subtraction is done in double, so two large floats of opposite sign do not overflow.
    // Without a tick of the channel's own, the range is simply split into `most` parts.
    const double smallest = (double{scale.maximum} - scale.minimum) / most;
    if (!(scale.tick > 0) || !std::isfinite(smallest)) return smallest;

    // Taking off `rounding` keeps a quotient such as 3.0000000001 from being raised to 4.
    const double fewest = std::max(std::ceil(smallest / scale.tick - rounding), 1.0);
    // For 0 to 7000 with a tick of 500 and room for 8, the smallest distance is 875 and `fewest`
    // is 2; 7000 / 1000 is whole, so 1000 is taken.
    for (double times = fewest; times <= 2 * fewest && times <= 10; ++times)
        if (isWhole(scale.maximum / (times * scale.tick))) return times * scale.tick;
    // For 0 to 130 with a tick of 10 and room for 5, `fewest` is 3 and none of 3 to 6 ticks
    // divides 130, so this picks 5 ticks, a distance of 50.
    for (double decade = 1;; decade *= 10)
        for (const int times : {1, 2, 5})
            if (decade * times >= fewest) return decade * times * scale.tick;
}

/// The smallest of 1, 2, 5, 10, 20 … and their tenths that is not less.
double roundDistance(double least) {
    // `least` must be above zero for the logarithm. For 0.36 the decade is 0.1 and the result 0.5;
    // for 7 nothing up to 5 suffices, and the result is 10.
    const double decade = std::pow(10, std::floor(std::log10(least)));
    for (const int times : {1, 2, 5})
        if (decade * times >= least) return decade * times;
    return decade * 10;
}

/// Ends that are round in metric units are not in others: the scale reaches out to the next that are.
void roundOff(GaugeScale& scale) {
    if (!scale.isRange()) return;
    constexpr double slack = 0.01;
    // A range of 0 to 43.5 gives a unit of 5 and so a maximum of 45; its eighth, 5.44, gives a
    // tick of 10. The slack stops an end that is a hair past a multiple from gaining a whole
    // further unit.
    const double range = double{scale.maximum} - scale.minimum, unit = roundDistance(range / 20);
    scale.minimum = static_cast<float>(std::floor(scale.minimum / unit + slack) * unit);
    scale.maximum = static_cast<float>(std::ceil(scale.maximum / unit - slack) * unit);
    scale.tick = static_cast<float>(roundDistance(range / 8));
}

} // namespace

bool GaugeScale::isRange() const {
    return maximum > minimum && std::isfinite(maximum - minimum);
}

double GaugeScale::positionOf(double value) const {
    if (!isRange() || !std::isfinite(value)) return 0;
    return std::clamp((value - minimum) / (double{maximum} - minimum), 0.0, 1.0);
}

std::pair<double, double> GaugeScale::redZone() const {
    if (!isRange() || redSide == AlarmCondition::none) return {0, 0};
    // A redline outside the range is clamped to the nearer end, so the zone is then either empty
    // or the whole scale.
    const double start = positionOf(redline);
    return redSide == AlarmCondition::greater ? std::pair(start, 1.0) : std::pair(0.0, start);
}

bool GaugeScale::isRed(double value) const {
    // A tick computed as a multiple can land a hair short of the redline; a millionth of the range
    // is allowed for that.
    const double slack = (double{maximum} - minimum) * rounding;
    if (redSide == AlarmCondition::greater) return value >= redline - slack;
    return redSide == AlarmCondition::lower && value <= redline + slack;
}

GaugeScale gaugeScaleOf(const eLogMapEntry& channel) {
    // The ends may run downwards, so they are put in order. The braces choose the std::minmax that
    // returns copies; the form with two arguments would return references to temporaries.
    const auto [minimum, maximum] = std::minmax({channel.getMinValue(true), channel.getMaxValue(true)});
    const bool isConverted = channel.toDisplayUnits(1) != 1;
    // Converted to int this is code 1, one decimal, and it counts only if the channel sets no
    // precision itself.
    const bool hasDecimals = channel.divider > 1 || channel.usesImperialUnits();
    GaugeScale scale{.minimum = minimum,
                     .maximum = maximum,
                     .tick = channel.getGaugeTick(),
                     .labelDivisor = std::max(channel.gaugeDiv, 1),
                     .precision = channel.precision > 0 ? channel.precision : hasDecimals,
                     .redline = channel.toDisplayUnits(channel.display.redline),
                     .redSide = channel.display.alarmCondition};
    if (isConverted) roundOff(scale);
    return scale;
}

std::array<wxString, 3> barLabels(const GaugeScale& scale) {
    const double middle = (double{scale.minimum} + scale.maximum) / 2;
    const std::array<double, 3> values{scale.minimum, middle, scale.maximum};
    // All three labels share one precision: 0 to 100 is written without decimals, but 0 to 5 has
    // 2.5 in the middle and so uses the scale's own code.
    const int precision = std::ranges::all_of(values, isWhole) ? 0 : scale.precision;
    std::array<wxString, 3> labels;
    std::ranges::transform(values, labels.begin(),
                           [&](double value) { return formatScaleLabel(value, precision); });
    return labels;
}

std::vector<DialTick> dialTicks(const GaugeScale& scale, int most) {
    const double step = tickDistance(scale, most), divisor = scale.labelDivisor;
    std::vector<DialTick> ticks;
    // Lies far enough before the scale for the label at position 0 to have room.
    double lastLabel = -1;
    const auto add = [&](double value, bool isMajor, bool isEnd) {
        const double position = scale.positionOf(value);
        // Labels in the last 0.09 of the scale give way to the one at its end.
        const bool hasRoom =
            position - lastLabel >= labelDistance && (isEnd || position <= 1 - labelDistance);
        DialTick tick{position, isMajor, scale.isRed(value)};
        if (isMajor && hasRoom) {
            // The step is tested too, so that neighbours match: with a step of 500 and a divisor
            // of 1000, the value 1000 gets a decimal like 500 does, although 1 is whole.
            const bool isShort = isWhole(step / divisor) && isWhole(value / divisor);
            tick.label = formatDialValue(value / divisor, isShort ? 0 : std::max(scale.precision, 1));
            lastLabel = position;
        }
        ticks.push_back(tick);
    };

    add(scale.minimum, true, false);
    if (!scale.isRange()) return ticks;
    const double minor = step / minorIntervals;
    // Counting whole minor steps avoids a growing rounding error and makes each fourth one major.
    // Both ends are left to the calls around the loop: for 0 to 7000 with a step of 1000, `i` runs
    // from 1 to 27 at a distance of 250.
    for (double i = std::floor(scale.minimum / minor + rounding) + 1;
         i * minor < scale.maximum - minor * rounding; ++i)
        add(i * minor, std::fmod(i, minorIntervals) == 0, false);
    add(scale.maximum, true, true);
    return ticks;
}
