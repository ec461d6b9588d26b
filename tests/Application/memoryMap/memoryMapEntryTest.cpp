/*
 * Exercises one eMemoryMapEntry over an image of 40 bytes: raw numbers, values with divider and
 * offset, display units, repairs, list names, texts and types. The fixture ties the entry to the
 * image, so a test can write through the entry and look at the bytes, or the other way round.
 * Tests choose a storage through define and then change fields such as divider or unit in place.
 * The choice between metric and imperial units reaches the entry through the installed settings,
 * not through a parameter.
 */
#include "Application/memoryMap/memoryMapEntry.h"

#include "Foundation/helpers/runMode.h"
#include "Foundation/settings/appSettings.h"

#include <gtest/gtest.h>

#include <array>
#include <numeric>

namespace {

class MemoryMapEntryTest : public testing::Test {
protected:
    MemoryMapEntryTest() { entry.setImage(image); }

    // A failed ASSERT leaves just this helper; the calling test goes on.
    void define(const char* storage, int bitPosition = 0) {
        ASSERT_TRUE(entry.setStorage(storage));
        entry.bitPosition = static_cast<std::uint8_t>(bitPosition);
    }

    void useImperialUnits() { settings.setValue(Option::usedUnits, 1); }

    eAppSettings settings;
    // Has to stand after settings, which it is built from and which must outlive it.
    ProgramObject<eAppSettings> installed{settings};
    std::array<std::uint8_t, 40> image{};
    eMemoryMapEntry entry;
};

} // namespace

// For each storage, offset, divider and unit system, a raw number has to survive three round
// trips: as itself, as a value, and as the rounded number a user sees in each unit.
TEST_F(MemoryMapEntryTest, EveryStorageGivesBackWhatWasWritten) {
    struct Case {
        const char* storage;
        int bitPosition;
        int lowest;
        int highest;
    };
    // The limits are those of the stored number, before the offset is added. Bit fields may cross
    // a byte boundary: "word:11" at bit 4 covers bits 4 to 14.
    constexpr Case cases[] = {
        {"ubyte", 0, 0, 255},        {"sbyte", 0, -128, 127},  {"word", 0, 0, 65535},
        {"sword", 0, -32768, 32767}, {"percent7", 0, 0, 99},   {"ubyte:3", 2, 0, 7},
        {"sbyte:4", 3, -8, 7},       {"word:11", 4, 0, 2047},  {"sword:9", 7, -256, 255},
        {"ubyte:8", 0, 0, 255},      {"word:16", 0, 0, 65535},
    };
    const wchar_t* const units[] = {L"", L"°C", L"kPa", L"kPa g", L"bar", L"km/h", L"Nm", L"kW"};

    for (const Case& c : cases)
        for (const int offset : {0, -40, 100})
            for (const float divider : {1.0f, 2.0f, 10.0f, 51.0f, 1000.0f, 0.5f, 0.1f, -4.0f})
                for (const int isImperial : {0, 1}) {
                    SCOPED_TRACE(testing::Message() << c.storage << " offset " << offset << " divider "
                                                    << divider << " imperial " << isImperial);
                    define(c.storage, c.bitPosition);
                    entry.offset = offset;
                    entry.divider = divider;
                    settings.setValue(Option::usedUnits, isImperial);
                    // Wide ranges are sampled: steps of 61 take a word through in 1075 numbers.
                    for (int stored = c.lowest; stored <= c.highest; stored += c.highest > 300 ? 61 : 1) {
                        // With offset -40, a ubyte holds raw numbers from -40 to 215.
                        const int raw = stored + offset;
                        entry.setRawValue(raw);
                        ASSERT_EQ(entry.getRawValue(), raw);
                        entry.setValue(entry.getValue());
                        ASSERT_EQ(entry.getRawValue(), raw);
                        for (const wchar_t* unit : units) {
                            entry.setUnit(unit);
                            // The rounded number has to keep enough decimals to tell neighbouring
                            // raw numbers apart, even after the conversion of units.
                            const double shown = entry.readableNumber(entry.getDisplayValue());
                            entry.setValue(entry.fromDisplayUnits(static_cast<float>(shown)));
                            ASSERT_EQ(entry.getRawValue(), raw) << entry.unit() << " " << shown;
                        }
                    }
                }
}

TEST_F(MemoryMapEntryTest, WritesAreLimitedToTheStorageAndTouchNothingElse) {
    struct Case {
        const char* storage;
        int bitPosition;
        int written;
        std::array<std::uint8_t, 2> bytes; ///< of an image that held A5 A5
        int read;
    };
    // Numbers out of range are limited, not wrapped. For "ubyte:3" at bit 2, 9 becomes 7, and
    // setting bits 2 to 4 of A5 gives BD. For "word:4" at bit 6, 99 becomes 15; bits 6 to 9 of the
    // little-endian word A5A5 are set, which gives A7E5, stored as E5 A7. Storages without a raw
    // number, "u12" and "string8", ignore the write and read as 0.
    constexpr Case cases[] = {
        {"ubyte", 0, -1, {0x00, 0xA5}, 0},          {"ubyte", 0, 300, {0xFF, 0xA5}, 255},
        {"sbyte", 0, -200, {0x80, 0xA5}, -128},     {"word", 0, -1, {0xFF, 0xFF}, 65535},
        {"sword", 0, 0x1234, {0x34, 0x12}, 0x1234}, {"ubyte:3", 2, 9, {0xBD, 0xA5}, 7},
        {"sbyte:4", 0, -9, {0xA8, 0xA5}, -8},       {"word:4", 6, 99, {0xE5, 0xA7}, 15},
        {"word:4", 6, -1, {0x25, 0xA4}, 0},         {"percent7", 0, 100, {0x7F, 0xA5}, 99},
        {"percent7", 0, -5, {0x00, 0xA5}, 0},       {"u12", 0, 5, {0xA5, 0xA5}, 0},
        {"string8", 0, 5, {0xA5, 0xA5}, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << c.storage << " " << c.written);
        image = {0xA5, 0xA5};
        define(c.storage, c.bitPosition);
        entry.setRawValue(c.written);
        // The outer parentheses keep the comma inside the braces from splitting the macro's
        // arguments.
        EXPECT_EQ((std::array{image[0], image[1]}), c.bytes);
        EXPECT_EQ(entry.getRawValue(), c.read);
    }
}

// Several bytes can read as the same percentage, as 126 and 127 do. The byte is signed when read:
// -127 is stored as 0x81 and reads as -99, although writing a negative percentage stores 0.
TEST_F(MemoryMapEntryTest, PercentStepsReadAsPercent) {
    define("percent7");
    for (const auto& [byte, percent] :
         std::initializer_list<std::pair<int, int>>{{127, 99}, {126, 99}, {64, 50}, {-127, -99}, {1, 0}}) {
        image[0] = static_cast<std::uint8_t>(byte);
        EXPECT_EQ(entry.getRawValue(), percent) << byte;
    }
}

// At offset 37 the word takes bytes 37 and 38. Index 1 would need bytes 39 and 40, one past the
// end, and must not be written by half. Index -20 lies 3 bytes before the image, and two thousand
// million words are more bytes than a 32-bit int can count. The sum of 7 shows that no other byte
// changed.
TEST_F(MemoryMapEntryTest, NothingBeyondTheImageIsReadOrWritten) {
    define("word");
    entry.byteOffset = 37;
    entry.setRawValue(7, 0);
    for (const int index : {1, -20, 2'000'000'000}) {
        entry.setRawValue(0xFFFF, index);
        EXPECT_EQ(entry.getRawValue(index), 0);
    }
    EXPECT_EQ(std::accumulate(image.begin(), image.end(), 0), 7);

    // With a read-only image the write is ignored and the earlier 7 stays.
    entry.setReadOnlyImage(image);
    entry.setRawValue(9);
    EXPECT_EQ(entry.getRawValue(), 7);
}

TEST_F(MemoryMapEntryTest, ValuesRoundToTheNearestRawNumber) {
    struct Case {
        float divider;
        float value;
        int raw;
    };
    define("sword");
    for (const Case& c : {Case{10, 2.25f, 23},
                          {10, -2.25f, -23},
                          {10, 2.35f, 23},
                          {-4, 100, 25},
                          {-4, -12, -3},
                          {0.1f, 30, 3}}) {
        entry.divider = c.divider;
        entry.setValue(c.value);
        EXPECT_EQ(entry.getRawValue(), c.raw) << c.value << " / " << c.divider;
    }
}

TEST_F(MemoryMapEntryTest, ImperialUnitsShowWhenTheUserChoseThem) {
    struct Case {
        const wchar_t* unit;
        const wchar_t* shownUnit;
        float value;
        float shown;
    };
    const Case cases[] = {
        {L"°C", L"°F", 5, 41},
        {L"kPa g", L"psi g", 100, 14.503774f},
        {L"kPa", L"psi", 100, 14.503774f},
        {L"bar", L"psi", 1, 14.503774f},
        {L"km/h", L"mph", 100, 62.13712f},
        {L"Nm", L"lbf·ft", 100, 73.7561f},
        {L"kW", L"hp", 100, 134.1022f},
        {L"RPM", L"RPM", 100, 100},
    };
    define("word");
    for (const Case& c : cases) {
        entry.setUnit(c.unit);
        entry.setValue(c.value);
        // The value was stored once, in the unit of the definition; changing the setting changes
        // only how it is shown.
        settings.setValue(Option::usedUnits, 0);
        EXPECT_EQ(entry.getUnitText(), c.unit);
        EXPECT_EQ(entry.getDisplayValue(), c.value);
        useImperialUnits();
        EXPECT_EQ(entry.getUnitText(), c.shownUnit);
        EXPECT_FLOAT_EQ(entry.getDisplayValue(), c.shown);
    }

    // 6 °C are 42.8 °F, shown as 43 because one raw step is 1.8 °F and needs no decimals. A
    // temperature difference is scaled without adding 32, so 5 becomes 9.
    entry.setUnit(L"°C");
    entry.setRawValue(6);
    EXPECT_EQ(entry.readableNumber(entry.getDisplayValue()), 43);
    entry.temperatureDifference = true;
    entry.setRawValue(5);
    EXPECT_EQ(entry.getDisplayValue(), 9);
}

// A number shows as many decimals as it takes to get back to its raw number. With divider 256,
// 14.7 is stored as 3763, which is 14.6992, and 14.7 leads back to 3763. But 14.695 is stored as
// 3762, and there 14.7 would lead to the neighbour, so three decimals stay.
TEST_F(MemoryMapEntryTest, NumbersReadAsTheyWereTyped) {
    struct Case {
        float divider;
        float typed;
        double shown;
    };
    define("word");
    for (const Case& c : {Case{256, 14.7f, 14.7},
                          {256, 14.695f, 14.695},
                          {256, 1 / 256.0f, 0.004},
                          {51, 2.5f, 2.51}, // half way between two steps
                          {51, 2.45f, 2.45},
                          {10, 0.1f, 0.1},
                          {0.1f, 120, 120}}) {
        entry.divider = c.divider;
        entry.setValue(c.typed);
        EXPECT_EQ(entry.readableNumber(entry.getValue()), c.shown) << c.typed << " / " << c.divider;
    }
}

// The range applies to the stored number, without the offset: with offset -40, raw -30 is stored
// as 10 and passes, while raw 61 is stored as 101 and fails. The default is written as a raw
// number, so 20 reads back as 20 with either offset.
TEST_F(MemoryMapEntryTest, ValuesFromFilesAreRepaired) {
    struct Case {
        int offset;
        int raw;
        int repaired;
    };
    define("ubyte");
    entry.min = 10;
    entry.max = 100;
    entry.defaultValue = 20;
    for (const Case& c : {Case{0, 100, 100}, {0, 101, 20}, {0, 9, 20}, {-40, -30, -30}, {-40, 61, 20}}) {
        entry.offset = c.offset;
        entry.setRawValue(c.raw);
        entry.checkValueInRange();
        EXPECT_EQ(entry.getRawValue(), c.repaired) << c.raw << " offset " << c.offset;
    }

    // Equal limits mean that there is no range, so 200 stays.
    entry.min = entry.max;
    entry.setRawValue(200);
    entry.checkValueInRange();
    EXPECT_EQ(entry.getRawValue(), 200) << "no range";
}

// A value that the edition doesn't allow, or that isn't in the list, gives way to an allowed one.
// The default of 3 is itself reserved for the other edition, so the result is 2.
TEST_F(MemoryMapEntryTest, ListValuesOfTheOtherEditionAreNotAllowed) {
    define("ubyte");
    entry.defaultValue = 3;
    entry.values.items = {{.value = 2, .name = "Off"},
                          {.value = 3, .name = "Wideband", .vetranoOnly = true},
                          {.value = 7, .name = ""}};
    entry.setRawValue(3);
    entry.checkValueInRange();
    EXPECT_EQ(entry.getRawValue(), 2);
    entry.setRawValue(0);
    entry.setDefault();
    EXPECT_EQ(entry.getRawValue(), 2);

    // The run mode is shared by the whole program, so it has to be put back or later tests would
    // run in the other edition.
    const RunMode usual = runMode();
    runMode().edition = Edition::vetrano;
    entry.setDefault();
    EXPECT_EQ(entry.getRawValue(), 3);
    runMode() = usual;

    EXPECT_EQ(entry.getValueText(3), "Wideband");
    // An item with an empty name reads differently from a value that isn't in the list. Searching
    // by name respects case and gives -1 when nothing matches.
    EXPECT_EQ(entry.getValueText(7), "Invalid");
    EXPECT_EQ(entry.getValueText(4), "Unknown");
    EXPECT_EQ(entry.listIndexOf(7), 2);
    EXPECT_EQ(entry.values.findListValue("Wideband"), 3);
    EXPECT_EQ(entry.values.findListValue("wideband"), -1);
}

// Item n names bit n - 1, and item 0 names the state with no bit set. The value 5 has bits 0 and 2
// set, hence items 1 and 3, "A,C". Bit 1 has no item here, so 2 gives an empty text.
TEST_F(MemoryMapEntryTest, BitFlagsJoinTheNamesOfAllSetBits) {
    entry.values.bitFlags = true;
    entry.values.items = {{.value = 0, .name = "Off"}, {.value = 1, .name = "A"}, {.value = 3, .name = "C"}};
    for (const auto& [value, text] :
         std::initializer_list<std::pair<int, const char*>>{{0, "Off"}, {1, "A"}, {5, "A,C"}, {2, ""}})
        EXPECT_EQ(entry.getValueText(value), text) << value;
}

TEST_F(MemoryMapEntryTest, TextsAreEightBitCharacters) {
    define("string8");
    entry.setStringValue(L"5 €");
    // The euro sign takes one byte, 0x80, as in Windows-1252.
    EXPECT_EQ(image[2], 0x80);
    EXPECT_EQ(entry.getStringValue(), L"5 €");
    entry.setStringValue("123456789");
    EXPECT_EQ(entry.getStringValue(), "12345678");
    // The ninth character is cut off and doesn't spill into the byte after the field.
    EXPECT_EQ(image[8], 0);

    // Tabs and double quotes turn into spaces.
    entry.setStringValue("a\tb\"c");
    EXPECT_EQ(entry.getStringValue(), "a b c");
    entry.setDefault();
    EXPECT_EQ(entry.getStringValue(), "");
}

// The list is named after the colon; without one, the entry's own name serves. "paramListX" passes
// as a plain "paramList".
TEST_F(MemoryMapEntryTest, TypesNameTheirValueList) {
    entry.name = "coils";
    for (const auto& [type, list] : std::initializer_list<std::pair<const char*, const char*>>{
             {"paramList", "coils"}, {"paramList:outputs", "outputs"}, {"paramListX", "coils"}}) {
        ASSERT_TRUE(entry.setType(type));
        EXPECT_EQ(entry.getType(), "paramList");
        EXPECT_EQ(entry.listName(), list);
    }
    EXPECT_EQ(entry.setType("colour").error(),
              "Unrecognized memory map entry type: colour for entry name coils");
}
