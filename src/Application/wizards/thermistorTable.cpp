/*
 * Turns the Steinhart–Hart curve of a thermistor into the voltage and temperature columns of an
 * ECU table, and reads a present table back into such a curve. Three points give the coefficients,
 * and celsiusAt is the one way from a voltage through the divider to a temperature.
 * buildTemperatureTable either samples the converter's steps and thins them out into a new axis,
 * or fills the axis that is there. For the way back, estimatePullUp and pointsOf solve the same
 * divider for the pull-up or for the resistance. Nothing here writes to a table: the columns are
 * returned to the caller.
 */
#include "Application/wizards/thermistorTable.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double freezingPoint = 273.15; ///< in kelvin
constexpr float supplyVolts = 5;
constexpr int inputSteps = 255; ///< of the ECU's converter, over the supply voltage

struct CurvePoint {
    float volts;
    float celsius;
};

// The thermistor is the lower half of the divider, so 2.5 V means that it equals the pull-up. The
// voltage has to stay below the supply, or the divisor becomes zero; both callers see to that. The
// floor of 1 ohm keeps the logarithm finite at 0 V.
float celsiusAt(float volts, float pullUpOhms, const SteinhartHartCoefficients& coefficients) {
    const float ohms = std::max(1.0F, pullUpOhms * volts / (supplyVolts - volts));
    return static_cast<float>(steinhartHartTemperature(ohms, coefficients));
}

/// Takes out the inner point whose neighbours are closest to it, until `count` are left.
void thinOut(std::vector<CurvePoint>& points, std::size_t count) {
    // Needs a neighbour on both sides, so it may be asked only for inner points.
    const auto spread = [&](std::size_t i) {
        return std::abs(points[i].celsius - points[i + 1].celsius) +
               std::abs(points[i].celsius - points[i - 1].celsius);
    };
    // The spreads are worked out anew in each round, because taking out a point widens the gaps of
    // its neighbours. The first and the last point stay, so `count` has to be at least 2.
    while (points.size() > count) {
        std::size_t closest = 1;
        for (std::size_t i = 2; i + 1 < points.size(); ++i)
            if (spread(i) < spread(closest)) closest = i;
        points.erase(points.begin() + static_cast<std::ptrdiff_t>(closest));
    }
}

TemperatureColumns withOwnAxis(const SteinhartHartCoefficients& coefficients, const eMemoryMapTblEntry& table,
                               float pullUpOhms, const ThermistorRanges& ranges) {
    // The stricter of the table's own limits and the wanted range holds at either end.
    const float lowest = std::max(table.getMinValue(), ranges.lowestCelsius);
    const float highest = std::min(table.getMaxValue(), ranges.highestCelsius);
    std::vector<CurvePoint> points;
    // The last step is 254, or about 4.98 V, so the full supply voltage never reaches the divider.
    for (int step = 0; step < inputSteps; ++step) {
        const float volts = static_cast<float>(step) * (supplyVolts / inputSteps);
        if (volts < ranges.lowestVolts || volts > ranges.highestVolts) continue;
        const float celsius = celsiusAt(volts, pullUpOhms, coefficients);
        // Compared with the last point that was kept, not with the last step: where the curve is
        // flat, steps are skipped until they add up to more than half a degree.
        const bool isNew = points.empty() || std::abs(celsius - points.back().celsius) > 0.5F;
        if (celsius >= lowest && celsius <= highest && isNew) points.push_back({volts, celsius});
    }
    // Leaves fewer points than the table has columns if the ranges held fewer; the result is then
    // shorter than the table.
    thinOut(points, table.width);

    TemperatureColumns columns;
    for (const CurvePoint& point : points)
        columns.push_back({point.volts, static_cast<int>(std::lround(point.celsius))});
    return columns;
}

/// Of a breakpoint, where the sensor is neither shorted nor broken.
float voltsOfColumn(int column, const SensorTable& table) {
    return std::clamp(table.voltages.getCellValue(column, 0), 0.01F, 4.99F);
}

/// As far as the table holds it.
float celsiusOfColumn(int column, const SteinhartHartCoefficients& coefficients, const SensorTable& table,
                      float pullUpOhms) {
    const float celsius = celsiusAt(voltsOfColumn(column, table), pullUpOhms, coefficients);
    return std::max(std::min(celsius, table.values.getMaxValue()), table.values.getMinValue());
}

TemperatureColumns overPresentAxis(const SteinhartHartCoefficients& coefficients, const SensorTable& table,
                                   float pullUpOhms) {
    TemperatureColumns columns;
    for (int x = 0; x < table.values.width; ++x)
        columns.push_back({table.voltages.getCellValue(x, 0),
                           static_cast<int>(celsiusOfColumn(x, coefficients, table, pullUpOhms))});
    return columns;
}

// Looks at the axis as it would be after the change: the new columns first, then the cells that
// stay behind them. It compares raw cells, since two different voltages can fall on the same raw
// value and would then no longer rise.
bool axisWouldRise(const TemperatureColumns& columns, const eMemoryMapTblEntry& axis) {
    const auto raw = [&](int x) {
        return x < std::ssize(columns) ? axis.toRaw(columns[x].volts) : axis.getRawCell(x, 0);
    };
    for (int x = 1; x < axis.width; ++x)
        if (raw(x) <= raw(x - 1)) return false;
    return true;
}

} // namespace

bool SteinhartHartCoefficients::describesNtc() const {
    // With no negative term, b + c > 0 rules out a curve that is the same at every resistance. The
    // comparisons turn away NaN, and isfinite turns away infinity.
    return a >= 0 && b >= 0 && c >= 0 && b + c > 0 && std::isfinite(a + b + c);
}

wxString SteinhartHartCoefficients::toText() const {
    return wxString::Format(L"Calculated Steinhart–Hart coefficients:\n\ta=%.2e,\n\tb=%.2e,\n\tc=%.2e", a, b,
                            c);
}

// Subtracting the equations of two points removes a, and `share` then removes b, which leaves c
// alone; b and a follow by putting it back. Two points of equal resistance divide by zero and give
// coefficients that are not finite, which describesNtc() refuses.
SteinhartHartCoefficients steinhartHartCoefficients(const ThermistorPoints& points) {
    const auto y = [&](int i) { return 1 / (points[i].celsius + freezingPoint); };
    const auto l = [&](int i) { return std::log(points[i].ohms); };
    const auto cube = [&](int i) { return l(i) * l(i) * l(i); };
    const double share = (l(0) - l(1)) / (l(0) - l(2));
    const double c =
        ((y(0) - y(1)) - (y(0) - y(2)) * share) / ((cube(0) - cube(1)) - (cube(0) - cube(2)) * share);
    const double b = ((y(0) - y(1)) - c * (cube(0) - cube(1))) / (l(0) - l(1));
    return {y(0) - b * l(0) - c * cube(0), b, c};
}

double steinhartHartTemperature(double ohms, const SteinhartHartCoefficients& coefficients) {
    const double l = static_cast<float>(std::log(ohms));
    // The sum is 1 / T in kelvin. A sum of zero is taken as 0 K, which gives -273.15 instead of a
    // division by zero.
    const double sum = coefficients.a + coefficients.b * l + coefficients.c * l * l * l;
    return (sum == 0 ? 0 : 1 / sum) - freezingPoint;
}

double largestMiss(const SteinhartHartCoefficients& coefficients, const SensorTable& table,
                   float pullUpOhms) {
    double largest = 0;
    for (int x = 0; x < table.values.width; ++x) {
        // Held at the table's limits like the cells themselves, so a column at its limit does not
        // count as a miss merely because the curve goes on beyond it.
        const double celsius = celsiusOfColumn(x, coefficients, table, pullUpOhms);
        largest = std::max(largest, std::abs(celsius - table.values.getCellValue(x, 0)));
    }
    return largest;
}

double estimatePullUp(const SteinhartHartCoefficients& coefficients, const SensorTable& table) {
    const auto ohmsAt = [&](double celsius) {
        double lowest = 1, highest = 1e7;
        // Bisects by the geometric mean, as resistances span seven decades; about 18 rounds bring
        // the bounds within 0.01 %. It relies on the temperature falling as the resistance rises:
        // a middle that is too hot becomes the lower bound.
        while (highest > lowest * 1.0001) {
            const double middle = std::sqrt(lowest * highest);
            (steinhartHartTemperature(middle, coefficients) > celsius ? lowest : highest) = middle;
        }
        return lowest;
    };
    std::vector<double> estimates;
    for (int x = 0; x < table.values.width; ++x) {
        const double volts = voltsOfColumn(x, table);
        // The divider solved for the pull-up: 1000 ohms at 2.5 V give 1000, at 1 V they give 4000.
        estimates.push_back(ohmsAt(table.values.getCellValue(x, 0)) * (supplyVolts - volts) / volts);
    }
    // The median keeps columns that are held at a limit from pulling the estimate away, as they
    // would with a mean.
    const auto median = estimates.begin() + std::ssize(estimates) / 2;
    std::ranges::nth_element(estimates, median);
    return *median;
}

ThermistorPoints pointsOf(const SensorTable& table, int pullUpOhms) {
    const int width = table.values.width;
    // With 14 columns these are 12, 7 and 1.
    const int columns[] = {width - 2, width / 2, 1}; // from cold to hot; the ends may be held at a limit
    ThermistorPoints points{};
    for (int i = 0; i < std::ssize(points); ++i) {
        const double volts = voltsOfColumn(columns[i], table);
        points[i] = {table.values.getCellValue(columns[i], 0), pullUpOhms * volts / (supplyVolts - volts)};
    }
    return points;
}

Result<TemperatureColumns> buildTemperatureTable(const SteinhartHartCoefficients& coefficients,
                                                 const SensorTable& table, float pullUpOhms,
                                                 const ThermistorRanges& ranges) {
    if (table.values.width != 10 && table.values.width != 14)
        return overPresentAxis(coefficients, table, pullUpOhms);
    const TemperatureColumns columns = withOwnAxis(coefficients, table.values, pullUpOhms, ranges);
    if (columns.empty() || !axisWouldRise(columns, table.voltages))
        return Failure{localizedText(Text::sensorRangesTooNarrow)};
    return columns;
}
