#include "Application/wizards/temperatureSensor.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/helpers/littleEndian.h"

namespace {

constexpr int stateSize = 10, celsiusOffset = 1, ohmsOffset = 4;

} // namespace

TemperatureSensor TemperatureSensor::inUse(eMemoryMap& map, const eParamBlock& node,
                                           std::span<const eTemperatureCal> list, int table) {
    const int last = WizardState(map, node, stateSize).bytes[0];
    TemperatureSensor sensor{.table = table};
    if (list.empty()) return sensor;
    const int entry = findEntryInUse(map, last, int(list.size()), [&](eMemoryMap& copy, int tried) {
        const auto target = findSensorTable(copy, node, temperatureTables[table]);
        sensor.choose(tried, list);
        const auto columns = target ? buildTemperatureTable(steinhartHartCoefficients(sensor.points), *target,
                                                            float(sensor.pullUpOhms), {})
                                    : Failure();
        if (columns) (void)applyTemperatureSensor(copy, node, *target, sensor, *columns); // no ECU has it
    });
    sensor.choose(entry != noEntry ? entry : last < std::ssize(list) ? last : 0, list);
    sensor.preset = entry;
    return sensor;
}

void TemperatureSensor::choose(int entry, std::span<const eTemperatureCal> list) {
    const eTemperatureCal& chosen = list[entry];
    preset = entry;
    points = {{{chosen.temp1, chosen.value1}, {chosen.temp2, chosen.value2}, {chosen.temp3, chosen.value3}}};
}

Result<void> applyTemperatureSensor(eMemoryMap& map, const eParamBlock& node, const SensorTable& table,
                                    const TemperatureSensor& sensor, const TemperatureColumns& columns) {
    WizardState state(map, node, stateSize);
    if (sensor.preset != noEntry) state.bytes[0] = static_cast<std::uint8_t>(sensor.preset);
    for (int i = 0; i < std::ssize(sensor.points); ++i) {
        const auto [celsius, ohms] = sensor.points[i];
        writeLittleEndian(state.bytes, celsiusOffset + i, static_cast<std::int8_t>(celsius));
        writeLittleEndian(state.bytes, ohmsOffset + 2 * i, static_cast<std::uint16_t>(ohms / 2));
    }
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
