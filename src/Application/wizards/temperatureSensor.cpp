#include "Application/wizards/temperatureSensor.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/helpers/littleEndian.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int stateSize = 10, celsiusOffset = 1, ohmsOffset = 4;

std::int8_t celsiusIn(std::span<const std::uint8_t> state, int point) {
    return static_cast<std::int8_t>(state[celsiusOffset + point]);
}

int ohmsIn(std::span<const std::uint8_t> state, int point) {
    return readLittleEndian<std::uint16_t>(state, ohmsOffset + 2 * point);
}

bool isMadeBy(const TemperatureSensor& sensor, const SensorTable& table) {
    const auto columns =
        buildTemperatureTable(steinhartHartCoefficients(sensor.points), table, float(sensor.pullUpOhms), {});
    if (!columns) return false;
    for (int x = 0; x < std::ssize(*columns); ++x)
        if (table.voltages.toRaw((*columns)[x].volts) != table.voltages.getRawCell(x, 0) ||
            (*columns)[x].celsius != table.values.getRawCell(x, 0))
            return false;
    return true;
}

} // namespace

TemperatureSensor TemperatureSensor::inUse(eMemoryMap& map, const eParamBlock& node,
                                           std::span<const eTemperatureCal> list) {
    TemperatureSensor sensor;
    const auto table = findSensorTable(map, node, temperatureTables[sensor.table]);
    if (!table || list.empty()) return sensor;
    const std::vector<std::uint8_t> state = WizardState(map, node, stateSize).bytes;
    const int last = state[0];
    const bool hasPoints =
        celsiusIn(state, 0) < celsiusIn(state, 1) && celsiusIn(state, 1) < celsiusIn(state, 2);
    if (!hasPoints && ohmsIn(state, 0) >= lowestPullUp) sensor.pullUpOhms = ohmsIn(state, 0);

    const auto isInUse = [&](int entry) {
        sensor.choose(entry, list);
        return isMadeBy(sensor, *table);
    };
    if (findEntryInUse(last, int(list.size()), isInUse) != noEntry) return sensor;

    sensor.choose(last < std::ssize(list) ? last : 0, list);
    sensor.preset = noEntry;
    if (!hasPoints) return sensor;
    for (int i = 0; i < std::ssize(sensor.points); ++i)
        sensor.points[i] = {double(celsiusIn(state, i)), 2 * ohmsIn(state, i)};
    const double pullUp = estimatePullUp(steinhartHartCoefficients(sensor.points), *table);
    sensor.pullUpOhms = sensor.estimatedPullUp =
        std::clamp(10 * int(std::lround(pullUp / 10)), lowestPullUp, highestPullUp);
    return sensor;
}

void TemperatureSensor::choose(int entry, std::span<const eTemperatureCal> list) {
    const eTemperatureCal& chosen = list[entry];
    preset = entry;
    if (pullUpOhms == estimatedPullUp) pullUpOhms = usualPullUp;
    points = {{{double(chosen.temp1), chosen.value1},
               {double(chosen.temp2), chosen.value2},
               {double(chosen.temp3), chosen.value3}}};
}

Result<void> applyTemperatureSensor(eMemoryMap& map, const eParamBlock& node, const SensorTable& table,
                                    const TemperatureSensor& sensor, const TemperatureColumns& columns) {
    WizardState state(map, node, stateSize);
    const bool isOfList = sensor.preset != noEntry;
    if (isOfList) state.bytes[0] = static_cast<std::uint8_t>(sensor.preset);
    for (int i = 0; i < std::ssize(sensor.points); ++i) {
        const auto [celsius, ohms] = isOfList ? ThermistorPoint{} : sensor.points[i];
        writeLittleEndian(state.bytes, celsiusOffset + i, static_cast<std::int8_t>(std::lround(celsius)));
        writeLittleEndian(state.bytes, ohmsOffset + 2 * i, static_cast<std::uint16_t>(ohms / 2));
    }
    if (isOfList) writeLittleEndian(state.bytes, ohmsOffset, static_cast<std::uint16_t>(sensor.pullUpOhms));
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
