#include "support/endToEnd/linkTest.h"

#include "Core/link/ecuCommands.h"
#include "Core/link/makePermanent.h"

#include <random>

namespace {

/// Values travel to the ECU and back, whatever happens to the bytes on their way.
class ValuesTest : public LinkTest {
protected:
    ValuesTest() { host.choice = ValuesChoice::sendOpen; }

    bool isSettled() const { return link.isConnected() && !link.imagesInDoubt(); }

    /// Changes one cell and sends it, as an editor does.
    bool edit(int offset, int value) {
        map.tablesImage[offset] = static_cast<std::uint8_t>(value);
        return link.writeTables(offset, 1);
    }
};

struct FaultCase {
    const char* name;
    const char* fault;
    const char* end = ""; ///< ends the fault, when it does not end by itself
};

class FaultTest : public ValuesTest, public testing::WithParamInterface<FaultCase> {};

} // namespace

TEST_P(FaultTest, WhatWasMadePermanentIsThereAfterAReset) {
    constexpr int edits = 5;
    start();
    ASSERT_TRUE(connect());
    ASSERT_TRUE(sidesAreEqual());

    if (*GetParam().fault) ecu->setFault(GetParam().fault);
    for (int i = 0; i < edits; ++i) {
        const bool confirmed = edit(100 + i, 7 * i + 1);
        EXPECT_TRUE(confirmed || !isSettled()) << "an edit got lost, and nobody knows";
    }
    if (*GetParam().end) ecu->setFault(GetParam().end);
    ASSERT_TRUE(tickUntil([this] { return isSettled(); }));
    EXPECT_TRUE(sidesAreEqual());

    ASSERT_TRUE(makeMapsPermanent(link, map).stored);
    EXPECT_TRUE(edit(100, 200)) << "not permanent";
    ASSERT_TRUE(resetEcu(link));
    host.choice = ValuesChoice::loadFromEcu;
    ASSERT_TRUE(connect());
    for (int i = 0; i < edits; ++i)
        EXPECT_EQ(map.tablesImage[100 + i], 7 * i + 1);
}

INSTANTIATE_TEST_SUITE_P(
    , FaultTest,
    testing::Values(FaultCase{"healthy", ""}, FaultCase{"droppedBytes", "drop=300", "drop=0"},
                    FaultCase{"flippedBits", "flip=300", "flip=0"}, FaultCase{"lostLetter", "dropin=2"},
                    FaultCase{"lostBlockByte", "dropin=6"}, FaultCase{"lateAnswers", "late=200", "late=0"},
                    FaultCase{"answersTooLate", "late=600", "late=0"},
                    FaultCase{"refused", "refuse=wtb", "refuse="}, FaultCase{"muted", "mute=wtb", "mute="},
                    FaultCase{"resetInBlock", "reset=wtb"}, FaultCase{"reset", "reset=now"},
                    FaultCase{"silence", "silence=2500"}, FaultCase{"hangUp", "hangup"}),
    [](const auto& row) { return row.param.name; });

TEST_F(ValuesTest, WhatTheEcuDidNotStoreCountsAsNotStored) {
    start();
    ASSERT_TRUE(connect());
    const std::uint8_t before = map.tablesImage[100];
    ASSERT_TRUE(edit(100, before + 1));
    ecu->setFault("refuse=mkp:4"); // the engine is running
    EXPECT_FALSE(makeMapsPermanent(link, map).stored);
    ecu->setFault("refuse=");

    resetEcu(link);
    host.choice = ValuesChoice::loadFromEcu;
    ASSERT_TRUE(tickUntil([this] { return host.questions.size() == 1 && link.isConnected(); }));
    EXPECT_EQ(map.tablesImage[100], before);

    map.userNames.setUserName(0, "Pump");
    map.userNames.setUserName(20, "Brake");
    const auto pages = map.userNames.dirtyPages;
    ecu->setFault("refuse=wep");
    const PermanentResult refused = makeMapsPermanent(link, map);
    EXPECT_TRUE(refused.stored);
    EXPECT_EQ(refused.pagesLeft, 2);
    EXPECT_EQ(map.userNames.dirtyPages, pages);
    ecu->setFault("refuse=");
    EXPECT_EQ(makeMapsPermanent(link, map).pagesLeft, 0);

    resetEcu(link);
    ASSERT_TRUE(connect());
    EXPECT_EQ(map.userNames.getUserName(0), "Pump");
    EXPECT_EQ(map.userNames.getUserName(20), "Brake");
}

TEST_F(ValuesTest, ADamagedOffsetCostsARunningEngineNothing) {
    start({"--engine=idle"});
    ASSERT_TRUE(connect());
    ecu->setFault("flipin=4"); // the first byte behind the letters
    ASSERT_TRUE(edit(100, 201));
    ASSERT_TRUE(link.imagesInDoubt());
    ASSERT_TRUE(tickUntil([this] { return isSettled(); }));
    EXPECT_TRUE(sidesAreEqual());
    EXPECT_EQ(ecu->count("wtb"), 3);
    EXPECT_EQ(ecu->count("wvr") + ecu->count("wim"), 0) << "restarts trigger, ignition and injection";
}

class EditsUnderFaultTest : public ValuesTest, public testing::WithParamInterface<std::string> {};

TEST_P(EditsUnderFaultTest, LeaveBothSidesEqual) {
    constexpr int edits = 600, period = 200, underFault = 40;
    start();
    ASSERT_TRUE(connect());

    std::mt19937 random(1);
    const auto upTo = [&random](int limit) { return static_cast<int>(random() % limit); };
    for (int i = 0; i < edits; ++i) {
        if (i % period == 0) ecu->setFault(GetParam());
        if (i % period == underFault)
            for (const char* end : {"drop=0", "flip=0", "late=0"})
                ecu->setFault(end);
        edit(upTo(map.tablesSize()), upTo(256));
        if (i % 10 == 0 || !link.isConnected()) connection->tick();
    }
    if (GetParam() == "reset=now") tickFor(2500); // so long the missing live frames are no proof
    ASSERT_TRUE(tickUntil([this] { return isSettled(); }));
    EXPECT_TRUE(sidesAreEqual());
}

INSTANTIATE_TEST_SUITE_P(, EditsUnderFaultTest,
                         testing::Values("drop=2000", "flip=2000", "dropin=5", "dropin=9", "dropin=40",
                                         "reset=wtb", "reset=now", "late=10", "silence=500"));
