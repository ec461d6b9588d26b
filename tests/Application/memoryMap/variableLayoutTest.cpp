/*
 * Checks where layoutVariables places variables, in the layout before firmware 2097 and in the one
 * since. The test builds entries from a list, lays them out and compares the place of each with
 * the expected one. The entries keep their order in the vector; their offsets, bit positions and
 * free bits are filled in, and the number of bytes used is returned.
 */
#include "Application/memoryMap/bitFieldPacker.h"

#include "Application/memoryMap/memoryMapEntry.h"

#include <gtest/gtest.h>

#include <ostream>

namespace {

/// Where a variable is expected: byte offset, bit position, free bits.
struct Place {
    int offset;
    int bit;
    // Given by the last field in a byte; the fields before it have 0.
    int free;
    bool operator==(const Place&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Place& place) {
        return out << place.offset << "." << place.bit << " free " << place.free;
    }
};

Place placeOf(const eMemoryMapEntry& entry) {
    return {entry.byteOffset, entry.bitPosition, entry.freeBits};
}

struct Variable {
    const char* name;
    const char* storage;
    const char* type;
    bool movable;
    Place before2097;
    Place since2097;
};

} // namespace

TEST(VariableLayout, BitFieldsArePackedAsTheFirmwareDoes) {
    // Before 2097 places follow the list, and a field joins the byte before it if it fits. Since
    // 2097 the plain variables come first, along with the field that is not movable, then "wide",
    // then the ubyte fields: values, the bool, and the two long names last. Byte 10 is filled
    // completely, 3 + 1 + 2 + 2 bits, which saves one byte.
    const Variable variables[] = {
        {"switch1", "ubyte:1", "bool", true, {0, 0, 7}, {10, 3, 0}},
        {"speed", "word", "value", true, {1, 0, 0}, {0, 0, 0}},
        {"a", "ubyte:3", "value", true, {3, 0, 0}, {9, 0, 0}},
        {"b", "ubyte:3", "value", true, {3, 3, 2}, {9, 3, 2}},
        {"c", "ubyte:3", "value", true, {4, 0, 5}, {10, 0, 0}},
        {"wide", "word:9", "value", true, {5, 0, 7}, {7, 0, 7}},
        {"text", "percent7", "value", true, {7, 0, 0}, {2, 0, 0}},
        {"fixed", "sbyte:2", "value", false, {8, 0, 0}, {3, 0, 6}},
        {"driveMode8HPSport", "ubyte:2", "value", true, {8, 2, 0}, {10, 4, 0}},
        {"dbwCorrTimer", "ubyte:2", "value", true, {8, 4, 2}, {10, 6, 0}},
        {"tail", "sword", "value", true, {9, 0, 0}, {4, 0, 0}},
        {"end", "ubyte", "value", true, {11, 0, 0}, {6, 0, 0}},
    };
    for (const int version : {2096, 2097}) {
        std::vector<eMemoryMapEntry> entries;
        for (const Variable& variable : variables) {
            // The reference holds just until the next emplace_back, which may move the entries.
            eMemoryMapEntry& entry = entries.emplace_back();
            entry.name = variable.name;
            entry.movable = variable.movable;
            ASSERT_TRUE(entry.setType(variable.type));
            ASSERT_TRUE(entry.setStorage(variable.storage));
        }
        EXPECT_EQ(layoutVariables(entries, version), version < 2097 ? 12 : 11);
        for (std::size_t i = 0; i < entries.size(); ++i)
            EXPECT_EQ(placeOf(entries[i]), version < 2097 ? variables[i].before2097 : variables[i].since2097)
                << variables[i].name << " in " << version;
    }
}

TEST(VariableLayout, AFieldThatDoesNotFitOpensTheNextByte) {
    std::vector<eMemoryMapEntry> entries(3);
    for (eMemoryMapEntry& entry : entries)
        ASSERT_TRUE(entry.setStorage("ubyte:3"));
    EXPECT_EQ(layoutVariables(entries, 2097), 2);
    EXPECT_EQ(placeOf(entries[0]), (Place{0, 0, 0}));
    EXPECT_EQ(placeOf(entries[1]), (Place{0, 3, 2}));
    // 3 + 3 bits leave 2, too few for the third field. It starts byte 1 and leaves 5 bits there.
    EXPECT_EQ(placeOf(entries[2]), (Place{1, 0, 5}));
}
