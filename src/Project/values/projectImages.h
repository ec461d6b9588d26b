#pragma once

#include <cstdint>
#include <vector>

class eMemoryMap;
class eMemoryMapEntry;

/// The live variables image as files may hold it: without the device password, which belongs to the ECU.
std::vector<std::uint8_t> copyVariablesForFile(const eMemoryMap& map);

/// The live tables image, as far as the firmware uses it.
std::vector<std::uint8_t> copyTablesForFile(const eMemoryMap& map);

/// True for the device password and its switch. They belong to the ECU and not to the project, so every file
/// lacks them, and whoever replaces a map's images takes them out before and puts them back afterwards.
bool isDevicePassword(const eMemoryMapEntry& variable);

struct ePasswordSettings {
    std::vector<std::uint8_t> password; ///< as in the ECU
    int enabled = 0;                    ///< raw value of `passwdEnabled`
};

ePasswordSettings getPasswordSettings(const eMemoryMap& map);
void setPasswordSettings(eMemoryMap& map, const ePasswordSettings& settings);
