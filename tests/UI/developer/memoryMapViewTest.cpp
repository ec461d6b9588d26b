/*
 * Opens the memory map view in a running test client and switches it between variables, tables and
 * log structures, comparing the list with the live maps. Then it builds the files, first with the
 * view's tool and then with the command.
 */
#include "UI/developer/memoryMapView.h"

#include "Application/shell/commandTable.h"
#include "UI/childWindows/mdiArea.h"
#include "support/windows/controls.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>
#include <wx/listctrl.h>

namespace {

TEST(MemoryMapView, ListsTheDefinitionsAndBuildsWhereItIsTold) {
    TestClient client({.developer = true});
    client.start();
    client.run(Command::exportVariables);
    eChildFrame& view = *client.frame().area().activeChild();
    const auto& list = *findAll<wxListCtrl>(view).front();
    EXPECT_EQ(list.GetItemCount(), std::ssize(mainMemoryMap().variables()));

    useTool(view, "View tables");
    EXPECT_EQ(list.GetItemText(0, 12), wxString() << mainMemoryMap().tables()[0].width);
    useTool(view, "View log structures");
    EXPECT_EQ(list.GetColumnCount(), 12);
    // The channel's index serves as the row, so the list has to keep the order of the log map.
    EXPECT_EQ(list.GetItemText(liveLogMap().findChannelIndex("RPM"), 9), "15");

    // Only this one folder is set, so the tool writes the header alone.
    ASSERT_TRUE(userRegistry().setText("exportFirmwareIncludeFolder", client.folder.path()));
    useTool(view, "Build memory map");
    EXPECT_TRUE(wxFileExists(client.folder.path("logStructure.h")));
    EXPECT_FALSE(wxFileExists(client.folder.path("languageData.cvs")));
    EXPECT_TRUE(client.frame().isEventLogShown()) << "the other folders are not set";
    client.run(Command::buildMemoryMap);
    EXPECT_TRUE(wxFileExists(client.folder.path("languageData.cvs")));
}

} // namespace
