/*
 * Cuts the link in the middle of a typed number and checks that the digits still arrive, that the
 * user is asked only when changes could be lost, and that half a number never reaches another ECU.
 * type() enters one digit, brings on the fault, waits until the link is down and types the rest.
 * The tests then wait for the link or the question, and press Return to enter the number.
 */
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/passwordField.h"
#include "support/endToEnd/connectedClient.h"
#include "support/endToEnd/linkQuestions.h"
#include "support/windows/keyboard.h"
#include "support/windows/parameterPages.h"
#include "support/windows/tableWindows.h"

/// The ECU goes and comes while the engine runs and the user types.
namespace {

class TypingTest : public ConnectedClient {
protected:
    TypingTest() : ConnectedClient({"--engine=drive"}) {}

    /// Something happens to the ECU behind the first digit.
    void type(const char* number, const std::string& event) {
        // "85.5" is split into "8" and "5.5". The number needs at least one character, or number +
        // 1 below would point past its end.
        typeText(std::string(number, 1).c_str());
        // Set ahead of the event, so that it already holds when the link breaks.
        ecu.setFault("unplugged=200");
        ecu.setFault(event);
        ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
        typeText(number + 1);
    }
    bool isAsked() { return linkQuestions(frame()).isAsking(); }

    static float cell() { return mainMemoryMap().getTable("veTable")->getCellValue(0, 0); }

    TestUser user; // sees no box
};

} // namespace

TEST_F(TypingTest, EveryDigitArrivesAndOnlyWhatCouldBeLostIsAsked) {
    openTableWindow("veTable");
    settle();
    type("85.5", "hangup");
    ASSERT_TRUE(connects()) << "the cable was out for a moment";
    EXPECT_FALSE(isAsked());
    pressKey(WXK_RETURN);
    EXPECT_EQ(cell(), 85.5F);
    EXPECT_TRUE(ecuAgrees());

    // Makes 85.5 permanent, so the reset that follows loses nothing and raises no question.
    run(Command::makePermanent);
    type("42", "reset=now");
    ASSERT_TRUE(connects()) << "the ignition was off, and nothing is missing";
    EXPECT_FALSE(isAsked());
    pressKey(WXK_RETURN);
    EXPECT_EQ(cell(), 42);
    EXPECT_TRUE(ecuAgrees());

    type("67", "reset=now");
    ASSERT_TRUE(waitFor([&] { return isAsked(); })) << "42 was not permanent";
    EXPECT_TRUE(waitFor([] { return frameStore().hasFrames() && communication().isEngineInSight(); }));
    // Return enters 67 in the table and leaves the question open.
    pressKey(WXK_RETURN);
    EXPECT_TRUE(isAsked()) << "it takes no key";
    EXPECT_EQ(cell(), 67);
    answerLink(frame(), localizedText(Text::sendChangesAgain, 1));
    ASSERT_TRUE(connects());
    EXPECT_EQ(cell(), 67);
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(TypingTest, HalfANumberReachesNoOtherCar) {
    openTableWindow("veTable");
    settle();
    typeText("55");
    pressKey(WXK_RETURN);
    run(Command::makePermanent);
    typeText("4");
    // Far more than in type(), so that this ECU stays away while the other one, with a device id
    // of its own, takes over its link.
    ecu.setFault("unplugged=1000000");
    ecu.setFault("hangup");
    ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
    SimulatedEcu other(
        {"--engine=drive", "--device-id=515253494D00000000000002", "--link=" + ecu.port().utf8_string()});
    ASSERT_TRUE(waitFor([&] { return isAsked(); }));
    findAll<TextField>(linkQuestions(frame())).back()->ChangeValue("Polo");
    answerLink(frame(), localizedText(Text::ok));
    ASSERT_TRUE(waitFor([this] { return connects(); })) << "the half number counts as forgotten";
    settle();
    // Taken after settling, so that whatever connecting itself changes is not blamed on the
    // typing.
    const auto before = other.memory();
    typeText("40");
    pressKey(WXK_RETURN);
    settle();
    EXPECT_EQ(other.memory(), before);
}

TEST_F(TypingTest, EveryDigitArrivesOnAPage) {
    OpenPage page("Fueling", "Fueling general");
    page.select("Engine displacement");
    type("1781", "hangup");
    ASSERT_TRUE(connects());
    pressKey(WXK_RETURN);
    EXPECT_EQ(page.shown("Engine displacement"), "1781");
    EXPECT_TRUE(ecuAgrees());
}
