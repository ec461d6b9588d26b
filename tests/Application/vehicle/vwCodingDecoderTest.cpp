/*
 * Checks that rules on bytes of CAN frames recognise a platform and its settings in recorded
 * traces of several styles.
 */
#include "Application/vehicle/vwCodingDecoder.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>

TEST(VwCoding, IsFoundByItsRules) {
    const TempFolder folder;
    const wxString rules = folder.write("rules.xml", R"(<rules>
        <rule platform="PQ35" id="440" byte="0" mask="240" value="16"/>
        <rule platform="PQ35" id="441" byte="1" value="2" variable="gearboxType" raw="3"/>
        <rule platform="MQB" id="0AD" byte="2" mask="1" value="1" variable="gearboxType" raw="5"/>
    </rules>)");
    const auto decode = [&](const char* trace) {
        return *readVwCoding(folder.write("a.trace", trace), rules);
    };

    // 0x1F & 240 is 16, which meets the first rule. The second has no mask and compares the whole
    // byte 1.
    const auto first = decode("; comment\n"
                              "  12.5 Rx 440 2 1F 00\n"
                              "  12.6 Rx 441 8 00 02 00 00 00 00 00 00\n");
    ASSERT_TRUE(first);
    EXPECT_EQ(first->platform, "PQ35");
    ASSERT_EQ(first->settings.size(), 1u);
    EXPECT_EQ(first->settings[0].raw, 3);

    const auto second = decode("440 2 1F 00\r\n441 2 00 03\r\n0AD 3 00 00 FF\r\n");
    ASSERT_TRUE(second);
    EXPECT_EQ(second->platform, "MQB");

    // No line counts: one has too few bytes, one claims nine, and in the last 02 & 1 is 0.
    EXPECT_FALSE(decode("440 2 1F\n441 9 00 02 0 0 0 0 0 0 0\nAD 3 00 00 02\n"));
    // Missing rules give an empty finding, a missing trace no result at all.
    EXPECT_FALSE(*readVwCoding(folder.path("a.trace"), folder.path("none.xml")));
    EXPECT_FALSE(readVwCoding(folder.path("none.trace"), rules));
}
