/*
 * Switches the type of a nitrous stage by an edit and checks that the fuel row is converted to the
 * new unit or axis.
 */
#include "Application/memoryMap/mapEdit.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"

#include <gmock/gmock.h>

TEST(NitrousFuel, KeepsItsAmountInAnotherUnitAndHasEnoughOverAnotherAxis) {
    const TestFoundation foundation;
    TestDefinition project;
    eMemoryMap& map = project.map;
    const auto setType = [&](int type) {
        ASSERT_TRUE(editMap(map, "Type", [&](EcuSender& ecu) {
            map.setRawValueByName("nitrousS1Type", type);
            ecu.sendVariable(*map.getVariable("nitrousS1Type"));
        }));
    };
    const auto cell = [&](int x) { return map.getTable("nitrousS1Fuel")->getRawCell(x, 0); };
    map.setRawValueByName("boostControlType", 0);
    map.setRawValueByName("engineDisplacement", 2000);
    map.getTable("nitrousS1Fuel")->setRawCell(2, 0, 20);
    map.getTable("nitrousS1Xaxis")->setRawCell(2, 0, 4000);

    map.getTable("nitrousS1IgnRetard")->setRawCell(1, 0, 12);

    setType(2);
    // 4000 RPM fill 2 litres 2000 times a minute: about 4000 l or 4.8 kg of air, hence some 326 g
    // of fuel at 14.7:1, and 20 % of that is 65.
    EXPECT_NEAR(cell(2), 66, 15) << "g/min: a fifth of what 2 litres burn at 4000 RPM";
    setType(0);
    EXPECT_EQ(cell(2), 20);
    setType(1);
    // Cells no longer belong to an engine speed, so the largest one fills the row.
    EXPECT_THAT(map.getTable("nitrousS1Fuel")->firstRow(), testing::Each(25)) << "the most at any speed";
    EXPECT_THAT(map.getTable("nitrousS1IgnRetard")->firstRow(), testing::Each(12));
}
