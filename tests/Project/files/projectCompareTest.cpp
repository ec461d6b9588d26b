/*
 * Compares two projects that differ in four settings and one wizard state, and checks which
 * differences are listed and by what names and places.
 */
#include "Project/files/projectCompare.h"

#include "Application/liveData/logMap.h"
#include "Foundation/helpers/runMode.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"

#include <gmock/gmock.h>

TEST(CompareProjects, NamesPinsAndPagesAsThisEditionHasThem) {
    const TestFoundation foundation;
    TestDefinition open, other;
    for (const auto& [setting, value] : {std::pair{"oilTempInput", 6},
                                         {"boostInvertOutput", 1},
                                         {"triggerWizardPreset", 3},
                                         {"dbwMovementTest", 1}})
        other.map.setRawValueByName(setting, value);
    other.map.variablesImage[other.map.getVariable("cltWizardState")->byteOffset] = 2;

    // The edition is shared by the whole process. It is set for this one call and put back before
    // the first assertion, since a failed one would leave the test early.
    runMode().edition = Edition::vetrano;
    const auto kinds = compareProjects(open.map, other.map, open.tree, eLogMap());
    runMode().edition = Edition::nerox;
    ASSERT_EQ(kinds.size(), 1u);
    ASSERT_EQ(kinds.front().parts.size(), 2u) << "what only wizards remember is no difference";
    EXPECT_EQ(kinds.front().parts.front().compared, "Analog input 2 (B3)");
    EXPECT_THAT(placesOf(kinds), testing::ElementsAre("Boost/Parameters", "Other temperatures"));
}
