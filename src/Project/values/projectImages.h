#pragma once

#include <cstdint>
#include <vector>

class eMemoryMap;

/// The live variables image as files may hold it: without the device password, which belongs to the ECU.
std::vector<std::uint8_t> copyVariablesForFile(eMemoryMap& map);

/// The live tables image, as far as the firmware uses it.
std::vector<std::uint8_t> copyTablesForFile(eMemoryMap& map);
