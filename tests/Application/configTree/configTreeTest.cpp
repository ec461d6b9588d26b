/*
 * Checks the tree of pages that is read from the configuration definition: which items are shown,
 * how nodes, variables and tables are found, and which faults in a definition are reported. Two
 * tests read the delivered definitions, while the others build small ones from XML text, variables
 * first and the tree second, to hold just the case in question. The visible items depend on the
 * feature bits given to the tree and on the edition in the global run mode, which InEdition
 * switches for a scope.
 */
#include "Application/configTree/helpKeys.h"
#include "Foundation/helpers/runMode.h"
#include "support/common/configTrees.h"
#include "support/common/paths.h"

#include <gmock/gmock.h>

#include <fstream>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<wxString> namesOf(std::span<const eItem* const> items) {
    std::vector<wxString> names;
    for (const eItem* item : items)
        names.push_back(item->name);
    return names;
}

/// The places of all nodes and rows below a group, as data/required-symbols.txt writes them.
void collectPlaces(const eTreeGroup& group, const wxString& above, std::vector<wxString>& places) {
    // Goes down depth first and records a node before what lies below it. isGroup() decides the
    // cast: a child that is no group is taken as a parameter block, whose rows end the path.
    for (const auto& child : group.children) {
        const wxString place = above + "/" + child->name;
        places.push_back(place);
        if (child->isGroup())
            collectPlaces(static_cast<const eTreeGroup&>(*child), place, places);
        else
            for (const eParamBlockItem& row : static_cast<const eParamBlock&>(*child).params)
                places.push_back(place + "/" + row.name);
    }
}

// Switches the edition of the whole process until the end of the scope. The destructor sets nerox
// rather than the former value, so these must not be nested; tests count on nerox as the starting
// point.
struct InEdition {
    explicit InEdition(Edition edition) { runMode().edition = edition; }
    ~InEdition() { runMode().edition = Edition::nerox; }
};

} // namespace

TEST(ConfigTree, HoldsEveryNodeThatTheProgramLooksUp) {
    const TestDefinition definition;
    std::vector<wxString> places;
    // items() gives the top items being shown, so a required node below a hidden one would count
    // as absent.
    for (const eItem* item : definition.tree.items()) {
        places.push_back(item->name);
        collectPlaces(*item, item->name, places);
    }

    std::ifstream required((sourceFolder() + "/data/required-symbols.txt").utf8_string());
    int checked = 0;
    for (std::string line; std::getline(required, line);) {
        wxString place;
        // StartsWith stores what follows the prefix in place. Lines of another kind are skipped.
        if (!wxString::FromUTF8(line).StartsWith("node\t", &place)) continue;
        // Matches understands * and ?, so one line of the file can stand for a family of numbered
        // nodes.
        EXPECT_TRUE(std::ranges::any_of(places, [&](const wxString& each) { return each.Matches(place); }))
            << place;
        ++checked;
    }
    // If the file can't be opened, the loop ends at once without a failure; this count makes the
    // test fail then.
    EXPECT_GT(checked, 20);
}

TEST(ConfigTree, DeliveredDefinitionsAreSound) {
    for (const int version : {3070, 3075})
        EXPECT_THAT(TestDefinition(version).tree.definitionProblems(), IsEmpty()) << version;
}

TEST(ConfigTree, ShowsTheItemsOfTheConnectedEcu) {
    TestDefinition definition(R"(<variables>
        <symbol name="initMask" type="paramList" storage="word"/>
        <paramlist name="initMask"><list value="0" name="none"/><list value="64" name="dbw"/></paramlist>
        <symbol name="a" storage="ubyte"/></variables>)",
                              R"(<item name="always"/><item name="both" featureIncl="3"/>
        <item name="word" featureIncl="256"/><item name="old" featureExcl="3"/><item name="new" neroxOnly="1">
        <paramblock name="p"><param name="A" variable="a" initMask="dbw"/></paramblock></item>)");
    EXPECT_THAT(namesOf(definition.tree.items()), ElementsAre("always", "word", "old", "new"));
    const eItem* always = definition.tree.findTopItem("always");

    // The result tells whether anything changed, so the same value a second time gives false. 7
    // covers the bits of 3, which brings in "both" and hides "old".
    EXPECT_TRUE(definition.tree.setFeatures(7));
    EXPECT_FALSE(definition.tree.setFeatures(7));
    EXPECT_THAT(namesOf(definition.tree.items()), ElementsAre("always", "both", "word", "new"));
    // Items are shown and hidden, not built anew, so pointers to them outlive a change of
    // features.
    EXPECT_EQ(definition.tree.findTopItem("always"), always);

    // Undo asks for the masks of all parameters, shown or not.
    const int byte = definition.map.getVariable("a")->byteOffset;
    // 64 is the value of "dbw" in the mask list, which the row names in its initMask.
    EXPECT_EQ(definition.map.initMaskOfChangedBits(byte, 1), 64u);

    const InEdition vetrano(Edition::vetrano);
    // 1 lacks a bit of 3, so "both" goes and "old" returns, while "new" is kept out by the edition
    // alone.
    definition.tree.setFeatures(1);
    EXPECT_THAT(namesOf(definition.tree.items()), ElementsAre("always", "word", "old"));
}

TEST(ConfigTree, FindsHelpAndPlaces) {
    const TestDefinition definition(
        R"(<variables><symbol name="dead" storage="ubyte"/></variables>
           <tables><symbol name="curve" storage="ubyte" width="4" height="1"/></tables>)",
        R"(<item name="Fuel"><group name="Fuel"><group name="Injectors">
             <paramblock name="Dead time"><param name="Dead" variable="dead"/></paramblock></group>
             <paramblock name="Fuel" windowName="Fuel page" windowLinkItem="DBW" windowLinkName="Curve"/></group></item>
           <item name="DBW"><table name="Curve" variable="curve"/><function name="Fn 2"/></item>)");
    const eConfigTreeStructure& tree = definition.tree;

    // Links are compared without spaces: "Deadtime" finds "Dead time". A link that names just the
    // item gives the item itself, even if a group inside has the same name.
    const eTreeNode* deadTime = tree.findItemByLink("Fuel", "Fuel/Injectors/Deadtime");
    ASSERT_TRUE(deadTime);
    EXPECT_EQ(deadTime->helpScope, "\\Fuel.xml");
    EXPECT_EQ(tree.findTopItem(*deadTime), tree.findTopItem("Fuel"));
    EXPECT_EQ(tree.findItemByLink("Fuel", "Fuel"), tree.findTopItem("Fuel"));
    EXPECT_EQ(definition.page("Fuel", "Fuel page").path, "Fuel");
    EXPECT_EQ(definition.page("DBW", "Fn 2").path, "Fn2");

    const eParamBlock& curve = definition.page("DBW", "Curve");
    // A table of height 1 is a curve and gets the icon for two dimensions.
    EXPECT_EQ(curve.icon, "table2d");
    EXPECT_EQ(tree.findLinkedBlock(definition.page("Fuel", "Fuel page")), &curve);
    EXPECT_EQ(tree.findLinkedBlock(curve), nullptr);

    // The path keeps the spaces and names all levels down to the row. A failed search gives an
    // empty result, or a readable message from variablePathText.
    EXPECT_EQ(tree.findVariablePath("dead"), "Fuel/Fuel/Injectors/Dead time/Dead");
    EXPECT_EQ(tree.variablePathText("fuel"), "Variable fuel not found !");
    EXPECT_EQ(tree.findTablePath("curve", " / "), "DBW / Curve");
    // "dead" is a variable but no table, and the two searches are kept apart.
    EXPECT_FALSE(tree.findTablePath("dead"));

    EXPECT_EQ(helpScopeOf("DBW"), "\\DBW.xml");
    const InEdition vetrano(Edition::vetrano);
    EXPECT_EQ(helpScopeOf("DBW"), "\\vetrano_DBW.xml");
}

TEST(ConfigTree, FoldsNumberedHelpTitles) {
    // Numbers become 1 and the signs between them underscores, so that one help text serves all
    // cylinders or outputs. With false, only the first number is folded and the later ones stay:
    // 3-2.5 gives 1_2_5 instead of 1_1_1.
    EXPECT_EQ(itemTitle("Fuel trim cyl3-2.5"), "Fueltrimcyl1_1_1");
    EXPECT_EQ(itemTitle("Fuel trim cyl3-2.5", false), "Fueltrimcyl1_2_5");
    EXPECT_EQ(itemTitle("output4#2", false), "output1");
    EXPECT_EQ(itemTitle("output4#2"), "output1_1");
    // Slashes, commas and spaces are dropped without a replacement.
    EXPECT_EQ(itemTitle("a/b\\c, d"), "abcd");
}

TEST(ConfigTree, NamesWhatIsWrongInRules) {
    const TestDefinition definition("<variables><symbol name=\"v\" storage=\"ubyte\"/></variables>", R"(
        <item name="i"><paramblock name="p"><param name="A" variable="v"/><param name="B" variable="gone"/>
        <rule arg2="A" cond2="GT" atrgt41="C" action="gray"/>
        <rule type="var" arg1="v" cond1="true" atrgt3="B" atrgt7="C"/></paramblock></item>)");
    const auto& rules = definition.page("i", "p").rules;
    ASSERT_EQ(rules.size(), 2u);
    // Arguments are gathered in order without gaps, so a lone arg2 becomes the first one. The far
    // too high atrgt41 is not read as a target at all.
    EXPECT_EQ(rules[0].arguments.at(0).text, "A");
    EXPECT_EQ(rules[0].action, eRuleAction::gray);
    EXPECT_THAT(rules[0].targets, IsEmpty());
    EXPECT_TRUE(rules[1].isVar);
    EXPECT_THAT(rules[1].targets, ElementsAre("B", "C"));
    // Target numbers in messages count the targets found: C stands in atrgt7 but is reported as
    // atrgt2. B passes as a target because its row exists, although its variable does not.
    EXPECT_THAT(definition.tree.definitionProblems(),
                ElementsAre("Variable B not found!", "Unknown condition GT", "Unknown action ",
                            "Error: Param block p. Target atrgt2 C not found in variable list!"));
}
