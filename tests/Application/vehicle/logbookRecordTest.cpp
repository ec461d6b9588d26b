/*
 * Checks how a logbook record turns error bits into names and a packed number into a date.
 */
#include "Application/vehicle/logbookRecord.h"

#include "Application/memoryMap/memoryMapEntry.h"

#include <gtest/gtest.h>

TEST(LogbookRecord, NamesErrorsAndTime) {
    eMemoryMapEntry checkEngine;
    checkEngine.values.items = {{0, "None"}, {1, "CLT"}, {3, "MAP"}, {5, ""}};
    eLogbookRecord record;
    for (const auto& [bits, text] :
         {std::pair{0, "None"}, {1, "CLT"}, {5, "CLT,MAP"}, {8, ""}, {16, "Invalid"}}) {
        record.errorBits = bits;
        EXPECT_EQ(record.errorText(&checkEngine), text);
    }
    EXPECT_EQ(record.lastPermanentText(), "Not available");
    // From the lowest bit: year since 2000, month, day, hour, minute and second. The seconds are
    // unsigned because 59 << 26 exceeds a signed int.
    record.lastPermanent = 24 | 3 << 6 | 9 << 10 | 17 << 15 | 5 << 20 | 59u << 26;
    EXPECT_EQ(record.lastPermanentText(), "09.03.2024, 17:05:59");
}
