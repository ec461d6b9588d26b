/*
 * Exports parts of one project and takes them into another, checking what is offered, what is
 * replaced, what is refused and what follows along. The fixture holds an open project with the
 * delivered definition and another whose values are all changed. A selection goes from the other
 * project into a partial file, is read back as an import source and is then applied, often with a
 * smaller selection than the file holds. A refused import must leave values and undo history
 * alone, and one undo takes back a whole import.
 */
#include "Project/files/selectedDataTransfer.h"

#include "Application/liveData/logMap.h"
#include "Application/tables/axisRules.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/texts/textNames.h"
#include "Project/changedProject.h"
#include "Simulator/calibration.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gmock/gmock.h>

namespace {

using testing::Contains;
using testing::ElementsAre;

class SelectedData : public testing::Test {
protected:
    /// Exports the selection from a project in which everything is different, and reads it for an import.
    std::unique_ptr<ImportSource> sourceWith(const ProjectSelection& selection) {
        const wxString path = foundation.folder.path("part.qorn3part");
        EXPECT_TRUE(writePartialProjectFile(other, selection, path));
        auto source = readImportSource(path, map);
        EXPECT_TRUE(source) << source.error();
        // The result owns the source, so it is moved out to the caller.
        return std::move(*source);
    }
    /// The same with the axes, as the export command does.
    std::unique_ptr<ImportSource> sourceWithTable(const wxString& table) {
        ProjectSelection selection{.tables = {table}};
        // The axes are those that the other project uses at present, so its settings must be in
        // place before this call.
        addAxes(other, delivered.tree, selection);
        return sourceWith(selection);
    }
    Result<wxString> take(ImportSource& source, const ProjectSelection& selection) {
        return applySelectedData(map, delivered.tree, source, selection);
    }

    static void addOperators(eMemoryMap& map, int function, int count) {
        eUserFunctions functions(map);
        for (int i = 0; i < count; ++i)
            ASSERT_TRUE(
                functions.insertOperator(function, i % 2, {.value = std::int16_t(100 * function + i)}));
    }

    TestFoundation foundation;
    TestDefinition delivered;
    // A second name for the map within the definition, which must therefore be declared before it.
    eMemoryMap& map = delivered.map;
    eMemoryMap other{[] {
        eMemoryMap changed;
        loadDelivered(changed);
        changeEverything(changed);
        return changed;
    }()};
};

TEST_F(SelectedData, OnlyWhatTheUserTookIsReplaced) {
    const eMemoryMapTblEntry& table = *map.getTable("veTable");
    // The file gets the x axis but not the y axis, so that both cases can be seen with one table.
    ProjectSelection exported{.variables = {"rpmLimit", "numCylinders"}, .tables = {"veTable", table.xBins}};
    const auto source = sourceWith(exported);
    EXPECT_EQ(source->content.variables, exported.variables);
    EXPECT_EQ(source->content.tables, exported.tables);

    const eMemoryMap before(map);
    // The selection names no axis, and it has a name that the file lacks, which is passed over
    // without an error.
    ASSERT_TRUE(take(*source, {.variables = {"rpmLimit", "numCylinders", "unknown"}, .tables = {"veTable"}}));
    EXPECT_EQ(map.getRawValueByName("rpmLimit"), other.getRawValueByName("rpmLimit"));
    EXPECT_EQ(map.getRawValueByName("numCylinders"), before.getRawValueByName("numCylinders"))
        << "their firing order is missing";
    const auto sameBytes = [&](const wxString& name, const eMemoryMap& as) {
        return std::ranges::equal(map.getTable(name)->bytes(), as.getTable(name)->bytes());
    };
    EXPECT_TRUE(sameBytes("veTable", other));
    EXPECT_TRUE(sameBytes(table.xBins, other)) << "an axis in the file comes along";
    EXPECT_TRUE(sameBytes(table.yBins, before)) << "one that it lacks stays";

    // One step must bring back the values, the table and its axis together.
    ASSERT_TRUE(map.undo.undo());
    EXPECT_EQ(map.variablesImage, before.variablesImage);
    EXPECT_EQ(map.tablesImage, before.tablesImage);
}

TEST_F(SelectedData, FunctionsComeWithTheirOperatorsOrNotAtAll) {
    // Clears the changed functions first, so that the 20 operators of function 2 are the only ones
    // to export.
    other.setDefaults();
    addOperators(other, 2, 20);
    eUserFunctions(other).setFunctionName(2, "PUMP2");
    const auto source = sourceWith({.functions = {2}});
    EXPECT_THAT(source->content.functions, ElementsAre(2));

    // These 15 and the 20 from the file are 35 together, more than there is room for.
    addOperators(map, 0, 15);
    const eMemoryMap before(map);
    const auto refused = take(*source, {.variables = {"rpmLimit"}, .functions = {2}});
    ASSERT_FALSE(refused);
    EXPECT_EQ(refused.error(), localizedText(Text::selectedFunctionsNeedMoreOperators));
    // The limit was to be taken in the same step, and it must not arrive when the functions
    // cannot.
    EXPECT_EQ(map.variablesImage, before.variablesImage);
    EXPECT_FALSE(map.undo.canUndo());

    eUserFunctions functions(map);
    functions.removeAllOperators(0);
    // Function 2 loses its own 15 operators to the import, so they need no room. What counts is 12
    // of function 5 and 20 new ones, and these 32 fit.
    addOperators(map, 2, 15); // are replaced
    addOperators(map, 5, 12);
    ASSERT_TRUE(take(*source, {.functions = {2}}));
    // The label counts from one, so function 2 is shown as the third.
    EXPECT_EQ(functions.functionLabel(2), "Fn 3 (PUMP2)");
    ASSERT_EQ(functions.operatorCount(2), 20);
    EXPECT_EQ(functions.operatorAt(2, 19).value, 219);
    EXPECT_EQ(functions.orGroupOf(2, 19), 1);
    // The functions behind the replaced one must keep their own operators, although its number
    // grew from 15 to 20.
    EXPECT_EQ(functions.operatorAt(5, 11).value, 511);
}

TEST_F(SelectedData, OnlyProjectsCanBeImported) {
    // The first two are no project at all, while the third has the right form but a version that
    // is too old, and so gets another message.
    const std::pair<const char*, Text> files[] = {
        {"", Text::notAProjectOrPartialProject},
        {"<project version='3.075'><variables/></project>", Text::notAProjectOrPartialProject},
        {"<project version='2.156'><variables/><tables/></project>", Text::importSourceNotLoaded},
    };
    for (const auto& [content, text] : files) {
        const auto source = readImportSource(foundation.folder.write("part.qorn3part", content), map);
        ASSERT_FALSE(source) << content;
        EXPECT_EQ(source.error(), localizedText(text));
    }
    const auto odd =
        readImportSource(foundation.folder.write(
                             "odd.qorn3part", "<project version='3.075'><variables/><tables/><userFunctions>"
                                              "<function id='12'/><function id='x'/><function id='11'/>"
                                              "</userFunctions></project>"),
                         map);
    ASSERT_TRUE(odd);
    // Ids end at 11, so 12 is dropped, as is one that is no number. The rest of the file stays
    // usable.
    EXPECT_THAT((*odd)->content.functions, ElementsAre(11));
}

TEST_F(SelectedData, WhatTheFileDoesNotBringWholeIsNotOffered) {
    foundation.folder.write(
        "cut.qorn3part",
        "<project version='3.075'><variables><symbol name='RPMLIMIT' value='70000'/>"
        "<symbol name='numCylinders' value='99'/><symbol name='numTeeth' value='36'/></variables>"
        "<tables><symbol name='veTable' width='16' height='20' data='1'/></tables></project>");
    const auto source = readImportSource(foundation.folder.path("cut.qorn3part"), map);
    ASSERT_TRUE(source);
    // Values that do not fit their setting are left out, even though the first name is found in
    // other letters. The table brings one cell of its 320 and is not offered in part.
    EXPECT_THAT((*source)->content.variables, ElementsAre("numTeeth"));
    EXPECT_THAT((*source)->content.tables, ElementsAre());
}

TEST_F(SelectedData, OtherTablesOverAnImportedAxisKeepTheirSurfaces) {
    other.setDefaults();
    for (int x = 0; x < 16; ++x) {
        // The new axis rises from 30 to 180 in steps of 10.
        other.getTable("mapBins")->setRawCell(x, 0, 30 + 10 * x);
        // Gives the open project's other table a slope along the shared axis, so that cells left
        // in place under moved axis values could show as a different reading.
        map.getTable("ignTable")->setRawCell(x, 10, 10 * x);
    }
    const auto source = sourceWithTable("veTable");
    const double before = Calibration(map).table("ignTable", 100, 3000);
    ASSERT_TRUE(take(*source, {.tables = {"veTable"}}));
    EXPECT_EQ(map.getTable("mapBins")->getRawCell(15, 0), 180);
    // Its cells are worked out anew for the new axis, so the reading at the same point stays, but
    // for rounding.
    EXPECT_NEAR(Calibration(map).table("ignTable", 100, 3000), before, 0.5);
    EXPECT_TRUE(std::ranges::equal(map.getTable("veTable")->bytes(), other.getTable("veTable")->bytes()))
        << "what comes with its axis stays as it is";
}

TEST_F(SelectedData, ATableComesWithTheAxesInUse) {
    // With this setting the table's x axis is the one of throttle positions, and the open project
    // is still set otherwise.
    other.setRawValueByName("fuelingType", 1);
    const auto source = sourceWithTable("veTable");
    EXPECT_EQ(source->content.tables, (std::set<wxString>{"veTable", "tpsBins", "rpmBins"}));
    // The setting that chooses the axis is not offered as one that the user could take.
    EXPECT_TRUE(source->content.variables.empty());

    const auto refused = take(*source, {.tables = {"veTable"}});
    ASSERT_FALSE(refused) << "throttle positions are no pressures";
    EXPECT_THAT(refused.error().utf8_string(), testing::HasSubstr("Fueling type"));
    // A refusal leaves no empty step in the undo history.
    EXPECT_EQ(map.undo.stepCount(), 0);

    // This selection is made by hand, without the help of addAxes. The axis in the file is enough
    // to see that it does not fit.
    const auto silent = sourceWith({.tables = {"veTable", "tpsBins"}});
    EXPECT_FALSE(take(*silent, {.tables = {"veTable"}})) << "its axis tells";

    // With this value the open project accepts the same source, and the axis comes along although
    // it was not selected.
    map.setRawValueByName("fuelingType", 2);
    ASSERT_TRUE(take(*source, {.tables = {"veTable"}}));
    EXPECT_TRUE(std::ranges::equal(map.getTable("tpsBins")->bytes(), other.getTable("tpsBins")->bytes()));
}

TEST_F(SelectedData, EveryTableArrivesWithItsCellsWhateverItsAxesMeasure) {
    ProjectSelection all;
    for (const eParamBlock* node : delivered.tree.collectTableNodes()) {
        all.tables.insert(node->variable);
        // Both projects must agree on the settings that choose axes, or tables with an axis of
        // another kind would be refused as above.
        for (const wxString& variable : axisVariables(*node)) // as a file does, before any table is shown
            map.setRawValueByName(variable, other.getRawValueByName(variable));
    }
    // Changed axes need not rise, and an import needs axes that can be used.
    for (eMemoryMapTblEntry& table : other.tables())
        if (table.isAxis) table.restoreDefaults(); // they rise
    // Copied before the axes are added, so that the file holds axes which the selection below does
    // not name by itself.
    const auto tables = all.tables;
    addAxes(other, delivered.tree, all);
    ASSERT_TRUE(take(*sourceWith(all), {.tables = tables}));
    for (const wxString& table : tables)
        EXPECT_TRUE(std::ranges::equal(map.getTable(table)->bytes(), other.getTable(table)->bytes()))
            << table;
}

TEST_F(SelectedData, WhatDependsOnATakenValueFollowsIt) {
    other.setDefaults();
    other.setRawValueByName("primTrigerType", 3);
    other.getTable("engineTorqueNm")->setRawCell(3, 4, 860);
    const auto source = sourceWith({.variables = {"primTrigerType"}, .tables = {"engineTorqueNm"}});
    // A value that the imported trigger must overrule, or the 60 below would prove nothing.
    map.setRawValueByName("numTeeth", 36);
    ASSERT_TRUE(take(*source, {.variables = {"primTrigerType"}, .tables = {"engineTorqueNm"}}));
    // None of these three was selected. The number of teeth follows the trigger, and the other two
    // follow the highest torque in the table: 860 becomes 8600.
    EXPECT_EQ(map.getRawValueByName("numTeeth"), 60);
    EXPECT_EQ(map.getRawValueByName("dsgMaxEngineTorque"), 8600);
    EXPECT_EQ(map.getRawValueByName("maxEngineTrqNmINV"), 7);
}

TEST_F(SelectedData, AnOldTriggerAngleIsConvertedForTheTriggerThatItGets) {
    constexpr int renix = 20, plain = 0;
    const struct {
        const char* variables; ///< of the file, beside the angle
        int trigger;           ///< of the open project
        bool takesTrigger;
        int angle;
    } cases[] = {
        {"", renix, false, 57},
        {"", plain, false, 40},
        {"<symbol name='primTrigerType' value='20'/>", plain, false, 40},
        {"<symbol name='primTrigerType' value='20'/>", plain, true, 57},
    };
    for (const auto& [variables, trigger, takesTrigger, angle] : cases) {
        // Set in each round, since an earlier import may have left another trigger.
        map.setRawValueByName("primTrigerType", trigger);
        const auto source =
            readImportSource(foundation.folder.write(
                                 "old.qorn3part", std::string("<project version='3.070'><variables><symbol "
                                                              "name='triggerAngle' value='40'/>") +
                                                      variables + "</variables><tables/></project>"),
                             map);
        ASSERT_TRUE(source) << source.error();
        ProjectSelection selection{.variables = {"triggerAngle"}};
        if (takesTrigger) selection.variables.insert("primTrigerType");
        const auto notice = take(**source, selection);
        ASSERT_TRUE(notice) << notice.error();
        EXPECT_EQ(map.getRawValueByName("triggerAngle"), angle) << variables;
        // The user is told just when the angle was raised.
        EXPECT_EQ(*notice, angle == 40 ? wxString() : localizedText(Text::renixTriggerAngleRaised));
    }
}

TEST_F(SelectedData, AFunctionNamesTheOthersThatItReads) {
    eLogMap channels;
    ASSERT_TRUE(channels.parseXMLFile(foundation.program.liveDefinition(3075)));
    const auto idOf = [&](const char* channel) {
        return std::uint32_t(channels.getChannelId(channels.findChannelIndex(channel)));
    };
    other.setDefaults();
    // Inputs that a function compares: one plain channel and the outputs of two other functions.
    for (const char* channel : {"RPM", "fn5", "fn12"})
        ASSERT_TRUE(eUserFunctions(other).insertOperator(2, 0, {.channel = idOf(channel)}));
    // With a logical operation the value is itself the id of a channel, so fn7 is read through the
    // value and not through the channel.
    ASSERT_TRUE(eUserFunctions(other).insertOperator(
        2, 0, {.value = std::int16_t(idOf("fn7")), .operation = int(UserOperation::logicalOr)}));
    const auto source = sourceWith({.functions = {2, 11}});
    // The channels count from one and the functions from zero: fn5 and fn7 are 4 and 6. The
    // function behind fn12 is 11, which is taken along and so not missing, and RPM belongs to no
    // function.
    EXPECT_THAT(functionsLeftBehind(*source, {.functions = {2, 11}}, channels), ElementsAre(4, 6));
    EXPECT_THAT(functionsLeftBehind(*source, {.functions = {11}}, channels), ElementsAre());
}

TEST_F(SelectedData, ASettingAndTheFunctionThatItListensToGoTogether) {
    eLogMap channels;
    ASSERT_TRUE(channels.parseXMLFile(foundation.program.liveDefinition(3075)));
    // The input's number for the third function, which has the id 2.
    constexpr int thirdFunction = 22;
    other.setRawValueByName("nitrousInput", thirdFunction);
    map.setRawValueByName("nitrousInput", thirdFunction);
    const auto source = sourceWith({.variables = {"nitrousInput"}});
    // Taking the setting alone would leave it listening to whatever function 2 does in the open
    // project, so that function is named.
    EXPECT_THAT(functionsLeftBehind(*source, {.variables = {"nitrousInput"}}, channels), ElementsAre(2));
    // The other direction: replacing function 2 alone changes what a setting of the open project
    // listens to.
    EXPECT_THAT(settingsOfReplacedFunctions(map, {.functions = {2}}), ElementsAre("nitrousInput"));
    // Taken together they fit each other, and neither question has anything left to name.
    const ProjectSelection both{.variables = {"nitrousInput"}, .functions = {2}};
    EXPECT_THAT(functionsLeftBehind(*source, both, channels), ElementsAre());
    EXPECT_THAT(settingsOfReplacedFunctions(map, both), ElementsAre());
}

} // namespace
