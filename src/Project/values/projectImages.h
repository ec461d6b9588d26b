#pragma once

#include <cstdint>
#include <vector>

class eMemoryMap;

/// The live variables image as files may hold it: without the device password.
std::vector<std::uint8_t> copyVariablesForFile(const eMemoryMap& map);

/// The live tables image, as far as the firmware uses it.
std::vector<std::uint8_t> copyTablesForFile(const eMemoryMap& map);
