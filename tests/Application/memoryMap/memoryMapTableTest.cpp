/*
 * Checks how a table entry reads and writes its cells in a byte image that the fixture owns. The
 * entry works on that image directly, so a test can write a cell and then look at the bytes. Each
 * test first calls define, which picks storage and size and opens the limits wide; tests about
 * limits, offset or byte position change those fields afterwards.
 */
#include "Application/memoryMap/memoryMapTable.h"

#include <gtest/gtest.h>

#include <array>

namespace {

class MemoryMapTableTest : public testing::Test {
protected:
    MemoryMapTableTest() { table.setImage(image); }

    void define(const char* storage, int width, int height) {
        ASSERT_TRUE(table.setStorage(storage));
        table.width = width;
        table.height = height;
        // The two limits together span signed and unsigned 16 bits, so what still cuts a value is
        // the storage: 9999 in a u12 cell ends as 0xFFF.
        table.min = -32768;
        table.max = 65535;
    }

    std::array<std::uint8_t, 600> image{};
    eMemoryMapTblEntry table;
};

} // namespace

TEST_F(MemoryMapTableTest, TwelveBitCellsShareBytesInPairs) {
    define("u12", 2, 2);
    table.byteOffset = 1;
    table.setRawCell(0, 0, 0xABC);
    table.setRawCell(1, 0, 0x123);
    // Two cells take three bytes. 0xABC puts its low byte BC first and its top nibble A in the
    // upper half of the middle byte; 0x123 puts its top nibble 1 in the lower half and 23 last.
    // Writing one cell must keep the other's half.
    EXPECT_EQ((std::array{image[1], image[2], image[3]}), (std::array<std::uint8_t, 3>{0xBC, 0xA1, 0x23}));
    table.setRawCell(1, 0, 0x456);
    EXPECT_EQ((std::array{image[1], image[2], image[3]}), (std::array<std::uint8_t, 3>{0xBC, 0xA4, 0x56}));
    EXPECT_EQ(table.getRawCell(0, 0), 0xABC);
    table.setRawCell(0, 1, 9999);
    EXPECT_EQ(table.getRawCell(0, 1), 0xFFF);
    EXPECT_EQ(table.getRawCell(1, 0), 0x456);
}

TEST_F(MemoryMapTableTest, EveryCellGivesBackWhatWasWritten) {
    struct Case {
        const char* storage;
        int width;
        int highest;
        int byteSize;
    };
    for (const Case& c : {Case{"ubyte", 5, 255, 25},
                          {"sbyte", 5, 127, 25},
                          {"word", 5, 65535, 50},
                          {"sword", 5, 32767, 50},
                          {"u12", 16, 4095, 120},
                          {"u12", 5, 4095, 40}}) {
        SCOPED_TRACE(c.storage);
        define(c.storage, c.width, 5);
        // A u12 row is rounded up to whole bytes: 5 cells need 7.5, so 8 per row and 40 for five
        // rows, not the 38 of 25 cells in one run.
        EXPECT_EQ(table.getByteSize(), c.byteSize);
        // Gives each cell of a table a value of its own, so a write that spills into a neighbour
        // is noticed. That is also why the table is filled completely before it is read.
        const auto valueOf = [&](int x, int y) { return c.highest - 11 * x - 3 * y; };
        for (int y = 0; y < table.height; ++y)
            for (int x = 0; x < table.width; ++x)
                table.setRawCell(x, y, valueOf(x, y));
        for (int y = 0; y < table.height; ++y)
            for (int x = 0; x < table.width; ++x)
                ASSERT_EQ(table.getRawCell(x, y), valueOf(x, y)) << x << ", " << y;
    }
}

TEST_F(MemoryMapTableTest, CellsAreLimitedAndStayInsideTheTable) {
    define("ubyte", 4, 3);
    table.min = 0;
    table.max = 200;
    table.offset = -40;
    table.setRawCell(1, 2, 250);
    // Column 1 of row 2 is byte 2 * 4 + 1 = 9. The maximum cuts 250 to 200 in the image, and
    // reading adds the offset: 200 - 40 = 160.
    EXPECT_EQ(image[9], 200);
    EXPECT_EQ(table.getRawCell(1, 2), 160);
    table.setRawCell(1, 2, -60);
    EXPECT_EQ(image[9], 0);

    // Byte 12 is the first one behind the 4 by 3 table, where (4, 2) and (0, 3) would land by
    // plain arithmetic. It must keep its 7 and, with byte 9 back at 0, be the one byte that is not
    // zero.
    image[12] = 7;
    for (const auto& [x, y] : std::initializer_list<std::pair<int, int>>{{4, 2}, {0, 3}, {-1, 0}, {0, -1}}) {
        table.setRawCell(x, y, 100);
        EXPECT_EQ(table.getRawCell(x, y), 0);
    }
    EXPECT_EQ(std::count(image.begin(), image.end(), 0), static_cast<int>(image.size()) - 1);
}

TEST_F(MemoryMapTableTest, DefaultsComeFromTheCellList) {
    struct Case {
        const char* cells;
        std::array<int, 4> expected;
    };
    define("sword", 2, 2);
    table.defaultValue = 5;
    table.defHex = true;
    // Entries are hex, two blanks count as one, and a cell without an entry takes defaultValue. In
    // the next list 1G is no number and gives 0, and the fifth entry has no cell. A list that
    // starts with a blank is passed over as a whole.
    for (const Case& c : {Case{"0A 14  1E", {10, 20, 30, 5}},
                          {"-2 1G 0x10 FF 3", {-2, 0, 16, 255}},
                          {" 1 2 3 4", {5, 5, 5, 5}},
                          {"", {0, 0, 5, 5}}}) {
        table.cellDefaults = c.cells;
        table.restoreDefaults();
        for (int i = 0; i < 4; ++i)
            EXPECT_EQ(table.getRawCell(i % 2, i / 2), c.expected[i]) << '"' << c.cells << "\" cell " << i;
    }
}

TEST_F(MemoryMapTableTest, EditedCellsDifferFromTheReference) {
    define("word", 3, 2);
    table.setRawCell(2, 1, 50);
    const auto reference = image;
    table.setReferenceImage(reference);
    for (const auto& [raw, difference] :
         std::initializer_list<std::pair<int, int>>{{51, 1}, {49, -1}, {50, 0}}) {
        table.setRawCell(2, 1, raw);
        EXPECT_EQ(table.compareCellWithEcu(2, 1), difference);
    }
}

TEST_F(MemoryMapTableTest, TheLargestCellIsTheFirstOneByColumns) {
    define("sbyte", 3, 2);
    table.defaultValue = -3;
    table.setDefault();
    EXPECT_EQ(table.findMaxCell().value, 0);
    table.setRawCell(2, 0, 9);
    table.setRawCell(1, 1, 9);
    // The two nines are equal. Column 1 is searched before column 2, so (1, 1) wins although (2,
    // 0) lies in an earlier row.
    const auto cell = table.findMaxCell();
    EXPECT_EQ((std::array{cell.value, cell.x, cell.y}), (std::array{9, 1, 1}));
}
