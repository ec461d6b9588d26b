/*
 * Decides whether new settings describe another engine than the present ones, and whether a
 * running engine forbids the change. Settings count by the beginning of their names, and two maps
 * or two images of one map are compared by raw values. The state of the engine is asked for only
 * once the settings leave the answer open.
 */
#include "Application/memoryMap/runningEngine.h"

#include "Application/memoryMap/ecuWriter.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

/// Families end at the number of the cylinder or of the event.
constexpr const char* engineSettings[] = {
    "numCylinders",      "firingOrder",    "primTrigerType", "secTrigerPattern", "cam2Pattern", "numTeeth",
    "sparkDistribution", "ignOutputsMode", "coilsType",      "ignCyl",           "injCyl",      "secInjType",
    "secInjBank1",       "secInjBank2",    "ignInvertPhase", "dbwInvertMotor",   "fuelingType",
};

bool isEngineSetting(const eMemoryMapEntry& variable) {
    // A prefix covers a whole family: "ignCyl" matches "ignCyl1" as well as "ignCyl8".
    return std::ranges::any_of(engineSettings,
                               [&](const char* name) { return variable.name.StartsWith(name); });
}

bool isSameEngine(const eMemoryMap& map, std::span<const std::uint8_t> before) {
    return std::ranges::none_of(map.variables(), [&](const eMemoryMapEntry& variable) {
        // The values are compared first, so the search through the names runs only for variables
        // that differ.
        return variable.getRawValue() != variable.rawValueIn(before) && isEngineSetting(variable);
    });
}

} // namespace

std::set<wxString> settingsOfOtherEngine(const eMemoryMap& map, const eMemoryMap& other) {
    std::set<wxString> names;
    for (const eMemoryMapEntry& variable : map.variables())
        if (const int raw = variable.getRawValue();
            isEngineSetting(variable) && other.getRawValueByName(ifDefined(variable.name), raw) != raw)
            names.insert(variable.name);
    return names;
}

Text engineObstacle(const eMemoryMap& project, const eMemoryMap& present, Incoming incoming,
                    const std::function<EngineState()>& engine) {
    const bool isSame = settingsOfOtherEngine(project, present).empty();
    if (isSame && incoming == Incoming::edits) return Text::none;
    const EngineState now = engine();
    // Another engine needs a standing one, even for edits. With the same engine, settings wait
    // only while it is loaded; idling is enough.
    if (!isSame && now != EngineState::stopped) return Text::turnOffEngineFirst;
    const bool waits = incoming == Incoming::settings && now == EngineState::loaded;
    return waits ? Text::idleOrStopEngine : Text::none;
}

std::vector<wxString> noticesOfOtherParts(const eMemoryMap& project, const eMemoryMap& present) {
    const eMemoryMapEntry& coils = *present.getVariable("coilsType");
    const int type = project.getRawValueByName("coilsType");
    const int flow = present.getRawValueByName("injectorsSize");
    const int nextFlow = project.getRawValueByName("injectorsSize");
    std::vector<wxString> notices;
    // Both coil types are put into words by the present map's variable, also the one that the
    // project brings.
    if (type != coils.getRawValue())
        notices.push_back(
            localizedText(Text::coilTypeWouldChange, coils.getValueText(), coils.getValueText(type)));
    if (nextFlow != flow) notices.push_back(localizedText(Text::injectorFlowWouldChange, flow, nextFlow));
    return notices;
}

Result<void> runningEngineTakes(const eMemoryMap& map, std::span<const std::uint8_t> before, EcuWriter* ecu) {
    // Asking for the engine takes a live frame: it comes last.
    if (isSameEngine(map, before) || !ecu || !ecu->runsProject() || !ecu->isEngineRunning()) return {};
    return Failure{localizedText(Text::turnOffEngineFirst)};
}
