/*
 * Checks what TableUse makes of the project's settings and a logged frame: the reason why a table
 * rests, and whether it alone is in use. Each case writes its settings into the map and its
 * readings into the frame, then asks a newly built TableUse. SetUp() must have described the
 * frame's channels first, as they tell which byte holds which reading.
 */
#include "Application/tables/tableUse.h"

#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>

class TableUseTest : public testing::Test {
protected:
    void SetUp() override {
        // The three symbols take one byte each, in this order, so tablesSet is frame.bytes[1] and
        // flexFuelEthanolContent frame.bytes[2]. The tests write those bytes directly.
        ASSERT_TRUE(channels.parseXMLFile(foundation.folder.write("log.xml", R"(<log><frameData><variables>
            <symbol guid="0" name="zero" type="value" storage="ubyte"/>
            <symbol guid="1" name="tablesSet" type="value" storage="ubyte"/>
            <symbol guid="2" name="flexFuelEthanolContent" type="value" storage="ubyte"/>
            </variables></frameData></log>)")));
    }

    const TestFoundation foundation;
    TestDefinition definition;
    eLogMap channels;
    eLogFrame frame;
};

TEST_F(TableUseTest, TellsWhyATableRests) {
    struct Case {
        const char* table;
        std::vector<std::pair<const char*, int>> settings;
        int set; ///< of the frame, from 1 on; 0 without a frame
        const char* reason;
    };
    // Without a frame a table that might be in use gets no reason, so veTable2 rests only where
    // the settings already rule it out.
    const Case cases[] = {
        {"veTable", {}, 0, ""},
        {"veTable2", {}, 0, "table 1"},
        {"veTable", {{"tablesSwitchInput", 1}, {"tablesSwitchVE", 1}}, 2, "table 2"},
        {"veTable2", {{"tablesSwitchInput", 1}, {"tablesSwitchVE", 1}}, 2, ""},
        {"veTable2", {{"tablesSwitchInput", 1}, {"tablesSwitchVE", 1}}, 0, ""},
        {"veTable", {{"tablesSwitchInput", 1}}, 2, ""}, // the switch is for other tables
        {"veTable2", {{"flexFuelSensorSource", 1}, {"flexFuelBlendTables", 1}}, 1, "table 1"},
        {"veTable2", {{"flexFuelSensorSource", 1}, {"flexFuelBlendTables", 1}}, 0, ""},
        {"ignTable", {{"lockIgnition", 1}}, 1, "10°"},
        {"dwellTime", {{"lockIgnition", 1}}, 1, ""},
    };
    for (const Case& each : cases) {
        // A case lists just what differs from the defaults, so the settings of the case before
        // have to go.
        definition.map.setDefaults();
        for (const auto& [setting, raw] : each.settings)
            definition.map.setRawValueByName(setting, raw);
        frame.bytes[1] = std::uint8_t(each.set == 2);
        const wxString reason =
            TableUse(each.table, definition.map, channels).reasonToRest(each.set ? &frame : nullptr);
        // Contains() is true for an empty text, so the cases without a reason need this check of
        // their own.
        EXPECT_EQ(reason.empty(), !*each.reason) << &each - cases << reason;
        EXPECT_TRUE(reason.Contains(wxString::FromUTF8(each.reason))) << reason;
    }
}

TEST_F(TableUseTest, SwitchProjectAndFuelDecideWhichTableIsAlone) {
    enum { none = 0 };
    struct Case {
        int hasSwitch, switchesVe, blendsByFuel; ///< in the project
        int set, ethanol;                        ///< in the frame
        int table;
    };
    // The set counts from 0 here. With switch and fuel together, set 0 asks for table 1 but an
    // ethanol of 85 for table 2, so none is alone; set 1 with 85 agrees on table 2.
    for (const auto& each : std::initializer_list<Case>{{1, 1, 0, 0, 85, 1},
                                                        {1, 1, 0, 1, 85, 2},
                                                        {1, 0, 0, 1, 85, 1},
                                                        {0, 1, 1, 0, 0, 1},
                                                        {0, 1, 1, 0, 40, none},
                                                        {0, 1, 1, 0, 85, 2},
                                                        {1, 1, 1, 0, 85, none},
                                                        {1, 1, 1, 1, 85, 2},
                                                        {1, 1, 1, 1, 0, none}}) {
        // All four settings are written in each case, so no reset to the defaults is needed
        // between them.
        definition.map.setRawValueByName("tablesSwitchInput", each.hasSwitch);
        definition.map.setRawValueByName("tablesSwitchVE", each.switchesVe);
        definition.map.setRawValueByName("flexFuelSensorSource", 1);
        definition.map.setRawValueByName("flexFuelBlendTables", each.blendsByFuel);
        frame.bytes[1] = std::uint8_t(each.set);
        frame.bytes[2] = std::uint8_t(each.ethanol);
        for (const int table : {1, 2})
            EXPECT_EQ(TableUse(table == 1 ? "veTable" : "veTable2", definition.map, channels).isAlone(frame),
                      table == each.table)
                << each.hasSwitch << each.switchesVe << each.blendsByFuel << " " << each.set << " "
                << each.ethanol;
    }
}
