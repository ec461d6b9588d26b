#include "Application/liveData/liveData.h"
#include "Foundation/texts/textNames.h"
#include "support/endToEnd/connectedClient.h"
#include "support/windows/keyboard.h"
#include "support/windows/parameterPages.h"
#include "support/windows/tableWindows.h"

#include <gmock/gmock.h>

/// The cable is out for a moment while the user types.
namespace {

class TypingTest : public ConnectedClient {
protected:
    TypingTest() : ConnectedClient({"--engine=drive"}) {}

    void pullCableForAMoment() {
        ecu.setFault("unplugged=300");
        ecu.setFault("hangup");
        ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
    }
    /// The ECU has been found again, and the client would have taken the keyboard by now.
    static void typeOnLater(const char* text) {
        EXPECT_FALSE(waitFor([] { return communication().isConnected(); }, 4000));
        typeText(text);
    }

    TestUser user;
};

} // namespace

TEST_F(TypingTest, HalfANumberInATableSurvives) {
    const eLogMapEntry& coolant = *liveLogMap().findChannel("CLT");
    ASSERT_TRUE(waitFor([&] { return coolant.valueIn(frameStore().newestFrame(), false) > 71; }));
    openTableWindow("veTable");
    settle();
    strikeKey(frame(), 'K'); // live autotune ends with the connection, and says so
    typeText("4");
    pullCableForAMoment();
    typeOnLater("2");
    EXPECT_TRUE(user.messages().empty());
    user.answers(wxOK | wxYES);
    user.answers(wxOK | wxYES);
    pressKey(WXK_RETURN);
    EXPECT_EQ(mainMemoryMap().getTable("veTable")->getCellValue(0, 0), 42);
    EXPECT_TRUE(user.messages().empty()) << "the same Return answers no question";

    ASSERT_TRUE(connects());
    EXPECT_THAT(user.messages(),
                testing::UnorderedElementsAre(localizedText(Text::liveAutotuneNeedsConnection),
                                              localizedText(Text::askProjectOrEcuData)));
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(TypingTest, HalfANumberOnAPageSurvives) {
    OpenPage page("Fueling", "Fueling general");
    page.select("Engine displacement");
    typeText("17");
    pullCableForAMoment();
    typeOnLater("81");
    pressKey(WXK_ESCAPE);
    EXPECT_EQ(page.shown("Engine displacement"), "2000") << "nothing was stored half";
    ASSERT_TRUE(connects()) << "nobody types any more";
}
