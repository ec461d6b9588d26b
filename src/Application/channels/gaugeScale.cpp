#include "Application/channels/gaugeScale.h"

#include "Application/channels/channelFormats.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int minorIntervals = 4;
constexpr double labelDistance = 0.09; ///< that two labels need between them

double tickDistance(const GaugeScale& scale, int most) {
    const double range = double{scale.maximum} - scale.minimum;
    const double smallest = range / most;
    if (!(scale.tick > 0) || !std::isfinite(scale.tick)) return smallest;
    return std::max(std::ceil(smallest / scale.tick), 1.0) * scale.tick;
}

bool isWhole(double value) {
    return std::abs(value - std::round(value)) < 1e-4;
}

} // namespace

bool GaugeScale::isRange() const {
    return maximum > minimum && std::isfinite(maximum - minimum);
}

double GaugeScale::positionOf(double value) const {
    if (!isRange() || !std::isfinite(value)) return 0;
    return std::clamp((value - minimum) / (double{maximum} - minimum), 0.0, 1.0);
}

bool GaugeScale::isRed(double value) const {
    const double rounding = (double{maximum} - minimum) * 1e-6;
    if (redSide == AlarmCondition::greater) return value >= redline - rounding;
    return redSide == AlarmCondition::lower && value <= redline + rounding;
}

GaugeScale gaugeScaleOf(const eLogMapEntry& channel) {
    const auto [minimum, maximum] = std::minmax({channel.getMinValue(true), channel.getMaxValue(true)});
    const bool imperial = channel.usesImperialUnits();
    const bool hasDecimals = channel.divider > 1 || imperial;
    return {.minimum = minimum,
            .maximum = maximum,
            .tick = imperial ? 5 : channel.getGaugeTick(),
            .labelDivisor = std::max(channel.gaugeDiv, 1),
            .precision = channel.precision > 0 ? channel.precision : hasDecimals,
            .redline = channel.toDisplayUnits(channel.redStart),
            .redSide = channel.alarmCondition};
}

std::vector<DialTick> dialTicks(const GaugeScale& scale, int most) {
    const double step = tickDistance(scale, most), divisor = scale.labelDivisor;
    const bool areWhole =
        isWhole(scale.minimum / divisor) && isWhole(step / divisor) && isWhole(scale.maximum / divisor);
    const int precision = areWhole ? 0 : scale.precision;

    std::vector<DialTick> ticks;
    double lastLabel = -1;
    const auto add = [&](double value, bool isMajor, bool isEnd) {
        const double position = scale.positionOf(value);
        const bool hasRoom =
            position - lastLabel >= labelDistance && (isEnd || position <= 1 - labelDistance);
        DialTick tick{position, isMajor, scale.isRed(value)};
        if (isMajor && hasRoom) {
            tick.label = formatDialValue(value / divisor, precision);
            lastLabel = position;
        }
        ticks.push_back(tick);
    };

    add(scale.minimum, true, false);
    if (!scale.isRange()) return ticks;
    const double minor = step / minorIntervals, rounding = 1e-6;
    for (double i = std::floor(scale.minimum / minor + rounding) + 1;
         i * minor < scale.maximum - minor * rounding; ++i)
        add(i * minor, std::fmod(i, minorIntervals) == 0, false);
    add(scale.maximum, true, true);
    return ticks;
}
