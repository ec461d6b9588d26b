#include "Application/parameters/sensorInputs.h"

#include "Application/memoryMap/memoryMap.h"

namespace {

constexpr struct {
    const char* channel;
    const char* setting;
} sensors[] = {
    {"oilPressure", "oilPressureInput"},
    {"fuelPressure", "fuelPressureInput"},
    {"coolantPressure", "coolantPressureInput"},
    {"crankCasePressure", "crankCasePressureInput"},
    {"backPressure", "backpressureInput"},
    {"diffOilPressure", "diffPressureInput"},
    {"acPressure", "acPressure"},
    {"nitrousPressure", "nitrousPressureInput"},
    {"preThrottleBoostPressure", "preThrottleBoostInput"},
    {"oilTemperature", "oilTempInput"},
    {"acEvap", "acEvapTemp"},
    {"cylHeadTemp1", "cylHeadTempInput1"},
    {"cylHeadTemp2", "cylHeadTempInput2"},
    {"fuelLevel", "fuelLevel"},
};

} // namespace

const eMemoryMapEntry* inputOfSensor(const wxString& channel, const eMemoryMap& map) {
    for (const auto& sensor : sensors)
        if (channel == sensor.channel) return map.getVariable(ifDefined(sensor.setting));
    return nullptr;
}
