/*
 * Keeps settings in step that follow from others. After an edit, follow compares the map with its
 * images from before, and where the sources of a group differ it works out the new values, writes
 * them to the map and sends them through the EcuSender. Several steps leave alone what the sender
 * has already sent, so that such values are not overwritten. Prime pulses, former breakpoints and
 * fitted surfaces are remembered between edits until the map's home calls the listener.
 */
#include "Application/parameters/dependentSettings.h"

#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/nitrousFuel.h"
#include "Application/tables/axisSources.h"
#include "Application/tables/tableRescale.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <initializer_list>

namespace {

/// Teeth of the trigger wheels that only exist in one form; 0 for all others.
int teethOfTriggerType(int triggerType) {
    struct Wheel {
        int teeth;
        std::initializer_list<int> triggerTypes;
    };
    static const Wheel wheels[] = {
        {60, {3}},    {12, {5, 6, 8, 9, 17, 19, 22, 23, 24}},
        {4, {7, 16}}, {2, {10, 15, 27}},
        {45, {12}},   {3, {20, 21}},
        {8, {31}},
    };
    for (const Wheel& wheel : wheels)
        if (std::ranges::count(wheel.triggerTypes, triggerType)) return wheel.teeth;
    // followTriggerType takes 0 as a sign to leave numTeeth as it is.
    return 0;
}

void followTriggerType(eMemoryMap& map, EcuSender& ecu) {
    const int teeth = teethOfTriggerType(map.getRawValueByName("primTrigerType"));
    eMemoryMapEntry* numTeeth = map.getVariable("numTeeth");
    if (!teeth || !numTeeth || ecu.hasSent(*numTeeth)) return;
    numTeeth->setRawValue(teeth);
    ecu.sendVariable(*numTeeth);
}

/// How injectors flow over the pressure across them. Up to the base pressure the breakpoints divide the range
/// evenly, above it they lie 50 kPa apart; flow goes with the square root of the pressure.
void followFuelRail(eMemoryMap& map, EcuSender& ecu) {
    const int base = map.getRawValueByName("fuelRailBasepressure");
    eMemoryMapTblEntry* pressures = map.getTable("fprDelta");
    eMemoryMapTblEntry* corrections = map.getTable("fprDeltaCorrection");
    // A base above 0 also keeps every pressure below above 0, which the division by its root
    // needs.
    if (!pressures || !corrections || base <= 0) return;
    if (ecu.hasSent(*pressures) || ecu.hasSent(*corrections)) return;

    const int columns = pressures->width;
    const bool isReturnless = map.getRawValueByName("fuelRailType") >= 2;
    // The column that holds the base pressure itself. With eight columns and a base of 300 it is 4
    // for either kind of rail, and the row reads 50, 112, 175, 237, 300, 350, 400, 450. A
    // returnless rail at 400 has it at 5 and starts at 70.
    const int baseColumn = !isReturnless ? columns / 2 : columns - (base >= 400 ? 3 : 4);
    if (baseColumn < 1) return;
    const int lowest = base > 300 ? 50 + (base - 300) / 5 : 50;

    std::vector<int> pressureRow;
    std::vector<int> correctionRow;
    for (int x = 0; x < columns; ++x) {
        const int pressure =
            x < baseColumn ? lowest + x * (base - lowest) / baseColumn : base + 50 * (x - baseColumn);
        pressureRow.push_back(pressure);
        // In percent: 100 at the base pressure, and 245 at a pressure of 50 with a base of 300.
        const long correction = std::lround(100 * std::sqrt(base) / std::sqrt(pressure));
        correctionRow.push_back(static_cast<int>(std::min(correction, 255L)));
    }
    // Set in a statement of its own, so that the test below cannot skip one of the two rows. A
    // change in either sends both tables, as they belong together.
    const bool corrected = corrections->setFirstRow(correctionRow);
    if (!pressures->setFirstRow(pressureRow) && !corrected) return;
    ecu.sendTable(*corrections);
    ecu.sendTable(*pressures);
}

void limitGearboxTorque(eMemoryMap& map, EcuSender& ecu) {
    eMemoryMapEntry* torque = map.getVariable("dsgMDNorm");
    const int largest = largestGearboxTorque(map);
    if (!torque || torque->getRawValue() <= largest) return;
    torque->setRawValue(largest);
    ecu.sendVariable(*torque);
}

/// Brings the three variables up to date that the ECU derives gearbox torque from: the largest cell of
/// "engineTorqueNm" in tenths, its inverse as a 16-bit fraction, and the row in which it stands.
void updateEngineTorque(eMemoryMap& map, EcuSender& ecu) {
    constexpr int oldestFirmware = 2104;
    const eMemoryMapTblEntry* torque = map.getTable("engineTorqueNm");
    if (map.firmwareVersion() < oldestFirmware || !torque) return;

    const eMemoryMapTblEntry::Cell largest = torque->findMaxCell();
    // At least 1, so that a table of zeros does not lead to a division by zero. A largest cell of
    // 400 gives 4000 tenths and an inverse of 16.
    const int tenths = std::max(largest.value, 1) * 10;
    const struct {
        const char* name;
        int raw;
    } values[] = {
        {"maxVeRpm", largest.y}, {"maxEngineTrqNmINV", 65535 / tenths}, {"dsgMaxEngineTorque", tenths}};
    for (const auto& [name, raw] : values) {
        eMemoryMapEntry* variable = map.getVariable(name);
        // A variable that the map lacks is passed over, and one that already holds its value is
        // not sent again.
        if (!variable || variable->getRawValue() == raw) continue;
        variable->setRawValue(raw);
        ecu.sendVariable(*variable);
    }
}

/// How long an injector opens for the fuel of a full cylinder, up to a factor.
double fuelTime(const eMemoryMap& map, std::span<const std::uint8_t> variables) {
    // Reads from the image it is given, so that one formula serves the values before and after an
    // edit. All three variables must exist in the map.
    const auto value = [&](const char* name) { return double(map.getVariable(name)->rawValueIn(variables)); };
    // For example, 2000 / 4 / 500 gives 1. In floating point a zero divisor yields infinity or
    // NaN, which followFuelTime catches.
    return value("engineDisplacement") / value("numCylinders") / value("injectorsSize");
}

} // namespace

DependentSettings::DependentSettings(eMemoryMap& map, const eConfigTreeStructure& tree)
    : m_map(map), m_tree(tree), m_forgetsThem(map.home, [this](auto) {
          // What was remembered belongs to the values that were there before, and would be wrongly
          // applied to others.
          m_fittedSurfaces.clear();
          m_formerBreakpoints.clear();
          m_primePulses = {};
          selectFuelTrimAxes(m_map);
      }) {
    // The map has room for one follower, and the destructor empties it. So only one such object
    // may live for a map at a time, and the map must outlive it.
    map.follower = this;
}

DependentSettings::~DependentSettings() {
    m_map.follower = nullptr;
}

void DependentSettings::follow(const MapImages& before, EcuSender& ecu) {
    const auto haveChanged = [&](std::initializer_list<const char*> variables) {
        return std::ranges::any_of(variables,
                                   [&](const char* name) { return before.differsIn(m_map, name); });
    };
    if (haveChanged({"primTrigerType"})) followTriggerType(m_map, ecu);
    if (haveChanged({"fuelRailBasepressure", "fuelRailType"})) followFuelRail(m_map, ecu);
    if (haveChanged({"injectorsSize", "engineDisplacement", "numCylinders"})) followFuelTime(before, ecu);
    if (haveChanged({"dsgEnable", "dsgMDNorm"})) limitGearboxTorque(m_map, ecu);
    // Runs after every edit, ahead of the steps that work on tables and axes.
    selectFuelTrimAxes(m_map);
    rescaleTables(m_map, m_tree, before, m_fittedSurfaces, ecu);
    renewAxes(m_map, m_tree, before, m_formerBreakpoints, ecu);
    followNitrousType(m_map, before, ecu);
    // Comes last because the steps before may have changed its sources. The derived variables are
    // in the list too, so from firmware 2104 on a value typed over one of them gives way to the
    // derived one.
    const eMemoryMapTblEntry* torque = m_map.getTable("engineTorqueNm");
    if ((torque && before.differsIn(*torque)) ||
        haveChanged({"dsgEnable", "dkgEnable", "htgEnable", "dsgMDNorm", "dsgMaxEngineTorque",
                     "maxEngineTrqNmINV", "maxVeRpm"}))
        updateEngineTorque(m_map, ecu);
}

/// The prime pulse is stored as a time, and means an amount of fuel.
void DependentSettings::followFuelTime(const MapImages& before, EcuSender& ecu) {
    eMemoryMapTblEntry* const pulses = m_map.getTable("primePulseTable");
    if (!pulses || ecu.hasSent(*pulses)) return;
    // A row that is not the one last written here was changed elsewhere and becomes the new
    // original. Otherwise the old original stays, so that rounding does not add up: when injectors
    // go from 500 to 1000, a pulse of 15 becomes 8, and back at 500 it is 15 again, not 16.
    if (const std::vector<int> present = pulses->firstRow(); present != m_primePulses.following)
        m_primePulses = {fuelTime(m_map, before.variables), present, present};
    const double ratio = fuelTime(m_map, m_map.variablesImage) / m_primePulses.fuelTime;
    // The originals are kept, so the next usable value still scales from them.
    if (!std::isnormal(ratio)) return; // no engine, or no injectors
    std::vector<int> cells = m_primePulses.cells;
    for (int& cell : cells)
        cell = static_cast<int>(std::lround(cell * ratio));
    if (pulses->setFirstRow(cells)) ecu.sendTable(*pulses);
    // Read back from the table, so that the next comparison is with what it really holds.
    m_primePulses.following = pulses->firstRow();
}

bool DependentSettings::carryOver(const eMemoryMapTblEntry& table, const MapImages& before,
                                  MapImages& state) {
    return carryCellsOver(table, m_map, m_tree, before, state);
}

int largestGearboxTorque(const eMemoryMap& map) {
    constexpr int ofOnePlatform = 509;
    const int gearbox = map.getRawValueByName("dsgEnable");
    // INT_MAX stands for no limit: limitGearboxTorque then changes nothing. A torque of exactly
    // 509 stays as well.
    return gearbox == 16 || gearbox == 17 ? ofOnePlatform : INT_MAX;
}

wxString parameterUnit(const eMemoryMapEntry& variable, const eMemoryMap& map) {
    struct Gain {
        const char* variable;
        const wchar_t* overSpeed;
        const wchar_t* overAngle;
    };
    // Launch control cuts by engine speed or by ignition angle.
    static const Gain gains[] = {
        {"lcCutKP", L"%/RPM", L"%/°"},
        {"lcCutKI", L"%/(RPM*s)", L"%/(°*s)"},
        {"lcCutKD", L"%/(RPM/s)", L"%/(°/s)"},
    };
    for (const Gain& gain : gains)
        if (variable.name == gain.variable)
            return map.getRawValueByName("lcControlType") == 1 ? gain.overAngle : gain.overSpeed;
    // The size of an injector is its flow at the base pressure, so that pressure stands behind the
    // unit, as in "(300 kPa)".
    if (variable.name == "injectorsSize" || variable.name == "secInjInjectorsSize") {
        const eMemoryMapEntry& pressure = *map.getVariable("fuelRailBasepressure");
        return wxString::Format("%s (%g %s)", variable.getUnitText(),
                                pressure.readableNumber(pressure.getDisplayValue()), pressure.getUnitText());
    }
    return variable.getUnitText();
}
