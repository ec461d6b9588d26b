/*
 * Knows which function needs which source, and finds or switches off functions that are on without
 * it. The table `needs` holds the plain cases; cylinders without outputs, and inputs that only
 * pass on what another setting connects, have passes of their own. `findLacks` only reads the map,
 * while `switchOffWithout` changes it and follows the losses from function to function. A source
 * that the map lacks is not held against a function, so older firmware gives no false findings.
 */
#include "Application/parameters/functionNeeds.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/channelCatalogue.h"

#include <algorithm>

namespace {

/// What a function cannot act without.
struct Need {
    // Without values it counts as on at anything but 0; with values only at those, so one setting
    // can need different sources for different choices.
    Choice function;
    std::initializer_list<Choice> sources; ///< one of them; the first is what it mostly is

    // Names the first source even where several would do, and its first value: for `lgEnable` that
    // is `oxygenSensorType` with 2 wanted. So the order within a row decides what the user is
    // told.
    Lack lack(const eMemoryMap& map) const {
        const Choice& source = *sources.begin();
        Lack lack{function.setting, source.setting};
        if (source.values.size()) lack.wanted = *source.values.begin();
        if (function.values.size()) lack.chosen = map.getRawValueByName(function.setting);
        return lack;
    }

    // The two defaults differ on purpose: a function that the map lacks is off, but a source that
    // it lacks counts as made.
    bool isUnmet(const eMemoryMap& map) const {
        const auto isMade = [&](const Choice& source) { return source.isMade(map, true); };
        return function.isMade(map) && std::ranges::none_of(sources, isMade);
    }
};

// Sources within a row are alternatives, while rows with the same function must all be met.
// `dbwMode` thus needs one of two sources in its first row, one of two in the next, and
// `tpsInputCheck` as well. A value of 0 can be listed on either side: `useBuiltInMap` at 0 needs
// `mapAnalogIn`, and `gearCutMinVSS` at 0 makes `vssSource` unnecessary.
constexpr Need needs[] = {
    {{"secInjType"}, {{"secInjBank1"}, {"secInjBank2"}}},
    {{"secInjType"}, {{"secInjNumInjectors"}}},
    {{"fuelRailType", {1, 3}}, {{"fuelPressureInput"}}},
    {{"enableEGTCorrection"},
     {{"cyl1EGTProbe"},
      {"cyl2EGTProbe"},
      {"cyl3EGTProbe"},
      {"cyl4EGTProbe"},
      {"cyl5EGTProbe"},
      {"cyl6EGTProbe"},
      {"cyl7EGTProbe"},
      {"cyl8EGTProbe"}}},
    {{"idleValveType", {1, 2, 4, 8}}, {{"idlePWMOutput"}}},
    {{"idleValveType", {2}}, {{"idlePWMOutput2"}}},
    {{"idleValveType", {6}}, {{"dbwMode"}, {"etcEnable"}}},
    {{"ppsFunction"}, {{"ppsInputMain"}}},
    {{"useBuiltInMap", {0}}, {{"mapAnalogIn"}}},
    {{"baroOption", {2}}, {{"baroAnalogInput"}}},
    {{"customTemperature1"}, {{"customTemperatureInput1"}}},
    {{"customTemperature2"}, {{"customTemperatureInput2"}}},
    {{"customTemperature3"}, {{"customTemperatureInput3"}}},
    {{"customTemperature4"}, {{"customTemperatureInput4"}}},
    {{"oxygenSensorType", {3}}, {{"wboExtCtrlInput"}}},
    {{"wbo2Enable"}, {{"wbo2ExtCtrlInput"}}},
    {{"lgEnable"}, {{"oxygenSensorType", {2, 1, 3}}}},
    {{"vssSource", {1}}, {{"drivenAxleSource"}}},
    {{"vssSource", {2}}, {{"nonDrivenAxleSource"}}},
    {{"vssSource", {3}}, {{"wheelSpeedSource"}}},
    {{"drivenAxleSource", {1, 2}}, {{"wheelSpeedSource"}}},
    {{"nonDrivenAxleSource", {1, 2}}, {{"wheelSpeedSource"}}},
    {{"gearDetectionType", {0}}, {{"gearSensorInput"}}},
    {{"gearDetectionType", {3}}, {{"dsgEnable"}, {"dkgEnable"}, {"htgEnable"}}},
    {{"acActivation"}, {{"acClutchOutput"}}},
    {{"hondaS2000DashClt"}, {{"hondaS2000DashCltOutput"}}},
    {{"altCtrlEnable"}, {{"pwm1Function", {1}}, {"pwm2Function", {1}}}},
    {{"diffCtrlInput"}, {{"pwm1Function", {2}}}},
    {{"boostControlType", {1}}, {{"boostOutput"}}},
    {{"boostControlType", {2}}, {{"ewgPositionInput"}}},
    {{"dbwMode"}, {{"ppsFunction", {1}}, {"enableDBWCANControl"}}},
    {{"dbwMode"}, {{"ppsInputCheck"}, {"enableDBWCANControl"}}},
    {{"dbwMode"}, {{"tpsInputCheck"}}},
    {{"dbwMode"}, {{"idleValveType", {6}}}},
    {{"dbwMode", {3}}, {{"dbwBMWITBOutput"}}},
    {{"cruiseControlEnable"}, {{"cruiseControlInput"}}},
    {{"cruiseControlEnable"}, {{"dbwMode"}, {"etcEnable"}}},
    {{"vvtCam1ControlType"}, {{"vvtCam1Output1"}}},
    {{"vvtCam1ControlType", {3}}, {{"vvtCam1Output2"}}},
    {{"vvtCam1ControlType", {1, 3}}, {{"secTrigerPattern"}}},
    {{"vvtCam2ControlType"}, {{"vvtCam2Output1"}}},
    {{"vvtCam2ControlType", {3}}, {{"vvtCam2Output2"}}},
    {{"vvtCam2ControlType", {1, 3}}, {{"cam2Pattern"}}},
    {{"knockActionActive"},
     {{"ksInputCylinder1"},
      {"ksInputCylinder2"},
      {"ksInputCylinder3"},
      {"ksInputCylinder4"},
      {"ksInputCylinder5"},
      {"ksInputCylinder6"},
      {"ksInputCylinder7"},
      {"ksInputCylinder8"}}},
    {{"tcMode"}, {{"drivenAxleSource"}}},
    {{"tcMode"}, {{"nonDrivenAxleSource"}}},
    {{"gearCutType", {1}}, {{"gearCutInput"}}},
    {{"gearCutType", {2}}, {{"gearCutSensor"}}},
    {{"pitLimitEnabled"}, {{"pitLimiterInput"}}},
    {{"pitLimitEnabled"}, {{"vssSource"}}},
    {{"lcEnableInput"}, {{"vssSource"}, {"lcControlType", {0, 1}}}},
    {{"lcCANInput"}, {{"vssSource"}, {"lcControlType", {0, 1}}}},
    {{"ralEnableInput"}, {{"vssSource"}, {"ralMinVSS", {0}}}},
    {{"flatShiftEnableInput"}, {{"vssSource"}, {"flatShiftVssLimit", {0}}}},
    {{"gearCutType"}, {{"vssSource"}, {"gearCutMinVSS", {0}}}},
    {{"revMatchInput"}, {{"vssSource"}, {"revMatchMinVSS", {0}}}},
    {{"nitrousArmInput"}, {{"nitrousS1Output"}, {"nitrousS2Output"}}},
    {{"timer1Start", {3}}, {{"timer1Input"}}},
    {{"timer2Start", {3}}, {{"timer2Input"}}},
    {{"flexFuelSensorSource", {2}}, {{"flexFuelAnalogInput"}}},
    {{"protOilEnable"}, {{"oilPressureInput"}}},
    {{"protFuelEnable"}, {{"fuelPressureInput"}}},
};

/// Inputs that only tell something while another setting connects them, and not to themselves.
constexpr struct {
    // The start of the input's text in the value lists. `connectionOf` compares with it, so it has
    // to match that text letter for letter.
    const char* input;
    const char* connection;
} connectedInputs[] = {
    {"Clutch pedal", "clutchSwitchInput"},
    {"Brake pedal", "brakeSwitchInput"},
    {"MUX switch", "muxSwitchInput"},
    {"Latching switch 1", "latchingSwitch1Source"},
    {"Latching switch 2", "latchingSwitch2Source"},
    {"Latching switch 3", "latchingSwitch3Source"},
    {"Latching switch 4", "latchingSwitch4Source"},
    {"Rotary switch 1", "rotarySwitch1Input"},
    {"Rotary switch 2", "rotarySwitch2Input"},
    {"Rotary switch 3", "rotarySwitch3Input"},
    {"Rotary switch 4", "rotarySwitch4Input"},
    {"Rotary switch 5", "rotarySwitch5Input"},
};

/// The setting that has to connect this input; null for an input that tells something by itself.
const eMemoryMapEntry* connectionOf(const wxString& input, const eMemoryMap& map) {
    // Only the beginning is compared, so whatever follows the name in a label does not matter. The
    // first match wins.
    for (const auto& [name, connection] : connectedInputs)
        if (input.StartsWith(name)) return map.getVariable(ifDefined(connection));
    return nullptr;
}

/// A distributor takes the sparks of all cylinders from the first one's coil.
void findBareCylinders(const eMemoryMap& map, std::vector<Lack>& lacks) {
    // With 4 cylinders and a distribution of 0, all eight outputs are needed; with any other, the
    // four injectors and `ignCyl1`.
    const bool hasCoils = map.getRawValueByName(ifDefined("sparkDistribution")) == 0;
    for (int cylinder = 1; cylinder <= map.getRawValueByName(ifDefined("numCylinders")); ++cylinder)
        for (const char* output : {"injCyl%d", "ignCyl%d"}) {
            const wxString name = wxString::Format(output, cylinder);
            const bool isNeeded = cylinder == 1 || hasCoils || name.StartsWith("inj");
            // The default of 1 makes an output that the map lacks count as connected.
            if (isNeeded && map.getRawValueByName(ifDefined(name), 1) == 0)
                lacks.push_back({"numCylinders", name});
        }
}

void findOpenInputs(const eMemoryMap& map, std::vector<Lack>& lacks) {
    for (const eMemoryMapEntry& variable : map.variables()) {
        if (!selectsInput(variable) || variable.getRawValue() == 0) continue;
        const eMemoryMapEntry* const source = connectionOf(variable.getValueText(), map);
        // A connecting setting helps nothing at 0, nor when it waits for itself:
        // `latchingSwitch1Source` set to "Latching switch 1", or switches 1 and 2 that name each
        // other.
        if (source && (source->getRawValue() == 0 || leadsTo(source->getValueText(), *source, map)))
            lacks.push_back({variable.name, source->name, {}, variable.getRawValue()});
    }
}

} // namespace

bool Choice::isMade(const eMemoryMap& map, bool otherwise) const {
    const eMemoryMapEntry* const variable = map.getVariable(ifDefined(setting));
    // The caller decides what a missing setting means, because it speaks for a source but against
    // a function.
    if (!variable) return otherwise;
    const int value = variable->getRawValue();
    return values.size() ? std::ranges::count(values, value) > 0 : value != 0;
}

bool leadsTo(const wxString& input, const eMemoryMapEntry& variable, const eMemoryMap& map) {
    const eMemoryMapEntry* next = connectionOf(input, map);
    // Follows the chain from input to connecting setting until it ends or meets `variable`. The
    // chain may also run into a circle that leaves `variable` out, and would then go on for good.
    // So it looks at no more settings than `connectedInputs` has rows, 12 at present; a longer
    // chain must repeat itself.
    for (std::size_t step = 1; next && next != &variable && step < std::size(connectedInputs); ++step)
        next = connectionOf(next->getValueText(), map);
    return next == &variable;
}

// A function appears once for each row of the table that it fails, so it can be in the result
// several times.
std::vector<Lack> findLacks(const eMemoryMap& map) {
    std::vector<Lack> lacks;
    for (const Need& need : needs)
        if (need.isUnmet(map)) lacks.push_back(need.lack(map));
    findBareCylinders(map, lacks);
    findOpenInputs(map, lacks);
    return lacks;
}

std::set<wxString> switchOffWithout(eMemoryMap& map, std::set<wxString> lost) {
    // Goes through the table until a pass adds nothing, because a loss can concern a row further
    // up. Say `wheelSpeedSource` is lost and 0, and `drivenAxleSource` is 1: the first pass
    // switches that off, and `tcMode` below it too. The row of `vssSource` at 1 stands above, so
    // only the second pass reaches it.
    for (bool isDone = false; !isDone;) {
        isDone = true;
        for (const Need& need : needs) {
            const auto isLost = [&](const Choice& source) { return lost.contains(source.setting); };
            // A function that lacks something for another reason than this loss stays as the user
            // left it.
            if (!need.isUnmet(map) || std::ranges::none_of(need.sources, isLost)) continue;
            map.setRawValueByName(need.function.setting, 0);
            // Not every need ends at 0: `useBuiltInMap` needs its input just there, so it does not
            // count as switched off. Only a name that is new in `lost` asks for another pass,
            // which is why the loop ends.
            if (!need.isUnmet(map) && lost.insert(need.function.setting).second) isDone = false;
        }
    }
    return lost;
}
