/*
 * Compares the open project with one saved to a file and checks the lines the comparison window
 * lists, how they follow edits, and that a comparison leaves the project itself alone. The fixture
 * saves the project and runs the compare command on that file, so a test begins with two equal
 * projects. Edits made through change() then set the open project apart, and lines() turns the
 * tree into texts that can be compared. In such a line the second part is the value of the open
 * project and the third that of the file, so "|6|4" means 6 here and 4 there.
 */
#include "UI/projects/projectCompareWindow.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/shell/commandTable.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>
#include <wx/treelist.h>

namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

// Sets up both sides of the comparison. The members are initialised before the constructor's body
// runs, so path already points into the test folder when the file is written. The checks in the
// constructor are EXPECT because ASSERT returns from its function, which a constructor does not
// allow.
struct ProjectComparator : testing::Test, TestClient {
    ProjectComparator() {
        start();
        // The user function and the four gears are set before the file is written, so they are in
        // both projects and make no difference by themselves.
        eUserFunctions(mainMemoryMap()).setFunctionName(5, "FAN");
        EXPECT_TRUE(eUserFunctions(mainMemoryMap()).insertOperator(5, 0, {.value = 90, .inUse = 1}));
        mainMemoryMap().setRawValueByName("numGears", 4);
        EXPECT_TRUE(writeProjectFile(mainMemoryMap(), path, false));
        user.chooses(path);
        run(Command::compareProject);
        // Looks for the window the command has opened. If there is none, window stays null.
        for (eChildFrame* child : frame().area().children())
            if (child->kind() == eChildKind::projectComparator)
                window = dynamic_cast<eProjectCompare*>(child);
    }

    // Edits the open project through editMap and then lets the event loop run, since the window
    // updates its list in answer to the edit.
    void change(const std::function<void(eMemoryMap&)>& edit) {
        EXPECT_TRUE(editMap(mainMemoryMap(), "Edit", [&](EcuSender&) { edit(mainMemoryMap()); }));
        settle();
    }

    wxTreeListCtrl& list() { return *findAll<wxTreeListCtrl>(*window).at(0); }

    // Walks the tree depth first, so each heading is followed by its own rows, folded or not. A
    // heading has no values and reads "Tables||".
    std::vector<std::string> lines() {
        std::vector<std::string> texts;
        for (auto item = list().GetFirstItem(); item.IsOk(); item = list().GetNextItem(item))
            texts.push_back((list().GetItemText(item) + "|" + list().GetItemText(item, 1) + "|" +
                             list().GetItemText(item, 2))
                                .utf8_string());
        return texts;
    }

    TestUser user;
    const wxString path = folder.path("other.qorn3");
    eProjectCompare* window = nullptr;
};

TEST_F(ProjectComparator, ListsEachKindOfDifferenceAndFollowsEdits) {
    ASSERT_TRUE(window);
    EXPECT_EQ(window->GetTitle(), "Project comparator: " + documentPaths().nameWithCar(path));
    EXPECT_THAT(lines(), ElementsAre("The projects are equal.||"));

    change([](eMemoryMap& map) {
        map.setRawValueByName("numGears", 6);
        // This switch and the checksums change too, yet "Variables" is expected to hold one line
        // only, that of the gears.
        map.setRawValueByName("passwdEnabled", 1);
        map.updateChecksums();
        eMemoryMapTblEntry& table = *map.getTable("veTable");
        // Adds 10 to one cell, which gives a line for the table with its count and below it a line
        // for the cell, named by its place on the axes.
        table.setRawCell(2, 1, table.getRawCell(2, 1) + 10);
        map.userNames.setUserName(0, "Pump");
        // It moves the operator of function 6 in the pool, which is no difference.
        EXPECT_TRUE(eUserFunctions(map).insertOperator(0, 0, {.value = 7, .inUse = 1, .operation = 2}));
    });
    EXPECT_THAT(lines(),
                ElementsAre("Variables||", EndsWith("|6|4"), "Tables||", HasSubstr("|1 of 320 cells differ|"),
                            HasSubstr("40 kPa, 800 RPM|"), "User functions||", HasSubstr("Fn 1|"),
                            "User names||", EndsWith("|Pump|")));

    // The gears were the only line under "Variables", so the heading goes with them: nine lines
    // become seven and the list starts with "Tables".
    change([](eMemoryMap& map) { map.setRawValueByName("numGears", 4); });
    EXPECT_EQ(lines().size(), 7u);
    EXPECT_EQ(lines().front(), "Tables||");
}

TEST_F(ProjectComparator, NamesWhatThisFirmwareLacks) {
    // Written over the file at path, so the file holds a protection setting that the definitions
    // switched to next do not know.
    mainMemoryMap().setRawValueByName("protFuelEnable", 1);
    ASSERT_TRUE(writeProjectFile(mainMemoryMap(), path, false));
    ASSERT_TRUE(frame().definitions().switchTo(3070));
    user.chooses(path);
    run(Command::compareProject);
    settle();
    // Fetched anew after the switch of definitions, instead of relying on the pointer from the
    // constructor.
    window = dynamic_cast<eProjectCompare*>(frame().area().children().front());
    ASSERT_TRUE(window);
    const auto found = lines();
    // The parameter exists on one side only, so it is listed by its path with no values, under a
    // heading at the very end.
    EXPECT_EQ(found.at(found.size() - 2), "Lacking in this firmware||");
    EXPECT_EQ(found.back(), "Engine protection/Fuel pressure/Protection||");
}

TEST_F(ProjectComparator, TheCommandAlwaysAsksForAFile) {
    mainMemoryMap().setRawValueByName("numGears", 6);
    // A comparison is already open from the constructor. Each run still has to ask for a file, and
    // the same window then has to show the new one.
    for (const char* name : {"second.qorn3", "third.qorn3"}) {
        const wxString file = folder.path(name);
        ASSERT_TRUE(writeProjectFile(mainMemoryMap(), file, false));
        user.chooses(file);
        run(Command::compareProject);
        EXPECT_TRUE(window->IsShown());
        EXPECT_TRUE(window->GetTitle().EndsWith(documentPaths().nameWithCar(file))) << window->GetTitle();
    }
}

TEST_F(ProjectComparator, KeysFoldItsRows) {
    change([](eMemoryMap& map) { map.getTable("veTable")->setRawCell(2, 1, 7); });
    // The first item is the heading "Tables", and its first child is the changed table, which has
    // a row for the cell to fold.
    const wxTreeListItem table = list().GetFirstChild(list().GetFirstItem());
    list().Select(table);
    // The list is a compound control, so the focus goes to the view inside it, which handles the
    // keys.
    list().GetView()->SetFocus();
    // Each key starts from the state the one before left: Right opens, Left folds, and Return does
    // either in turn.
    for (const auto& [key, isOpen] :
         {std::pair{WXK_RIGHT, true}, {WXK_LEFT, false}, {WXK_RETURN, true}, {WXK_RETURN, false}}) {
        pressKey(key);
        EXPECT_EQ(list().IsExpanded(table), isOpen) << key;
    }
}

TEST_F(ProjectComparator, ComparesSurfacesAndReadsTheComment) {
    change([](eMemoryMap& map) { // all tables over this axis keep their surface
        // Moves one point of the axis from 40 to 43 kPa. Only the axis may be listed, with 1 of 16
        // cells, and none of the tables that lie over it.
        map.getTable("mapBins")->setRawCell(2, 0, 43);
        std::ranges::copy(std::string("Stage 2"), map.getTable("commentData")->bytes().begin());
    });
    EXPECT_THAT(lines(), ElementsAre("Tables||", HasSubstr("|1 of 16 cells differ|"),
                                     HasSubstr("|43 kPa|40 kPa"), "Project comment|Stage 2|"));
}

TEST_F(ProjectComparator, KeepsWhatItShowsAfterABadFileAndLeavesTheProjectAlone) {
    change([](eMemoryMap& map) { map.userNames.setUserName(0, "Pump"); });
    user.answers(wxOK);
    // A file that is no project gives false and a message. The window must remain usable, as the
    // good file is opened in it next.
    EXPECT_FALSE(window->openFile(folder.write("bad.qorn3", "no project")));
    EXPECT_EQ(user.messages().back(), localizedText(Text::notAProject));
    EXPECT_TRUE(window->openFile(path));
    EXPECT_THAT(lines(), ElementsAre("User names||", EndsWith("|Pump|")));
    // The renamed slot is still an unsaved change, and the empty title shows that the compared
    // file has not become the project's own.
    EXPECT_FALSE(mainMemoryMap().home.isSafe());
    EXPECT_EQ(mainMemoryMap().home.title(), "");
}

} // namespace
