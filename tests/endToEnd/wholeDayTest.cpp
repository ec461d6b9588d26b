#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "Application/shell/commandTable.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/explorer/windowOpener.h"
#include "support/endToEnd/connectedClient.h"
#include "support/windows/keyboard.h"

#include <wx/dir.h>

namespace {

/// The user works on the VE table, which lies on his second desktop.
class WholeDayTest : public ConnectedClient {
protected:
    WholeDayTest() : ConnectedClient({"--engine=idle"}) {}

    eChildFrame* tableWindow() {
        const auto& windows = frame().area().children();
        const auto found = std::ranges::find(windows, eChildKind::table, &eChildFrame::kind);
        return found == windows.end() ? nullptr : *found;
    }

    void goToDesktop(int number) { run(Command::selectDesktop + number - 1); }

    /// What the first cell holds, in tenths; −1 when the ECU has something else than the client.
    static int cell() {
        const testing::AssertionResult agrees = ecuAgrees();
        EXPECT_TRUE(agrees);
        return agrees ? mainMemoryMap().getTable("veTable")->getRawCell(0, 0) : -1;
    }
    static void type(const char* number) {
        typeText(number);
        pressKey(WXK_RETURN);
    }
};

} // namespace

TEST_F(WholeDayTest, EndsWhereItBegan) {
    goToDesktop(2);
    windowOpener().open(
        {.kind = eChildKind::table, .node = configTree().findParamBlock("Fueling", "VE table 1")});
    settle();
    const int delivered = cell();
    type("77.5");
    EXPECT_EQ(cell(), 775);
    run(Command::undo);
    EXPECT_EQ(cell(), delivered);
    run(Command::redo);
    EXPECT_EQ(cell(), 775);

    run(Command::makePermanent);
    wxArrayString copies;
    EXPECT_EQ(wxDir::GetAllFiles(documentPaths().quickSaveFolder(), &copies), 1u);

    TestUser user;
    user.chooses(folder.path("evening"));
    run(Command::saveProject);
    type("12");
    EXPECT_EQ(cell(), 120);
    user.chooses(folder.path("evening.qorn3"));
    user.answers(wxYES);
    run(Command::openProject);
    EXPECT_EQ(user.messages().back(), localizedText(Text::valuesGoToQuickSaves, "Test car/QuickSave") +
                                          "\n\n" + localizedText(Text::askWriteOpenedProject));
    EXPECT_EQ(cell(), 775);

    const PixelRect place = tableWindow()->place();
    goToDesktop(3);
    EXPECT_FALSE(tableWindow()->IsShown());
    ecu.setFault("hangup");
    ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
    ASSERT_TRUE(connects()) << "it was plugged in again";
    EXPECT_EQ(cell(), 775);

    user.answers(wxYES); // windows are open
    frame().Close();
    stop();
    start(ecu.port());
    ASSERT_TRUE(connects());
    EXPECT_EQ(frame().GetTitle(), "QOR NEROX. Device name = Test car");
    EXPECT_EQ(cell(), 775);
    goToDesktop(2);
    ASSERT_TRUE(tableWindow());
    EXPECT_TRUE(tableWindow()->IsShown());
    EXPECT_EQ(tableWindow()->place(), place);
}
