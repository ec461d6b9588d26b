#include "Application/tables/axisSources.h"

#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gtest/gtest.h>

namespace {

TEST(AxisSources, DescribeTheAxisThatTheUserPicked) {
    struct Case {
        int type;
        const char* description;
        const char* channel;
        int max;
    };
    const Case cases[] = {{0, "MAP", "MAP", 800},
                          {49, "as before", "before", 7},
                          {4, "Analog Input #1", "analogIn1", 255},
                          {21, "CAN Analog #8", "CANain8", 255},
                          {63, "Rotary switch CAN #4", "rotarySwitchCAN4", 9},
                          {110, "CAN Analog #12", "CANain12", 255},
                          {125, "Fuel pressure error", "fuellPressureError", 2000},
                          {126, "as before", "before", 7}};
    for (const Case& one : cases) {
        eMemoryMapTblEntry axis;
        axis.desc = "as before";
        axis.logdep = "before";
        axis.max = 7;
        getAxisTypeNames(axis, one.type);
        EXPECT_EQ(axis.desc, one.description);
        EXPECT_EQ(axis.logdep, one.channel);
        EXPECT_EQ(axis.max, one.max);
    }
}

TEST(AxisSources, FuelTrimFollowsItsVariables) {
    const TestFoundation foundation;
    eMemoryMap map;
    loadDelivered(map);
    const eMemoryMapTblEntry& load = *map.getTable("fuelTrimLoad");
    const eMemoryMapTblEntry& speed = *map.getTable("fuelTrimRPM");
    map.setRawValueByName("fuelingType", 1);
    selectFuelTrimAxes(map);
    EXPECT_EQ(load.desc + " " + speed.desc, "TPS RPM");

    map.setRawValueByName("fuelTrimCustomAxes", 1);
    map.setRawValueByName("fuelTrimXAxisType", 2);
    map.setRawValueByName("fuelTrimYAxisType", 11);
    selectFuelTrimAxes(map);
    EXPECT_EQ(load.desc + " " + speed.desc, "CLT Vehicle speed");
    EXPECT_EQ(load.unit(), wxString::FromUTF8("°C"));
    EXPECT_EQ(load.storage(), Storage::sword) << "temperatures can be negative";
    EXPECT_EQ(speed.storage(), Storage::word);
}

} // namespace
