/*
 * Finds out which thermistor and pull-up a temperature table was made for, and writes a table with
 * the state that lets the wizard recognise it. A sensor is judged by turning its three points into
 * Steinhart-Hart coefficients and measuring how far the table departs from them with the given
 * pull-up. The points and the pull-up therefore belong together, and changing one alone changes
 * the verdict. The state has room for either the points or the pull-up, so a pull-up missing there
 * is estimated from the table.
 */
#include "Application/wizards/temperatureSensor.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/helpers/littleEndian.h"

#include <algorithm>
#include <cmath>

namespace {

// Byte 0 is the preset, bytes 1 to 3 are the temperatures, and bytes 4 to 9 the resistances.
constexpr int stateSize = 10, celsiusOffset = 1, ohmsOffset = 4;

std::int8_t celsiusIn(std::span<const std::uint8_t> state, int point) {
    return static_cast<std::int8_t>(state[celsiusOffset + point]);
}

int ohmsIn(std::span<const std::uint8_t> state, int point) {
    return readLittleEndian<std::uint16_t>(state, ohmsOffset + 2 * point);
}

bool fitsState(const ThermistorPoint& point) {
    // 127.5 would round to 128, beyond a signed byte. Below 0x20000 ohms, half the resistance
    // still fits 16 bits.
    return point.celsius < 127.5 && point.ohms < 0x20000;
}

/// In °C. Cells are whole degrees, and an estimated pull-up is not quite the right one.
constexpr double missOfRounding = 0.6, missOfEstimate = 2;
/// How far the heat of two tables may differ for one sensor: in °C, or one step of the ECU's converter, which
/// is more than that close to ground.
constexpr float hotMiss = 15, converterStep = 0.02F;

double missOf(const TemperatureSensor& sensor, const SensorTable& table) {
    return largestMiss(steinhartHartCoefficients(sensor.points), table, float(sensor.pullUpOhms));
}

} // namespace

TemperatureSensor TemperatureSensor::inUse(eMemoryMap& map, const eParamBlock& node,
                                           std::span<const eTemperatureCal> list, int table) {
    TemperatureSensor sensor{.table = table};
    const auto target = findSensorTable(map, node, temperatureTables[table]);
    if (!target || list.empty()) return sensor;
    const std::vector<std::uint8_t> state = WizardState(map, node, stateSize).bytes;
    const int last = state[0];
    // Strictly rising temperatures mark stored points; the zeros written in their absence fail
    // this test.
    const bool hasPoints =
        celsiusIn(state, 0) < celsiusIn(state, 1) && celsiusIn(state, 1) < celsiusIn(state, 2);
    // Without points the first resistance is the pull-up itself. A value below 100 ohms, such as
    // 0, cannot be one and gives way to 2200.
    const int lastPullUp = !hasPoints && ohmsIn(state, 0) >= lowestPullUp ? ohmsIn(state, 0) : usualPullUp;

    for (const int pullUp : {lastPullUp, usualPullUp}) {
        sensor.pullUpOhms = pullUp;
        const auto isInUse = [&](int entry) {
            // Changes the sensor that is returned below, so the search has to end with the entry
            // that fits.
            sensor.choose(entry, list);
            return missOf(sensor, *target) < missOfRounding;
        };
        if (findEntryInUse(last, int(list.size()), isInUse) != noEntry) return sensor;
    }

    // Only lends its points as a starting proposal. The preset is cleared afterwards because
    // choose() sets it.
    sensor.choose(last < std::ssize(list) ? last : 0, list);
    sensor.preset = noEntry;
    sensor.pullUpOhms = lastPullUp;
    if (hasPoints) {
        for (int i = 0; i < std::ssize(sensor.points); ++i)
            sensor.points[i] = {double(celsiusIn(state, i)), 2.0 * ohmsIn(state, i)};
        const double pullUp = estimatePullUp(steinhartHartCoefficients(sensor.points), *target);
        // Rounded to tens of ohms: 2187 becomes 2190.
        sensor.pullUpOhms = std::clamp(10 * int(std::lround(pullUp / 10)), lowestPullUp, highestPullUp);
        if (missOf(sensor, *target) < missOfEstimate) {
            sensor.estimatedPullUp = sensor.pullUpOhms;
            return sensor;
        }
        sensor.pullUpOhms = usualPullUp;
    }

    TemperatureSensor own = sensor;
    own.points = pointsOf(*target, own.pullUpOhms);
    // The table's own points replace the others only if they miss by less than 2 °C or by less
    // than half as much. Against a miss of 10 °C they need less than 5, against one of 3 °C less
    // than 2.
    const bool isNearer = missOf(own, *target) < std::max(missOfEstimate, missOf(sensor, *target) / 2);
    return isNearer && steinhartHartCoefficients(own.points).describesNtc() ? own : sensor;
}

bool TemperatureSensor::isIn(const SensorTable& table) const {
    const auto wanted = buildTemperatureTable(steinhartHartCoefficients(points), table, float(pullUpOhms),
                                              usualRanges(table));
    if (!wanted || missOf(*this, table) >= missOfEstimate) return false;
    const auto& [volts, celsius] = wanted->front();
    // The first column is the hot end. If 120 °C is wanted there, a table beginning at 106 °C
    // passes and one at 105 °C does not, unless its voltage is less than 0.03 V above the wanted
    // one.
    return table.values.getCellValue(0, 0) + hotMiss > float(celsius) ||
           table.voltages.getCellValue(0, 0) < volts + 1.5F * converterStep;
}

void TemperatureSensor::takePullUp(int ohms, const SensorTable& table) {
    // Has to compare with the old pull-up, so it comes before the assignment. Points that were not
    // read from the table stay as they are.
    if (points == pointsOf(table, pullUpOhms)) points = pointsOf(table, ohms);
    pullUpOhms = ohms;
}

void TemperatureSensor::choose(int entry, std::span<const eTemperatureCal> list) {
    const eTemperatureCal& chosen = list[entry];
    preset = entry;
    // Without an estimate the field is 0, which no pull-up within the limits equals.
    if (pullUpOhms == estimatedPullUp) pullUpOhms = usualPullUp;
    points = {{{double(chosen.temp1), double(chosen.value1)},
               {double(chosen.temp2), double(chosen.value2)},
               {double(chosen.temp3), double(chosen.value3)}}};
}

ThermistorRanges usualRanges(const SensorTable& table) {
    const wxString& name = table.values.name;
    // These two tables get a range up to 160 °C; the others keep the defaults of ThermistorRanges.
    const bool isVeryHot = name == "oilTempCal" || name == "cylinderHeadTempCal";
    return isVeryHot ? ThermistorRanges{.highestCelsius = 160} : ThermistorRanges();
}

Result<void> applyTemperatureSensor(eMemoryMap& map, const eParamBlock& node, const SensorTable& table,
                                    const TemperatureSensor& sensor, const TemperatureColumns& columns) {
    WizardState state(map, node, stateSize);
    // Without an entry the former position stays, and inUse() starts from it next time.
    if (sensor.preset != noEntry) state.bytes[0] = static_cast<std::uint8_t>(sensor.preset);
    const bool hasPoints = sensor.preset == noEntry && std::ranges::all_of(sensor.points, fitsState);
    for (int i = 0; i < std::ssize(sensor.points); ++i) {
        const auto [celsius, ohms] = hasPoints ? sensor.points[i] : ThermistorPoint{};
        writeLittleEndian(state.bytes, celsiusOffset + i, static_cast<std::int8_t>(std::lround(celsius)));
        // Halving costs the odd ohm: 5001 is stored as 2500 and read back as 5000.
        writeLittleEndian(state.bytes, ohmsOffset + 2 * i, static_cast<std::uint16_t>(ohms / 2));
    }
    // Must follow the loop, which has just put a 0 into these two bytes.
    if (!hasPoints) writeLittleEndian(state.bytes, ohmsOffset, static_cast<std::uint16_t>(sensor.pullUpOhms));
    return editMap(map, node.name, [&](EcuSender& ecu) {
        for (int x = 0; x < std::ssize(columns); ++x) {
            table.voltages.setCellValue(x, 0, columns[x].volts);
            table.values.setRawCell(x, 0, columns[x].celsius);
        }
        ecu.sendTable(table.values);
        ecu.sendTable(table.voltages);
        state.store(ecu);
    });
}
