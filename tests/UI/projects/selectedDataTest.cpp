/*
 * Sends a part of the project to a file and back through the real dialogs, then checks the
 * selection tree by keyboard and by its ticks. Each test starts a client, whose memory map is both
 * the source of an export and the target of an import. What the user will choose and confirm is
 * laid down before the call, because the results are checked as soon as it returns.
 */
#include "UI/projects/selectedData.h"

#include "Application/configTree/configTree.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/selectedDataTransfer.h"
#include "UI/projects/selectionDialog.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class SelectedDataTest : public testing::Test, protected TestClient {
protected:
    SelectedDataTest() { start(); }

    // Gives null if no table node has this name. Export and import take null too, as the calls
    // with nullptr below show.
    const eParamBlock* tableNode(const wxString& table) {
        const auto nodes = configTree().collectTableNodes();
        const auto found = std::ranges::find(nodes, table, &eParamBlock::variable);
        return found == nodes.end() ? nullptr : *found;
    }

    wxString path = folder.path("part.qorn3part");
};

} // namespace

TEST_F(SelectedDataTest, TheTableOfAWindowGoesAndComesWithItsAxes) {
    TestUser user;
    const auto confirm = [](wxDialog& dialog) { press(dialog, wxID_OK); };
    user.works(confirm);
    // The name is chosen without its ending, yet the file is read back from part.qorn3part.
    user.chooses(folder.path("part"));
    exportSelectedData(&frame(), tableNode("veTable"));

    eMemoryMapTblEntry& table = *mainMemoryMap().getTable("veTable");
    const auto source = readImportSource(path, mainMemoryMap());
    ASSERT_TRUE(source);
    EXPECT_THAT((*source)->content.variables, IsEmpty());
    EXPECT_EQ((*source)->content.tables, (std::set{table.name, table.xBins, table.yBins}));

    const int cell = table.getRawCell(2, 2);
    // Moves the cell away by 3, so that the import has something to bring back.
    table.setRawCell(2, 2, cell + 3);
    user.chooses(path);
    user.works(confirm);
    importSelectedData(&frame(), tableNode("veTable"));
    EXPECT_EQ(table.getRawCell(2, 2), cell);
    EXPECT_TRUE(mainMemoryMap().undo.canUndo());

    user.chooses(folder.write("other.qorn3part", "<preset/>"));
    user.answers(wxOK);
    importSelectedData(&frame(), nullptr);
    EXPECT_EQ(user.messages().back(), localizedText(Text::notAProjectOrPartialProject));
}

TEST_F(SelectedDataTest, ArrowsOpenAndCloseItsBranches) {
    TestUser user;
    user.works([](wxDialog& dialog) {
        auto& tree = *findAll<wxTreeListCtrl>(dialog).at(0);
        const wxTreeListItem branch = tree.GetFirstItem();
        // Keys reach the active window, so the dialog has to be that before the first arrow.
        waitFor([&] { return dialog.IsActive(); });
        tree.GetView()->SetFocus();
        pressKey(WXK_RIGHT);
        EXPECT_TRUE(tree.IsExpanded(branch));
        pressKey(WXK_LEFT);
        EXPECT_FALSE(tree.IsExpanded(branch));
        press(dialog, wxID_CANCEL);
    });
    exportSelectedData(&frame(), nullptr);
}

TEST_F(SelectedDataTest, OffersNoPasswordAndNothingThatTheFileLacks) {
    ImportSource source(mainMemoryMap());
    // With everything ticked, just rpmLimit and function 1 may come back, neither "password" nor
    // "unknown".
    source.content = {.variables = {"password", "rpmLimit", "unknown"}, .functions = {1}};
    eExportSelectedDataDialog dialog(&frame(), source);
    EXPECT_FALSE(dialog.FindWindow(wxID_OK)->IsEnabled()) << "nothing is ticked";

    auto& tree = dynamic_cast<wxTreeListCtrl&>(*wxWindow::FindWindowByName(wxTreeListCtrlNameStr, &dialog));
    // Walks the top level; the recursive tick reaches the items below.
    for (wxTreeListItem item = tree.GetFirstItem(); item.IsOk(); item = tree.GetNextSibling(item))
        tree.CheckItemRecursively(item);
    EXPECT_THAT(dialog.selection().variables, ElementsAre("rpmLimit"));
    EXPECT_THAT(dialog.selection().functions, ElementsAre(1));
}
