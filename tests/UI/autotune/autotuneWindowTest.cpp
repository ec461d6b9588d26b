/*
 * Checks what the user sees of an autotune run: no window when the run has no result, and a mark
 * in the table being tuned. The shared autotune record links the two sides, as the test publishes
 * a selection there and the table windows pick it up when they update.
 */
#include "Application/autotune/autotuneRecord.h"
#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "UI/autotune/autotuneCommands.h"
#include "UI/explorer/windowOpener.h"
#include "UI/tables/tableWindow3D.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

TEST(AutotuneWindow, ComesWithResultsOnly) {
    TestUser user;
    TestClient client;
    client.start();
    // Ten empty frames give autotune something to read but nothing to tune by.
    frameStore().record(std::vector<eLogFrame>(10));
    for (const int answer : {wxID_CANCEL, wxID_OK}) {
        // The reaction is set up first, because runAutotune returns only after its dialog is
        // closed.
        user.works([=](wxDialog& dialog) { press(dialog, answer); });
        if (answer == wxID_OK) user.answers(wxOK); // to the reason
        runAutotune(&client.frame());
        EXPECT_FALSE(windowOpener().find({.kind = eChildKind::autotune}));
    }
}

TEST(AutotuneWindow, ItsSelectionIsMarkedInTheTableThatItTunes) {
    class Window : public eChildTable3D {
    public:
        using eChildTable3D::eChildTable3D;
        bool hasMark() {
            // The mark follows the record on an update, so one is made before looking.
            update();
            return m_table.pointedAt.has_value();
        }
    };
    TestClient client;
    client.start();
    const auto open = [&](const char* name, const char* table) {
        return openChild<Window>(client.frame().area(), *configTree().findParamBlock("Fueling", name),
                                 *mainMemoryMap().getTable(table));
    };
    Window *first = open("VE table 1", "veTable"), *second = open("VE table 2", "veTable2");
    open("IAT correction", "fuelIATCorr"); // the active one
    eAutotuneRecord& record = autotuneRecord();
    for (const int number : {2, 1}) {
        // The number decides which of the two windows shows the mark, though neither is active.
        record.veTableNumber = number;
        (void)record.runFromLog(liveData(), mainMemoryMap(), configTree());
        record.publishedSelection = CellRange{{2, 3}, {4, 5}};
        EXPECT_EQ(first->hasMark(), number == 1);
        EXPECT_EQ(second->hasMark(), number == 2);
        record.publishedSelection.reset();
        EXPECT_FALSE(first->hasMark() || second->hasMark());
    }
}
