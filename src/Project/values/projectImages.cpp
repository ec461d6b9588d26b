#include "Project/values/projectImages.h"

#include "Application/memoryMap/memoryMap.h"

#include <algorithm>

namespace {

constexpr char passwordName[] = "password";
constexpr char switchName[] = "passwdEnabled";

} // namespace

std::vector<std::uint8_t> copyVariablesForFile(const eMemoryMap& map) {
    std::vector<std::uint8_t> copy(map.variablesImage.begin(),
                                   map.variablesImage.begin() + map.variableSize());
    if (const eMemoryMapEntry* password = map.getVariable(passwordName)) {
        eMemoryMapEntry entry = *password;
        entry.setImage(copy);
        entry.setStringValue(wxEmptyString);
    }
    if (const eMemoryMapEntry* enabled = map.getVariable(switchName)) {
        eMemoryMapEntry entry = *enabled;
        entry.setImage(copy);
        entry.setRawValue(0);
    }
    return copy;
}

std::vector<std::uint8_t> copyTablesForFile(const eMemoryMap& map) {
    return {map.tablesImage.begin(), map.tablesImage.begin() + map.tablesSize()};
}

bool isDevicePassword(const eMemoryMapEntry& variable) {
    return variable.name == passwordName || variable.name == switchName;
}

ePasswordSettings getPasswordSettings(const eMemoryMap& map) {
    ePasswordSettings settings;
    if (const eMemoryMapEntry* password = map.getVariable(passwordName)) {
        const auto bytes = password->elementBytes();
        settings.password.assign(bytes.begin(), bytes.end());
    }
    settings.enabled = map.getRawValueByName(switchName);
    return settings;
}

void setPasswordSettings(eMemoryMap& map, const ePasswordSettings& settings) {
    const eMemoryMapEntry* password = map.getVariable(passwordName);
    if (password && password->elementBytes().size() == settings.password.size())
        std::ranges::copy(settings.password, map.variablesImage.begin() + password->byteOffset);
    map.setRawValueByName(switchName, settings.enabled);
}
