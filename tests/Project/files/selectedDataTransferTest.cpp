#include "Project/files/selectedDataTransfer.h"

#include "Application/userLogic/userFunctions.h"
#include "Foundation/texts/textNames.h"
#include "Project/changedProject.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gmock/gmock.h>

namespace {

using testing::Contains;
using testing::ElementsAre;

class SelectedData : public testing::Test {
protected:
    SelectedData() { loadDelivered(map); }

    /// Exports the selection from a project in which everything is different, and reads it for an import.
    std::unique_ptr<ImportSource> sourceWith(const ProjectSelection& selection) {
        const wxString path = foundation.folder.path("part.qorn3part");
        EXPECT_TRUE(writePartialProjectFile(other, selection, path));
        auto source = readImportSource(path, 3075);
        EXPECT_TRUE(source) << source.error();
        return std::move(*source);
    }

    static void addOperators(eMemoryMap& map, int function, int count) {
        eUserFunctions functions(map);
        for (int i = 0; i < count; ++i)
            ASSERT_TRUE(
                functions.insertOperator(function, i % 2, {.value = std::int16_t(100 * function + i)}));
    }

    TestFoundation foundation;
    eMemoryMap map;
    eMemoryMap other{[] {
        eMemoryMap changed;
        loadDelivered(changed);
        changeEverything(changed);
        return changed;
    }()};
};

TEST_F(SelectedData, OnlyWhatTheUserTookIsReplaced) {
    const eMemoryMapTblEntry& table = *map.getTable("veTable");
    ProjectSelection exported{.variables = {"rpmLimit", "numCylinders"}, .tables = {"veTable", table.xBins}};
    const auto source = sourceWith(exported);
    EXPECT_EQ(source->content.variables, exported.variables);
    EXPECT_EQ(source->content.tables, exported.tables);

    const eMemoryMap before(map);
    ASSERT_TRUE(
        applySelectedData(map, *source, {.variables = {"rpmLimit", "unknown"}, .tables = {"veTable"}}));
    EXPECT_EQ(map.getRawValueByName("rpmLimit"), other.getRawValueByName("rpmLimit"));
    EXPECT_EQ(map.getRawValueByName("numCylinders"), before.getRawValueByName("numCylinders"));
    const auto sameBytes = [&](const wxString& name, const eMemoryMap& as) {
        return std::ranges::equal(map.getTable(name)->bytes(), as.getTable(name)->bytes());
    };
    EXPECT_TRUE(sameBytes("veTable", other));
    EXPECT_TRUE(sameBytes(table.xBins, other)) << "an axis in the file comes along";
    EXPECT_TRUE(sameBytes(table.yBins, before)) << "one that it lacks stays";

    ASSERT_TRUE(map.undo.undo());
    EXPECT_EQ(map.variablesImage, before.variablesImage);
    EXPECT_EQ(map.tablesImage, before.tablesImage);
}

TEST_F(SelectedData, FunctionsComeWithTheirOperatorsOrNotAtAll) {
    other.setDefaults();
    addOperators(other, 2, 20);
    eUserFunctions(other).setFunctionName(2, "PUMP2");
    const auto source = sourceWith({.functions = {2}});
    EXPECT_THAT(source->content.functions, ElementsAre(2));

    addOperators(map, 0, 15);
    const eMemoryMap before(map);
    const auto refused = applySelectedData(map, *source, {.variables = {"rpmLimit"}, .functions = {2}});
    ASSERT_FALSE(refused);
    EXPECT_EQ(refused.error(), localizedText(Text::selectedFunctionsNeedMoreOperators));
    EXPECT_EQ(map.variablesImage, before.variablesImage);
    EXPECT_FALSE(map.undo.canUndo());

    eUserFunctions functions(map);
    functions.removeAllOperators(0);
    addOperators(map, 2, 15); // are replaced
    addOperators(map, 5, 12);
    ASSERT_TRUE(applySelectedData(map, *source, {.functions = {2}}));
    EXPECT_EQ(functions.functionLabel(2), "Fn 3 (PUMP2)");
    ASSERT_EQ(functions.operatorCount(2), 20);
    EXPECT_EQ(functions.operatorAt(2, 19).value, 219);
    EXPECT_EQ(functions.orGroupOf(2, 19), 1);
    EXPECT_EQ(functions.operatorAt(5, 11).value, 511);
}

TEST_F(SelectedData, OnlyProjectsCanBeImported) {
    const std::pair<const char*, Text> files[] = {
        {"", Text::notAProjectOrPartialProject},
        {"<project version='3.075'><variables/></project>", Text::notAProjectOrPartialProject},
        {"<project version='2.156'><variables/><tables/></project>", Text::importSourceNotLoaded},
    };
    for (const auto& [content, text] : files) {
        const auto source = readImportSource(foundation.folder.write("part.qorn3part", content), 3075);
        ASSERT_FALSE(source) << content;
        EXPECT_EQ(source.error(), localizedText(text));
    }
    const auto odd =
        readImportSource(foundation.folder.write(
                             "odd.qorn3part", "<project version='3.075'><variables/><tables/><userFunctions>"
                                              "<function id='12'/><function id='x'/><function id='11'/>"
                                              "</userFunctions></project>"),
                         3075);
    ASSERT_TRUE(odd);
    EXPECT_THAT((*odd)->content.functions, ElementsAre(11));
}

TEST_F(SelectedData, WhatTheFileDoesNotBringWholeIsNotOffered) {
    foundation.folder.write(
        "cut.qorn3part",
        "<project version='3.075'><variables><symbol name='RPMLIMIT' value='70000'/>"
        "<symbol name='numCylinders' value='99'/><symbol name='numTeeth' value='36'/></variables>"
        "<tables><symbol name='veTable' width='16' height='20' data='1'/></tables></project>");
    const auto source = readImportSource(foundation.folder.path("cut.qorn3part"), 3075);
    ASSERT_TRUE(source);
    EXPECT_THAT((*source)->content.variables, ElementsAre("numTeeth"));
    EXPECT_THAT((*source)->content.tables, ElementsAre());
}

} // namespace
