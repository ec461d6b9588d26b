/*
 * Checks that the client's reports about flash, EEPROM and password match what a simulated ECU
 * really did. Each test connects first and arms a fault afterwards, so that the fault strikes the
 * command under test. The result is then compared with the ECU's memory, its command counts or the
 * warnings the host received.
 */
#include "Core/link/ecuLine.h"
#include "Core/link/makePermanent.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/fileCiphers.h"
#include "support/endToEnd/linkTest.h"

/// No failure is called success, and no success failure.
namespace {

class ConfirmationsTest : public LinkTest {
protected:
    ConfirmationsTest() { host.choice = ValuesChoice::sendOpen; }

    /// The page number is the byte behind the letters. The first write of a connection reads before.
    bool writeWithDamagedNumber(int page, std::uint8_t byte) {
        const std::vector<std::uint8_t> bytes(eepromPageSize, byte);
        // Page 60 takes the connection's first write. The fourth byte after arming the fault is
        // then the page number of the second write.
        EXPECT_TRUE(link.eeprom().writePage(60, bytes));
        ecu->setFault("flipin=4");
        return link.eeprom().writePage(page, bytes);
    }
};

TEST_F(ConfirmationsTest, AnEcuThatResetsHasNotMadeAnythingPermanent) {
    for (const char* fault : {"reset=mkp", "resetbefore=mkp"}) {
        SCOPED_TRACE(fault);
        start();
        ASSERT_TRUE(connect());
        ++map.tablesImage[100];
        ASSERT_TRUE(link.writeTables(100, 1));
        ecu->setFault(fault);
        EXPECT_FALSE(makeMapsPermanent(link, map).stored);
        // One "mkp" shows that the failed call did not quietly repeat it.
        EXPECT_EQ(ecu->count("mkp"), 1);
        EXPECT_TRUE(makeMapsPermanent(link, map).stored);
        EXPECT_EQ(ecu->memory().flashTables[100], map.tablesImage[100]);
        connection.reset();
    }
}

TEST_F(ConfirmationsTest, APasswordIsOnlyCalledUnchangedAfterARefusal) {
    using enum EcuEeprom::PasswordChange;
    start();
    ASSERT_TRUE(connect());
    ecu->setFault("refuse=wep");
    EXPECT_EQ(link.eeprom().writePassword(hexToKeyBytes("secret")), refused);
    // An empty list lifts the refusal, which would otherwise hide the missing confirmation.
    ecu->setFault("refuse=");
    ecu->setFault("unconfirmed=wep");
    EXPECT_EQ(link.eeprom().writePassword(hexToKeyBytes("secret")), uncertain);
}

TEST_F(ConfirmationsTest, APageThatADamagedNumberHitIsRestored) {
    start();
    ASSERT_TRUE(connect());
    const auto before = ecu->memory().eeprom;
    EXPECT_TRUE(writeWithDamagedNumber(2, 'A'));
    EXPECT_EQ(ecu->memory().eeprom[2 * eepromPageSize], 'A');
    // Flipping the lowest bit turns 2 into 3, hence the look at page 3; likewise 57 becomes 56.
    EXPECT_EQ(ecu->memory().eeprom[3 * eepromPageSize], before[3 * eepromPageSize]);

    EXPECT_TRUE(writeWithDamagedNumber(57, 'Z')) << "on the password's page this would set one";
    ASSERT_TRUE(link.receiveFirmware());
    EXPECT_FALSE(link.firmware().has(eFirmwareInfo::passwordSet));
    connection->tick();
    EXPECT_THAT(host.warnings, testing::IsEmpty());
}

TEST_F(ConfirmationsTest, APasswordThatADamagedNumberWipedIsTold) {
    host.passwords.push("secret");
    start({"--password=secret"});
    ASSERT_TRUE(connect());
    EXPECT_TRUE(writeWithDamagedNumber(57, 'A'));
    connection->tick();
    EXPECT_THAT(host.warnings, testing::ElementsAre(localizedText(Text::eepromDamaged)));
}

TEST_F(ConfirmationsTest, AnInitMaskThatFailedIsSentAgain) {
    start();
    ASSERT_TRUE(connect());
    ecu->setFault("hangup");
    EXPECT_FALSE(link.writeInitMask(4));
    EXPECT_TRUE(tickUntil([this] { return ecu->count("wim") == 1; }));
    // Ticking on shows that the mask, once delivered, is not sent again.
    tickFor(1200);
    EXPECT_EQ(ecu->count("wim"), 1);
}

TEST_F(ConfirmationsTest, NoBlockFollowsAReadyThatCameLate) {
    start();
    ASSERT_TRUE(connect());
    ecu->setFault("late=150");
    // The block spells a command itself: sent too late, it would be counted as "rde".
    const std::uint8_t block[] = {'r', 'd', 'e', 0};
    EXPECT_FALSE(link.line()->exchange("wim", block));
    EXPECT_EQ(ecu->count("rde"), 0);
}

} // namespace
