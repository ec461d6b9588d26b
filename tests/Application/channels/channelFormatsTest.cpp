/*
 * Pins down the text that each view shows for a channel value: how many decimals, whether it is
 * cut or rounded, in which unit, and what appears when there is no value. The first two tests
 * build readings by hand; the last one loads a small definition and lets `readChannel` choose
 * between recorded frames, the frame under the cursor and the live history.
 */
#include "Application/channels/channelFormats.h"
#include "Application/channels/channelReader.h"
#include "Application/liveData/liveData.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>

namespace {

/// Every view's text for the same values; one row a channel.
TEST(ChannelFormats, EveryViewHasItsOwnRule) {
    TestFoundation foundation;
    // With divider 1 the axis rounds 12.9 to 13 while the other views cut it to 12, and -0.4 loses
    // its minus sign. For 0.8754 the views part ways: tile and bar stop at 0.88, the axis at
    // 0.875, and with divider 2000 list and cursor go on to 0.8754.
    const struct {
        float divider;
        int precision;
        const char* unit;
        float shown;
        const char *tile, *bar, *list, *cursor, *axis;
    } cases[] = {
        {1, 0, "RPM", 12.9f, "12", "12", "12", "12", "13"},
        {1, 0, "", -0.4f, "0", "0", "0", "0", "0"},
        {10, 0, "V", 12.34f, "12.3", "12.3", "12.34", "12.34", "12.3"},
        {100, 0, "", 12.34f, "12.34", "12.34", "12.34", "12.34", "12.34"},
        {1000, 3, "", 0.8754f, "0.88", "0.88", "0.88", "0.875", "0.875"},
        {2000, 4, "", 0.8754f, "0.88", "0.88", "0.8754", "0.8754", "0.875"},
        {0.5f, 0, "rpm", 250000, "250000.0", "250000.0", "250000", "250000", "250000"},
    };
    for (const auto& each : cases) {
        eLogMapEntry channel;
        channel.divider = each.divider;
        channel.precision = each.precision;
        channel.setUnit(each.unit);
        const ChannelReading reading{&channel, true, false, 0, each.shown, each.shown};
        EXPECT_EQ(formatTileValue(reading), each.tile);
        EXPECT_EQ(formatBarValue(reading), each.bar);
        EXPECT_EQ(formatListValue(reading), each.list);
        EXPECT_EQ(formatCursorValue(channel, each.shown), each.cursor);
        EXPECT_EQ(formatChannelValue(channel, each.shown), each.axis);
    }
    // The pieces are 2, 2.3 and 2.35: a dial stops at two decimals even if three are asked for.
    EXPECT_EQ(formatDialValue(2.345, 0) + formatDialValue(2.345, 1) + formatDialValue(2.345, 3), "22.32.35");
    // Again 2, 2.3 and 2.35, but from other arguments: a scale label has one decimal fewer than it
    // is given, and with none 2.9 is cut to 2.
    EXPECT_EQ(formatScaleLabel(2.9, 0) + formatScaleLabel(2.345, 2) + formatScaleLabel(2.345, 3), "22.32.35");
}

TEST(ChannelFormats, PressuresInPsiKeepDecimals) {
    TestFoundation foundation;
    foundation.settings.setValue(Option::usedUnits, 1);
    eLogMapEntry channel;
    channel.userName = "Boost";
    channel.elementCount = 4;
    channel.setUnit("kPa g");
    // 100 kPa are 14.504 psi. The reading carries both, and the texts show the last one.
    const ChannelReading reading{&channel, true, false, 100, 100, 14.504f};
    EXPECT_EQ(formatTileValue(reading), "14.5");
    EXPECT_EQ(formatListValue(reading), "14.50");
    EXPECT_EQ(formatCursorValue(channel, 14.504f), "14.50");
    EXPECT_EQ(formatChannelValue(channel, 14.504f), "14.5");
    // The unit's name changes to psi along with the value. No reading is passed, so the 100Hz
    // comes from the channel, where `elementCount` is the one number set.
    EXPECT_EQ(formatChannelLabel(channel, true, true), L"Boost▲▼ (psi g)[100Hz]");
}

TEST(ChannelFormats, ListsShowNamesAndGaugesTheFrameUnderTheCursor) {
    TestFoundation foundation;
    LiveData liveData;
    ASSERT_TRUE(liveData.liveMap.parseXMLFile(foundation.folder.write("a.xml", R"(<log><frameData><variables>
        <symbol guid="0" name="zero" type="value" storage="ubyte"/>
        <symbol guid="1" name="state" type="paramList" storage="ubyte"/>
        <symbol guid="2" name="flags" type="paramList" storage="ubyte"/>
        <symbol guid="3" name="other" type="value" storage="ubyte" vetranoOnly="1"/>
        <paramlist name="state"><list value="0" name="Off"/><list value="1" name="On"/></paramlist>
        <paramlist name="flags" bitfield="1"><list value="1" name="A"/><list value="2" name="B"/></paramlist>
        </variables></frameData></log>)")));
    EXPECT_EQ(formatTileValue(readChannel(liveData, 1)), "---");
    EXPECT_EQ(formatTileValue(readChannel(liveData, noChannel)), "---");
    EXPECT_EQ(formatListValue(readChannel(liveData, 1)), "---") << "nothing is off while no ECU says so";

    std::array<eLogFrame, 2> frames;
    // One byte a symbol, in the order of the definition. State 1 is On, and flags 3 is 1 + 2, so
    // both A and B.
    frames[0].bytes = {0, 1, 3, 7};
    // No flag has the value 8, so the tile says Unknown while the bar shows the bare number.
    frames[1].bytes = {0, 0, 8, 7};
    liveData.frames.record(frames);
    // Before a cursor is set, the later of the two recorded frames counts.
    EXPECT_EQ(formatTileValue(readChannel(liveData, 1)), "Off");
    EXPECT_EQ(formatTileValue(readChannel(liveData, 2)), "Unknown");
    EXPECT_EQ(formatBarValue(readChannel(liveData, 2)), "8");
    EXPECT_EQ(formatListValue(readChannel(liveData, 3)), "---") << "not in this edition";

    liveData.cursorFrame = 0;
    EXPECT_TRUE(readChannel(liveData, 1).isPast);
    EXPECT_EQ(formatTileValue(readChannel(liveData, 1)), "On");
    EXPECT_EQ(formatListValue(readChannel(liveData, 2)), "A,B");

    // With the cursor gone, the reading comes from the present again and is no longer marked as
    // past.
    liveData.cursorFrame = LiveData::noCursor;
    liveData.history.add(frames[1]);
    EXPECT_FALSE(readChannel(liveData, 1).isPast);
    EXPECT_EQ(formatTileValue(readChannel(liveData, 1)), "Off");
    liveData.history.clear();
    // Both recorded frames are still stored, but without a cursor they do not fill in for the
    // cleared history.
    EXPECT_EQ(formatTileValue(readChannel(liveData, 1)), "---") << "the engine is out of sight";
}

} // namespace
