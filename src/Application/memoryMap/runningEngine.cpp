#include "Application/memoryMap/runningEngine.h"

#include "Application/memoryMap/ecuWriter.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

/// Families end at the number of the cylinder or of the event.
constexpr const char* engineSettings[] = {
    "numCylinders",   "firingOrder", "primTrigerType", "secTrigerPattern", "numTeeth",    "sparkDistribution",
    "ignOutputsMode", "coilsType",   "ignCyl",         "injCyl",           "secInjBank1", "secInjBank2",
};

bool isEngineSetting(const eMemoryMapEntry& variable) {
    return std::ranges::any_of(engineSettings,
                               [&](const char* name) { return variable.name.StartsWith(name); });
}

/// Asking for the engine takes a live frame: it comes last.
Result<void> verdict(bool isSame, EcuWriter* ecu) {
    if (isSame || !ecu || !ecu->runsProject() || !ecu->isEngineRunning()) return {};
    return Failure{localizedText(Text::turnOffEngineFirst)};
}

} // namespace

bool isSameEngine(const eMemoryMap& map, std::span<const std::uint8_t> before) {
    return std::ranges::none_of(map.variables(), [&](const eMemoryMapEntry& variable) {
        return variable.getRawValue() != variable.rawValueIn(before) && isEngineSetting(variable);
    });
}

bool isSameEngine(const eMemoryMap& map, const eMemoryMap& other) {
    return std::ranges::none_of(map.variables(), [&](const eMemoryMapEntry& variable) {
        const int raw = variable.getRawValue();
        return isEngineSetting(variable) && other.getRawValueByName(ifDefined(variable.name), raw) != raw;
    });
}

Result<void> runningEngineTakesProject(const eMemoryMap& project, const eMemoryMap& present) {
    const char* const flow = "injectorsSize";
    const bool isSame =
        isSameEngine(project, present) && project.getRawValueByName(flow) == present.getRawValueByName(flow);
    return verdict(isSame, present.ecu);
}

Result<void> runningEngineTakes(const eMemoryMap& map, std::span<const std::uint8_t> before, EcuWriter* ecu) {
    return verdict(isSameEngine(map, before), ecu);
}
