/*
 * Compares the checksum of nine digits with 0x31C3 and that of no bytes with 0.
 */
#include "Foundation/helpers/crc16.h"

#include <gtest/gtest.h>

TEST(Crc16, MatchesItsPublishedCheckValue) {
    const std::uint8_t digits[] = {'1', '2', '3', '4', '5', '6', '7', '8', '9'};
    EXPECT_EQ(crc16Ccitt(digits), 0x31C3);
    EXPECT_EQ(crc16Ccitt({}), 0);
}
