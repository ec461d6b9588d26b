/*
 * Builds small definitions from inline XML and checks what becomes of a page's rows when values,
 * rules, units and the edition change. The rule tests put rules behind the rows A, B and T, set A
 * in the parameter map and read the state of T, or offer a raw value to findVeto and expect a
 * message or an empty text. The row test describes one page again after changing the tree's
 * features and the global edition, which it has to set back.
 */
#include "Application/parameters/parameterRules.h"
#include "Application/parameters/parameterPage.h"
#include "Foundation/helpers/runMode.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

/// A page with the rows A (0 or more), B (2.5 °C in tenths) and T, and one rule.
TestDefinition pageWithRule(const wxString& rule) {
    return TestDefinition(R"(<variables><symbol name="a" storage="ubyte"/>
        <symbol name="b" storage="word" divider="10" default="25" unit="C"/>
        <symbol name="t" storage="ubyte"/></variables>)",
                          R"(<item name="i"><paramblock name="p"><param name="A" variable="a"/>
        <param name="B" variable="b"/><param name="T" variable="t"/>)" +
                              rule + "</paramblock></item>");
}

/// "shown", "grey" or "hidden" for the row T while A has each of the values.
std::vector<wxString> statesFor(const wxString& rule, std::initializer_list<int> values) {
    TestDefinition definition = pageWithRule(rule);
    std::vector<wxString> states;
    for (const int value : values) {
        definition.map.setRawValueByName("a", value);
        // T is the last row of the page, so back() is its state. One definition serves the whole
        // list of values, so a state left over from the previous value would show up as a wrong
        // result.
        const RowState state = applyRules(definition.page("i", "p"), definition.map, 0).back();
        // Visibility comes first: an invisible row counts as hidden whatever its enabled flag
        // says, and grey means visible but not enabled.
        states.push_back(!state.visible ? "hidden" : state.enabled ? "shown" : "grey");
    }
    return states;
}

} // namespace

TEST(ParameterRules, ActOnTheirTargets) {
    struct Case {
        const char* rule;
        std::vector<wxString> states; ///< of T while A is 0, 1, 2 and 3
    };
    // "disable" hides T while its condition holds, "control" hides it while the condition fails,
    // and "gray" leaves it visible. In the comparison with B, A = 3 exceeds 2.5 although the raw 3
    // is below the raw 25, so scaled values are compared. A rule whose argument names no row
    // ("gone") has no effect. In the last case A = 2 meets both conditions and the later "enable"
    // brings T back, while a failed "enable" hides nothing, as A = 0 shows.
    const Case cases[] = {
        {R"(<rule arg1="A" cond1="true" atrgt1="T" action="disable"/>)",
         {"shown", "hidden", "hidden", "hidden"}},
        {R"(<rule arg1="A" cond1="false" atrgt1="T" action="disable"/>)",
         {"hidden", "shown", "shown", "shown"}},
        {R"(<rule arg1="A" cond1="false" atrgt1="T" action="control"/>)",
         {"hidden", "shown", "shown", "shown"}},
        {R"(<rule arg1="A" cond1="eq" arg2="0" atrgt1="T" action="gray"/>)",
         {"grey", "shown", "shown", "shown"}},
        {R"(<rule arg1="A" cond1="gte" arg2="2" atrgt1="T" action="control"/>)",
         {"hidden", "hidden", "shown", "shown"}},
        {R"(<rule arg1="A" cond1="gt" arg2="B" atrgt1="T" action="gray"/>)",
         {"shown", "shown", "shown", "grey"}},
        {R"(<rule type="var" arg1="a" cond1="true" atrgt1="T" action="gray"/>)",
         {"shown", "grey", "grey", "grey"}},
        {R"(<rule arg1="A" cond1="lt" arg2="gone" atrgt1="T" action="gray"/>)",
         {"shown", "shown", "shown", "shown"}},
        {R"(<rule arg1="A" cond1="gt" arg2="0" atrgt1="T" action="disable"/>
            <rule arg1="A" cond1="eq" arg2="2" atrgt1="T" action="enable"/>)",
         {"shown", "hidden", "shown", "hidden"}},
    };
    for (const Case& each : cases)
        EXPECT_EQ(statesFor(each.rule, {0, 1, 2, 3}), each.states) << each.rule;
}

TEST(ParameterRules, CompareMetricValuesWhateverTheUserReads) {
    TestFoundation foundation;
    foundation.settings.setValue(Option::usedUnits, 1);
    // The rule's 3 is metric. The raw 29 is 2.9 °C and passes, but as 37.2 °F it would be refused,
    // so a comparison in the user's units fails the first check. The message states the opposite
    // of the condition: "gte" becomes "has to be less than".
    const TestDefinition definition = pageWithRule(R"(<rule arg1="B" cond1="gte" arg2="3" action="veto"/>)");
    const eParamBlock& page = definition.page("i", "p");
    EXPECT_EQ(findVeto(page, *page.findParam("B"), 29, definition.map), "");
    EXPECT_EQ(findVeto(page, *page.findParam("B"), 30, definition.map), "B has to be less than 3");
    // The rule names B as its argument, so the same raw 30 offered for A meets no veto.
    EXPECT_EQ(findVeto(page, *page.findParam("A"), 30, definition.map), "");
}

TEST(ParameterRows, ShowWhatTheEditionHas) {
    TestFoundation foundation;
    TestDefinition definition(
        R"xml(<variables>
        <symbol name="pin" storage="ubyte" type="paramList:auxOutputs"/>
        <paramlist name="auxOutputs"><list value="0" name="None"/><list value="1" name="Aux 1"/>
          <list value="2" name="Ignition output 4 (15A, B14)" vetranoOnly="1"/><list value="3" name="Fn 3"/>
          <list value="4" name="8HP" is8HP="1"/></paramlist>
        <symbol name="cyl5" storage="word" divider="250" cylindersDependent="1"/>
        <symbol name="numCylinders" storage="ubyte" default="4"/></variables>
        <tables><symbol name="userFunctions" storage="ubyte" width="380"/></tables>)xml",
        R"(<item name="i"><paramblock name="p"><param name="Pin" variable="pin" color="2"/>
        <param name="Cylinder 5" variable="cyl5" color="2"/>
        <param name="Cylinders" variable="numCylinders" featureIncl="1" color="2"/>
        <param name="Old" variable="pin" vetranoOnly="1"/></paramblock></item>)");
    definition.map.userNames.setUserName(6, "FAN");
    // Both lambdas describe the page anew at each call, so they see changes made to the tree or
    // the edition in between.
    const auto rows = [&] {
        return describeParameters(definition.page("i", "p"), definition.map, definition.tree);
    };
    const auto labels = [&] {
        std::vector<wxString> texts;
        const std::vector<ParameterRow> shown = rows();
        for (const ListChoice& choice : shown[0].choices)
            texts.push_back(choice.label);
        return texts;
    };

    // "Cylinders" waits for its feature and "Old" for the other edition, which leaves two rows.
    // Stopping here on a mismatch also protects the indexing of the first rows below and in
    // labels().
    ASSERT_EQ(rows().size(), 2u);
    EXPECT_THAT(labels(), ElementsAre("None", "FAN, Aux 1", "Fn 3"));
    // The divider 250 gives a step of 1 / 250 = 0.004, which takes three decimals to write.
    EXPECT_EQ(rows()[1].decimals, 3);
    EXPECT_FLOAT_EQ(rows()[1].step, 0.004f);
    // The value depends on the number of cylinders, and the default of 4 leaves no cylinder 5. The
    // row stays in the list but is disabled.
    EXPECT_FALSE(rows()[1].enabled);
    // The rows share color 2, yet neighbours differ in tint. The third row, once it appears, has
    // the first one's tint again.
    EXPECT_NE(rows()[0].tint, rows()[1].tint);

    definition.tree.setFeatures(1);
    ASSERT_EQ(rows().size(), 3u);
    EXPECT_EQ(rows()[2].tint, rows()[0].tint);

    // The edition is global to the process. From here on there are only EXPECT checks, which do
    // not leave the function, so a failed one cannot skip the reset at the end. The switch adds
    // the choice and the row marked vetranoOnly and shows B16 where the XML has B14; the 8HP
    // choice stays out.
    runMode().edition = Edition::vetrano;
    EXPECT_THAT(labels(), ElementsAre("None", "FAN, Aux 1", "Ignition output 4 (15A, B16)", "Fn 3"));
    EXPECT_EQ(rows().size(), 4u);
    runMode().edition = Edition::nerox;
}
