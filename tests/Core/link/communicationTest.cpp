/*
 * Checks the bytes that start an output test, and the texts that describe an ECU.
 */
#include "Core/link/ecuCommands.h"
#include "Core/link/firmwareInfo.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(OutputTest, SpeaksTheLanguageOfTheFirmware) {
    EXPECT_THAT(outputTestParameters(3061, 5, 2000, 10, 300), ElementsAre(5, 255, 10, 0, 300 - 256, 1, 0));
    // From 3062 on, times are sent in quarters: 10 becomes 40, and 300 becomes 1200 = 4 * 256 +
    // 176. The 2000, cut to 255 before, is now 0x7D0 with its high byte at the end.
    EXPECT_THAT(outputTestParameters(3062, 5, 2000, 10, 300),
                ElementsAre(5, 0xD0, 40, 0, 1200 % 256, 4, 0x07));
}

TEST(FirmwareInfo, DescribesTheEcu) {
    eFirmwareInfo ecu;
    EXPECT_EQ(ecu.deviceIdText(), "");
    EXPECT_EQ(ecu.boardRevisionLetter(), 'C');
    EXPECT_EQ(ecu.hardwareVariant(), 3);
    ecu.version = 3072;
    ecu.subVersion = 4;
    ecu.deviceId = {0xAB, 0x01};
    ecu.boardRevision = 'D';
    ecu.hardware = 2;
    EXPECT_EQ(ecu.versionText(), "3.072.004");
    EXPECT_EQ(ecu.deviceIdText(), "ab0100000000000000000000");
    EXPECT_EQ(ecu.boardRevisionLetter(), 'D');
    EXPECT_EQ(ecu.hardwareVariant(), 1);
}
