/*
 * Turns a two-point pressure sensor into a table of voltages and pressures, and works out from a
 * table which sensor it was made for. TableLine does the arithmetic for both directions: it gives
 * the pressure at a column's voltage, the ends of the axis, and whether a table agrees with the
 * line. The wizard's state bytes hold the last choice, but they count only if the table still
 * matches them. User-defined points are rounded to the resolution of those bytes before the table
 * is filled, so that reading them back gives the same line.
 */
#include "Application/wizards/pressureTable.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/helpers/littleEndian.h"

#include <algorithm>
#include <cmath>

namespace {

// Byte 0 is the preset and byte 1 the table; the voltages take bytes 2 to 5, the pressures 6 to 9.
constexpr int stateSize = 10, voltsOffset = 2, barOffset = 6;
constexpr float steps = 256; ///< in a volt and in a bar

constexpr std::string_view tablesInKilopascal[] = {"acPressureCal", "crankCasePressureCal",
                                                   "coolantPressureCal", "preThrottleBoostCal"};

/// A volt or bar of the user's own, as the ECU can remember it.
float asRemembered(float number) {
    // 0.3 V is 76.8 steps, is kept as 77, and comes back as 0.3008 V.
    return std::round(number * steps) / steps;
}

float unitsPerBar(const eMemoryMapTblEntry& table) {
    return std::ranges::count(tablesInKilopascal, table.name.ToStdString()) ? 100 : 1;
}

/// A sensor's line in the unit of a table.
class TableLine {
public:
    // Keeps references only, so both arguments must outlive the line, and a voltage that is
    // written to the axis later is seen by cellAt().
    TableLine(const SensorTable& table, const PressureSensor& sensor) : m_table(table), m_sensor(sensor) {}

    double cellAt(int column) const { return cellOf(pressureOf(m_table.voltages.getCellValue(column, 0))); }
    bool isInTable() const {
        // Half a percent of the sensor's span, for rounding along the way, plus what one raw step
        // stands for. For 10 bar in a table in kPa the first part is 5 kPa.
        const double tolerance = std::abs(span()) / 200 + m_table.values.fromRaw(1);
        for (int x = 0; x < m_table.values.width; ++x)
            if (std::abs(m_table.values.getCellValue(x, 0) - cellAt(x)) > tolerance) return false;
        return true;
    }
    /// Where the table's axis begins and ends.
    std::array<float, 2> ends() const {
        const eMemoryMapTblEntry& axis = m_table.voltages;
        std::array<float, 2> all = m_sensor.volts;
        if (m_sensor.preset == PressureSensor::userDefined)
            all = {std::min(all[0], axis.getCellValue(0, 0)),
                   std::max(all[1], axis.getCellValue(m_table.values.width - 1, 0))};
        // If the whole line lies beyond a limit, both ends meet at the same voltage. An axis needs
        // rising cells, so the unlimited ends are taken then.
        const std::array inRange{nearestInRange(all[0]), nearestInRange(all[1])};
        return axis.toRaw(inRange[0]) < axis.toRaw(inRange[1]) ? inRange : all;
    }

private:
    double cellOf(double pressure) const {
        return std::max<double>(std::min<double>(pressure, m_table.values.getMaxValue()),
                                m_table.values.getMinValue());
    }
    double pressureOf(double volts) const {
        // From 0.5 V at 0 bar to 4.5 V at 10 bar the slope is 2.5 bar per volt, so 2.5 V gives 5
        // bar, or 500 in a table in kPa.
        return m_unit * m_sensor.bar[0] + (volts - m_sensor.volts[0]) * slope();
    }
    /// On the line, as far as the table holds its pressures.
    float nearestInRange(float volts) const {
        // On that line, a table that ends at 7 bar is exceeded by 3 bar at 4.5 V. 3 / 2.5 = 1.2 V
        // is taken off, which leaves 3.3 V. Signs work out for falling lines too.
        const double beyond = pressureOf(volts) - cellOf(pressureOf(volts));
        return static_cast<float>(volts - beyond / slope());
    }
    double span() const { return m_unit * (double{m_sensor.bar[1]} - m_sensor.bar[0]); }
    // The voltages must differ, and for nearestInRange() the pressures as well, since it divides
    // by the slope. isLine() tests both.
    double slope() const { return span() / (double{m_sensor.volts[1]} - m_sensor.volts[0]); }

    const SensorTable& m_table;
    const PressureSensor& m_sensor;
    // Declared after m_table because its initializer reads that member.
    const double m_unit = unitsPerBar(m_table.values);
};

void fillTwoPointTable(const SensorTable& table, const PressureSensor& sensor) {
    // Must happen before ends() reads the axis. Otherwise an axis widened by an earlier entry
    // would never become narrower again.
    if (sensor.preset == PressureSensor::userDefined) table.voltages.restoreDefaults(); // to be widened
    const TableLine line(table, sensor);
    const auto [first, last] = line.ends();
    const int lastColumn = table.values.width - 1;
    for (int x = 0; x <= lastColumn; ++x) {
        table.voltages.setCellValue(x, 0, std::lerp(first, last, float(x) / float(lastColumn)));
        // Reads the voltage back from the cell just written, so the pressure belongs to the
        // voltage as the axis holds it.
        table.values.setCellValue(x, 0, static_cast<float>(line.cellAt(x)));
    }
}

} // namespace

bool mayMeasure(const ePressureCal& sensor, const SensorTableChoice& table) {
    return table.takesAbsolute || !sensor.name.Contains("absolute");
}

// Tries the last choice, then the list, then the user's remembered points, and at last draws a
// line through the first and last column.
PressureSensor PressureSensor::inUse(eMemoryMap& map, const eParamBlock& node,
                                     std::span<const ePressureCal> list, std::optional<int> table) {
    const std::vector<std::uint8_t> state = WizardState(map, node, stateSize).bytes;
    PressureSensor last{.preset = userDefined, .table = table.value_or(state[1])};
    if (last.table >= std::ssize(pressureTables)) last.table = 0;
    const auto target = findSensorTable(map, node, pressureTables[last.table]);
    if (!target) return last;
    for (int i = 0; i < 2; ++i) {
        last.volts[i] = readLittleEndian<std::uint16_t>(state, voltsOffset + 2 * i) / steps;
        last.bar[i] = readLittleEndian<std::uint16_t>(state, barOffset + 2 * i) / steps;
    }
    // Kept aside because choose() overwrites the points.
    const PressureSensor own = last;
    if (state[0] < list.size() && mayMeasure(list[state[0]], pressureTables[last.table]))
        last.choose(state[0], list);
    if (last.isLine() && TableLine(*target, last).isInTable()) return last;

    PressureSensor sensor = last;
    for (int entry = 0; entry < std::ssize(list); ++entry) {
        sensor.choose(entry, list);
        if (mayMeasure(list[entry], pressureTables[sensor.table]) && TableLine(*target, sensor).isInTable())
            return sensor;
    }
    // The remembered points outlive the choice of a list sensor, which does not write them, so
    // they may still describe this table.
    if (own.isLine() && TableLine(*target, own).isInTable()) return own;
    sensor.preset = userDefined;
    for (int i = 0; i < 2; ++i) {
        const int end = i * (target->values.width - 1);
        sensor.volts[i] = target->voltages.getCellValue(end, 0);
        sensor.bar[i] = target->values.getCellValue(end, 0) / unitsPerBar(target->values);
    }
    return sensor;
}

bool PressureSensor::isLine() const {
    // Compares after rounding: 1.000 V and 1.001 V both become 256 steps and make no line.
    return asRemembered(volts[0]) < asRemembered(volts[1]) && asRemembered(bar[0]) != asRemembered(bar[1]);
}

void PressureSensor::choose(int entry, std::span<const ePressureCal> list) {
    preset = entry;
    // Must return before the list is indexed, as 255 is a mark and not a position.
    if (entry == userDefined) return;
    volts = {list[entry].temp1 / steps, list[entry].temp2 / steps};
    bar = {list[entry].value1 / steps, list[entry].value2 / steps};
}

Result<void> applyPressureSensor(eMemoryMap& map, const eParamBlock& node, const SensorTable& table,
                                 const PressureSensor& sensor) {
    WizardState state(map, node, stateSize);
    state.bytes[0] = static_cast<std::uint8_t>(sensor.preset);
    if (isGenericWizard(node)) state.bytes[1] = static_cast<std::uint8_t>(sensor.table);
    PressureSensor remembered = sensor;
    // Runs only for user-defined points, which must lie from 0 to just below 256 to fit 16 bits.
    // For a list sensor the bytes keep the former points.
    for (int i = 0; i < 2 && sensor.preset == PressureSensor::userDefined; ++i) {
        const float volts = remembered.volts[i] = asRemembered(sensor.volts[i]);
        const float bar = remembered.bar[i] = asRemembered(sensor.bar[i]);
        writeLittleEndian(state.bytes, voltsOffset + 2 * i, static_cast<std::uint16_t>(volts * steps));
        writeLittleEndian(state.bytes, barOffset + 2 * i, static_cast<std::uint16_t>(bar * steps));
    }
    return editMap(map, node.name, [&](EcuSender& ecu) {
        fillTwoPointTable(table, remembered);
        ecu.sendTable(table.values);
        ecu.sendTable(table.voltages);
        state.store(ecu);
    });
}
