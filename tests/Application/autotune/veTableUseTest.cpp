/*
 * Checks how the VE table in use is told from the project's settings and one frame. Each case sets
 * up the switch and the fuel blend, records a frame and asks about it.
 */
#include "Application/autotune/veTableUse.h"

#include "tuningBench.h"

namespace {

using VeTableUseTest = TuningBench;

TEST_F(VeTableUseTest, SwitchProjectAndFuelDecideWhichTableIsInUse) {
    enum { unknown = 0 };
    struct Case {
        int hasSwitch, switchesVe, blendsByFuel; ///< in the project
        float set, ethanol;                      ///< in the frame
        int table;
    };
    // The switch counts if the project has one and it covers VE, the blend if it is turned on.
    // Ethanol 0 means table 1, 85 means table 2, and 40 is a mix and so neither. With both in play
    // they must agree: set 0 with ethanol 85 says 1 against 2 and gives unknown, while set 1 with
    // 85 gives 2.
    for (const auto& each : std::initializer_list<Case>{{1, 1, 0, 0, 85, 1},
                                                        {1, 1, 0, 1, 85, 2},
                                                        {1, 0, 0, 1, 85, 1},
                                                        {0, 1, 1, 0, 0, 1},
                                                        {0, 1, 1, 0, 40, unknown},
                                                        {0, 1, 1, 0, 85, 2},
                                                        {1, 1, 1, 0, 85, unknown},
                                                        {1, 1, 1, 1, 85, 2},
                                                        {1, 1, 1, 1, 0, unknown}}) {
        map.setRawValueByName("tablesSwitchInput", each.hasSwitch);
        map.setRawValueByName("tablesSwitchVE", each.switchesVe);
        map.setRawValueByName("flexFuelSensorSource", 1);
        map.setRawValueByName("flexFuelBlendTables", each.blendsByFuel);
        record(1, {{"tablesSet", each.set}, {"flexFuelEthanolContent", each.ethanol}});
        // Built anew for each case, after the settings have been changed.
        EXPECT_EQ(VeTableUse(map, live.liveMap).tableIn(live.history.ago(0)), each.table)
            << each.hasSwitch << each.switchesVe << each.blendsByFuel << " " << each.set << " "
            << each.ethanol;
    }
}

} // namespace
