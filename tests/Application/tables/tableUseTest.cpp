#include "Application/tables/tableUse.h"

#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>

TEST(TableUse, TellsWhyATableRests) {
    const TestFoundation foundation;
    TestDefinition definition;
    eLogMap channels;
    ASSERT_TRUE(channels.parseXMLFile(foundation.folder.write("log.xml", R"(<log><frameData><variables>
        <symbol guid="0" name="zero" type="value" storage="ubyte"/>
        <symbol guid="1" name="tablesSet" type="value" storage="ubyte"/></variables></frameData></log>)")));
    eLogFrame frame;

    struct Case {
        const char* table;
        std::vector<std::pair<const char*, int>> settings;
        int set; ///< of the frame, from 1 on; 0 without a frame
        const char* reason;
    };
    const Case cases[] = {
        {"veTable", {}, 0, ""},
        {"veTable2", {}, 0, "table 1"},
        {"veTable", {{"tablesSwitchInput", 1}, {"tablesSwitchVE", 1}}, 2, "table 2"},
        {"veTable2", {{"tablesSwitchInput", 1}, {"tablesSwitchVE", 1}}, 2, ""},
        {"veTable2", {{"tablesSwitchInput", 1}, {"tablesSwitchVE", 1}}, 0, ""},
        {"veTable", {{"tablesSwitchInput", 1}}, 2, ""}, // the switch is for other tables
        {"veTable2", {{"flexFuelSensorSource", 1}, {"flexFuelBlendTables", 1}}, 1, ""},
        {"ignTable", {{"lockIgnition", 1}}, 1, "10°"},
        {"dwellTime", {{"lockIgnition", 1}}, 1, ""},
    };
    for (const Case& each : cases) {
        definition.map.setDefaults();
        for (const auto& [setting, raw] : each.settings)
            definition.map.setRawValueByName(setting, raw);
        frame.bytes[1] = std::uint8_t(each.set == 2);
        const wxString reason =
            TableUse(each.table, definition.map, channels).reasonToRest(each.set ? &frame : nullptr);
        EXPECT_EQ(reason.empty(), !*each.reason) << &each - cases << reason;
        EXPECT_TRUE(reason.Contains(wxString::FromUTF8(each.reason))) << reason;
    }
}
