#pragma once

#include "Application/tables/axisRules.h"
#include "Simulator/calibration.h"
#include "Simulator/carState.h"

class eConfigTreeStructure;

/// A table whose axes the project chooses, such as throttle position in place of manifold pressure.
///
/// It asks for them where the client's windows do, a few times in a second, since a setting may have changed.
/// Without a tree, or a page for the table, it lies over the axes of the definition.
class ChosenTable {
public:
    ChosenTable(eMemoryMap& map, const eConfigTreeStructure* tree, const char* name);

    /// The value where the engine is now.
    double at(const CarState& car, double seconds);

private:
    eMemoryMap* m_map;
    const eParamBlock* m_node;
    const char* m_name;
    TableAxes m_axes;
    double m_age = 0; ///< seconds since the axes were asked for
};
