/*
 * Checks the explorer's search and the windows that its entries open, against the delivered
 * configuration and log definitions. The fixture builds flat records from both, and its helpers
 * turn the indexes that a search returns into paths, so that expectations read as places. The
 * later tests follow a record to its window subject, to the names stored in layout files and back
 * again. Records are a snapshot: after settings change, they have to be built anew.
 */
#include "Application/configTree/explorerSearch.h"
#include "Application/configTree/windowTitles.h"
#include "Application/liveData/logMap.h"
#include "Application/userLogic/userFunctions.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"
#include "support/common/paths.h"

#include <gmock/gmock.h>

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

class Explorer : public testing::Test {
protected:
    void SetUp() override {
        const auto loaded = liveMap.parseXMLFile(sourceFolder() + "/data/XML/log/version3_075.xml");
        ASSERT_TRUE(loaded) << loaded.error();
        // The log map has to be parsed by now, because the records take their gauges from it.
        records.build(definition.tree, liveMap);
    }

    int indexOf(const wxString& path) const {
        for (std::size_t i = 0; i < records.all().size(); ++i)
            if (records.pathOf(static_cast<int>(i)) == path) return static_cast<int>(i);
        // -1 is no valid index, so tests can ask for a record's absence as well.
        return -1;
    }

    std::vector<wxString> shownBy(const wxString& text) const {
        return pathsOf(searchExplorer(records, text).shown);
    }
    std::vector<wxString> pathsOf(const std::vector<int>& indexes) const {
        std::vector<wxString> paths;
        for (const int index : indexes)
            paths.push_back(records.pathOf(index));
        return paths;
    }
    wxString bestFor(const wxString& text) const {
        // A negative selection means that nothing fits; it must not reach pathOf.
        const int selected = searchExplorer(records, text).selected;
        return selected < 0 ? wxString() : records.pathOf(selected);
    }

    TestFoundation foundation;
    TestDefinition definition;
    eLogMap liveMap;
    ExplorerRecords records;
};

} // namespace

TEST_F(Explorer, PrefersWordsInTheOrderOfThePath) {
    EXPECT_EQ(bestFor("ve table 2"), "Fueling/VE/VE table 2");
    // Both the group and the table in it match, and the table wins because it can be opened.
    EXPECT_EQ(bestFor("lambda target"), "Fueling/Lambda target/Lambda target 1") << "Enter opens it";
    EXPECT_EQ(bestFor("idle target"), "Idle/Target/Idle target");
    EXPECT_EQ(bestFor("boost target"), "Boost/Boost target 1");
    EXPECT_EQ(bestFor("dwell"), "Ignition/Coils/Coil dwell table");
    EXPECT_EQ(bestFor("fan"), "Outputs/Coolant fan");
    EXPECT_EQ(bestFor("  BOOST "), "Boost");
    EXPECT_EQ(bestFor("xyzzy"), "");
    EXPECT_THAT(shownBy("xyzzy"), IsEmpty());
    // Blank text is no filter: all records are shown, and nothing is unfolded for the user.
    EXPECT_EQ(searchExplorer(records, " ").shown.size(), records.all().size());
    EXPECT_THAT(searchExplorer(records, "").expanded, IsEmpty());
}

TEST_F(Explorer, FindsPagesByTheirRows) {
    // Neither page has these words in its name; they are found through their parameter rows.
    const auto shown = shownBy("injector flow");
    EXPECT_THAT(shown, Contains("Fueling/Injectors/Parameters"));
    EXPECT_THAT(shown, Contains("Fueling/Staged injection"));
    EXPECT_THAT(shown, Not(Contains("Ignition/Firing order")));

    const ExplorerView view = searchExplorer(records, "wideband");
    EXPECT_EQ(records.pathOf(view.selected), "Sensors and inputs/Lambda sensor/Parameters");
    // The groups above the selected page have to be unfolded for it to be seen, the outermost
    // first.
    EXPECT_THAT(pathsOf(view.expanded),
                ElementsAre("Sensors and inputs", "Sensors and inputs/Lambda sensor"));
}

TEST_F(Explorer, KnowsTheWordsOfEverydayLife) {
    // These words mostly don't occur in the paths, so the cases pin down synonyms and their
    // ranking. A change that helps one phrase can easily push another from the first place.
    const std::pair<const char*, const char*> cases[] = {
        {"oxygen sensor", "Sensors and inputs/Lambda sensor/Parameters"},
        {"injector size", "Fueling/Injectors/Parameters"},
        {"engine size", "Fueling/General"},
        {"idle speed", "Idle/Target/Idle target"},
        {"cold start", "Engine start/Cranking"},
        {"coolant temperature sensor", "Sensors and inputs/Temperature/CLT sensor"},
        {"ignition timing", "Ignition/Ignition angle/Ignition table 1"},
        {"fuel pump", "Outputs/Fuel pump"},
        {"nos", "Nitrous"},
        {"rev limit", "Ignition/Rev limiters"},
        {"turbo pressure", "Boost/Boost target 1"},
        {"fuel mixture", "Fueling/Lambda target"},
        {"spark advance", "Ignition/Ignition angle/Ignition table 1"},
        {"warning light", "Engine protection/Check engine light"},
        {"rpm limit", "Ignition/Rev limiters"},
        {"crank sensor", "Sensors and inputs/Digital inputs/Primary trigger"},
        {"tps", "Sensors and inputs/Throttle and pedal/Throttle position"},
        {"engine temperature", "Sensors and inputs/Temperature/CLT sensor"},
        {"misfire", "Log/Errors and cuts"},
    };
    for (const auto& [words, place] : cases)
        EXPECT_TRUE(bestFor(words).StartsWith(place)) << words << " finds " << bestFor(words);
}

TEST_F(Explorer, LeavesOutWhatTheUserDoesNotNeed) {
    EXPECT_EQ(indexOf("Other/Debug variables"), -1);
    EXPECT_NE(indexOf("Knock sensors"), -1);
    foundation.settings.setValue(Option::availableStrategyKS, 0);
    foundation.settings.setValue(Option::availableStrategyEP, 0);
    // The options take effect with this build. Switching off the knock strategy removes its item,
    // whereas engine protection stays in the list although its option is off as well.
    records.build(definition.tree, liveMap);
    EXPECT_EQ(indexOf("Knock sensors"), -1);
    EXPECT_NE(indexOf("Engine protection"), -1);

    // With false the records leave out the configuration and begin with the log, while the gauges
    // are still there.
    records.build(definition.tree, liveMap, false);
    EXPECT_EQ(records[0].label, "Log");
    EXPECT_NE(indexOf("Gauges/RPM"), -1);
}

TEST_F(Explorer, LabelsUserFunctionsByTheirNames) {
    const int third = indexOf("Functions/Fn 3");
    ASSERT_NE(third, -1);
    eUserFunctions functions(definition.map);
    // Functions count from 0 here but from 1 in the labels, so index 2 is "Fn 3".
    functions.setFunctionName(2, "FAN");
    // Gives the records whose labels changed, so a caller can redraw just those. A second call
    // without a new name gives none.
    EXPECT_THAT(records.refreshFunctionLabels(functions), ElementsAre(third));
    EXPECT_THAT(records.refreshFunctionLabels(functions), IsEmpty());
    // The function's name becomes part of the path and can be searched for, regardless of case.
    EXPECT_EQ(records.pathOf(searchExplorer(records, "(fan)").selected), "Functions/Fn 3 (FAN)");
}

TEST_F(Explorer, FindsEveryWindowOfALayoutFileAgain) {
    int windows = 0;
    for (const ExplorerRecord& record : records.all()) {
        const auto subject = subjectOf(record, definition.map);
        // Records that open no window, such as mere groups, have no subject.
        if (!subject) continue;
        // The way there and back must end at the same subject, or a stored desktop would lose the
        // window or open a different one.
        const SavedName saved = savedNameOf(*subject, definition.tree, liveMap);
        EXPECT_EQ(findSavedWindow(saved, definition.tree, definition.map, liveMap), subject)
            << saved.name << ", " << saved.key;
        ++windows;
    }
    // Keeps the loop from passing on an empty or badly shrunken list.
    EXPECT_GT(windows, 400);
}

TEST_F(Explorer, FindsWindowsThatStoredDesktopsNameByAnOlderLabel) {
    const auto subject =
        findSavedWindow({"Injector opening time", "Fueling"}, definition.tree, definition.map, liveMap);
    ASSERT_TRUE(subject);
    // The label has changed since, so the test identifies the page by its variable.
    EXPECT_EQ(subject->node->variable, "injOpeningTimeTbl");
}

TEST_F(Explorer, OpensNothingThatALayoutFileMakesUp) {
    // Each pair is wrong in its own way, such as a number out of range, no number at all, or a
    // real page under the wrong item: "VE table 1" belongs to Fueling, not Ignition. Such a pair
    // must give no window, rather than the nearest match.
    const SavedName madeUp[] = {{"GAUGE", "zero"},       {"RTLOG", "Custom 4"}, {"RTLOG", "Custom x"},
                                {"LOGGRAPH", "0"},       {"LOGGRAPH", ""},      {"Scatter", "2"},
                                {"Autotune", "Fueling"}, {"Fn 1", "Functions"}, {"VE table 1", "Ignition"}};
    for (const SavedName& saved : madeUp)
        EXPECT_FALSE(findSavedWindow(saved, definition.tree, definition.map, liveMap))
            << saved.name << saved.key;
}

TEST_F(Explorer, TitlesWindowsByWhatTheyShow) {
    // A table's title begins with its group and ends with its unit; a page directly below the item
    // begins with the item's name.
    EXPECT_EQ(windowTitle(definition.page("Fueling", "VE table 1"), definition.map), "VE - VE table 1 [%]");
    EXPECT_EQ(windowTitle(definition.page("Fueling", "Fueling general"), definition.map),
              "Fueling - Fueling general");
    EXPECT_EQ(toolTitle({.kind = eChildKind::graphLog, .number = 2}), "Graph log 2");
    // A tool with a name is titled by it alone, and its number is not shown.
    EXPECT_EQ(toolTitle({.kind = eChildKind::gauge, .number = 7, .name = "RPM"}), "RPM");
}
