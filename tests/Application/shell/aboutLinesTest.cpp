/*
 * Compares the texts of the about lines, in order, for no ECU and no diagnosis (null pointers) and
 * for both present.
 */
#include "Application/shell/aboutLines.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

std::vector<wxString> textsOf(const std::vector<AboutLine>& lines) {
    std::vector<wxString> texts;
    for (const AboutLine& line : lines)
        texts.push_back(line.text);
    return texts;
}

} // namespace

TEST(AboutLines, TellWhatThereIsToKnow) {
    EXPECT_THAT(textsOf(aboutLines(nullptr, nullptr)), ElementsAre("Client version 3.075"));

    const AboutEcu ecu{
        .serial = "1234", .hardwareVariant = 3, .firmware = "3.075.001", .bootloader = "1.002"};
    const AboutDiagnosis diagnosis{.passwordSet = true, .variablesChecksum = 0xBEEF};
    // Variant 3 becomes the third letter, C, and the checksum is written in hexadecimal. Members
    // not named above keep their defaults, hence the 0 for the locked ECU and the tables CRC.
    EXPECT_THAT(textsOf(aboutLines(&ecu, &diagnosis)),
                ElementsAre("SN: 1234", "REV: C", "WORLD", "FW version 3.075.001", "Bootloader version 1.002",
                            "Password 1,  Locked ecu 0", "Variables CRC = BEEF", "Tables CRC = 0",
                            "Client version 3.075"));
}
