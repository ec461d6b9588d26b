#include "Application/memoryMap/ecuSender.h"
#include "Application/shell/commandTable.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/texts/localizedTexts.h"
#include "support/endToEnd/connectedClient.h"

#include <wx/dir.h>

namespace {

class WholeDayTest : public ConnectedClient {
protected:
    /// As every editor does it.
    static void editLimit(int value) {
        eMemoryMap& map = mainMemoryMap();
        map.undo.addOperation("Rev limit");
        map.setRawValueByName("rpmLimit", value);
        EcuSender sender(map);
        sender.sendVariable(*map.getVariable("rpmLimit"));
        EXPECT_TRUE(sender.result());
    }
};

} // namespace

TEST_F(WholeDayTest, EndsWhereItBegan) {
    const int delivered = limit();
    editLimit(6400);
    EXPECT_TRUE(allAgreeOn(6400));
    run(Command::undo);
    EXPECT_TRUE(allAgreeOn(delivered));
    run(Command::redo);
    EXPECT_TRUE(allAgreeOn(6400));

    run(Command::makePermanent);
    wxArrayString copies;
    EXPECT_EQ(wxDir::GetAllFiles(documentPaths().quickSaveFolder(), &copies), 1u);

    TestUser user;
    user.chooses(folder.path("evening"));
    run(Command::saveProject);
    editLimit(5000);
    user.chooses(folder.path("evening.qorn3"));
    user.answers(wxYES);
    run(Command::openProject);
    EXPECT_EQ(user.messages().back(), localizedText(175));
    EXPECT_TRUE(allAgreeOn(6400));

    run(Command::nextDesktop);
    ecu.setFault("hangup");
    ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
    ASSERT_TRUE(connects()) << "it was plugged in again";
    EXPECT_TRUE(allAgreeOn(6400));

    user.answers(wxYES); // windows are open
    frame().Close();
    stop();
    start(ecu.port());
    ASSERT_TRUE(connects());
    EXPECT_TRUE(allAgreeOn(6400));
    EXPECT_EQ(frame().GetTitle(), "QOR NEROX. Device name = Test car");
}
