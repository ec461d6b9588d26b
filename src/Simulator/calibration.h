#pragma once

#include "Application/memoryMap/memoryMap.h"

/// Reads a memory map as the firmware does: tables between their breakpoints, straight lines in between, the
/// last cell beyond the ends.
///
/// What the definition lacks reads 0, so that the simulated engine also runs on other firmware versions.
class Calibration {
public:
    explicit Calibration(const eMemoryMap& map) : m_map(&map) {}

    double value(SymbolName variable) const { return m_map->getVariableValue(variable); }
    bool isOn(SymbolName variable) const { return m_map->getRawValueByName(variable) != 0; }
    int code(SymbolName variable) const { return m_map->getRawValueByName(variable); }

    /// `x` and `y` in the units of the table's axes.
    double table(SymbolName name, double x, double y = 0) const;
    /// The same over other axes than those of the definition.
    double table(SymbolName name, const eMemoryMapTblEntry* xAxis, double x, const eMemoryMapTblEntry* yAxis,
                 double y) const;

private:
    const eMemoryMap* m_map;
};
