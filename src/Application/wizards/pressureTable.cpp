#include "Application/wizards/pressureTable.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/helpers/littleEndian.h"

#include <algorithm>

namespace {

constexpr int stateSize = 10, voltsOffset = 2, barOffset = 6;
constexpr float steps = 256; ///< in a volt and in a bar

constexpr std::string_view tablesInKilopascal[] = {"acPressureCal", "crankCasePressureCal",
                                                   "coolantPressureCal", "preThrottleBoostCal"};

void fillTwoPointTable(const SensorTable& table, const PressureSensor& sensor) {
    const double slope =
        (double{sensor.bar[1]} - sensor.bar[0]) / (double{sensor.volts[1]} - sensor.volts[0]);
    const float unit = std::ranges::count(tablesInKilopascal, table.values.name.ToStdString()) ? 100 : 1;
    for (int x = 0; x < table.values.width; ++x) {
        const double volts = table.voltages.getCellValue(x, 0);
        const float pressure = unit * static_cast<float>((volts - sensor.volts[0]) * slope + sensor.bar[0]);
        table.values.setCellValue(
            x, 0, std::max(std::min(pressure, table.values.getMaxValue()), table.values.getMinValue()));
    }
}

} // namespace

PressureSensor PressureSensor::remembered(eMemoryMap& map, const eParamBlock& node,
                                          std::span<const ePressureCal> list) {
    const std::vector<std::uint8_t> state = WizardState(map, node, stateSize).bytes;
    PressureSensor sensor{.table = state[1] < std::size(pressureTables) ? state[1] : 0};
    if (list.empty()) return sensor;
    for (int i = 0; i < 2; ++i) {
        sensor.volts[i] = readLittleEndian<std::uint16_t>(state, voltsOffset + 2 * i) / steps;
        sensor.bar[i] = readLittleEndian<std::uint16_t>(state, barOffset + 2 * i) / steps;
    }
    sensor.choose(state[0] == userDefined || state[0] < list.size() ? state[0] : 0, list);
    return sensor;
}

void PressureSensor::choose(int entry, std::span<const ePressureCal> list) {
    preset = entry;
    if (entry == userDefined) return;
    volts = {list[entry].temp1 / steps, list[entry].temp2 / steps};
    bar = {list[entry].value1 / steps, list[entry].value2 / steps};
}

Result<void> applyPressureSensor(eMemoryMap& map, const eParamBlock& node, const SensorTable& table,
                                 const PressureSensor& sensor) {
    WizardState state(map, node, stateSize);
    state.bytes[0] = static_cast<std::uint8_t>(sensor.preset);
    if (isGenericWizard(node)) state.bytes[1] = static_cast<std::uint8_t>(sensor.table);
    for (int i = 0; i < 2 && sensor.preset == PressureSensor::userDefined; ++i) {
        writeLittleEndian(state.bytes, voltsOffset + 2 * i,
                          static_cast<std::uint16_t>(sensor.volts[i] * steps));
        writeLittleEndian(state.bytes, barOffset + 2 * i, static_cast<std::uint16_t>(sensor.bar[i] * steps));
    }
    return editMap(map, node.name, [&](EcuSender& ecu) {
        fillTwoPointTable(table, sensor);
        ecu.sendTable(table.values);
        state.store(ecu);
    });
}
