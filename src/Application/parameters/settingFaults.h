#pragma once

#include "Application/parameters/faults.h"

/// Settings that the ECU cannot run together, and functions that are on but lack their sensor, switch or
/// output. What is switched off has no faults.
std::vector<Fault> findSettingFaults(const eMemoryMap& map, const eConfigTreeStructure& tree);
