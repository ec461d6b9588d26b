/*
 * Builds logger files from a head and four-byte records and checks the frames that importNq3Log
 * makes of them. The attribute "channel" in the definition ties a symbol to the records with that
 * number. Records carry a slot, four of which make a frame, and the importer fills the frames
 * between them. Refused files must leave the stored frames alone.
 */
#include "Core/logs/loggerImport.h"

#include "Application/liveData/liveData.h"
#include "Foundation/texts/textNames.h"
#include "numberedFrames.h"
#include "support/common/tempFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr char definition[] = R"(<log><frameData><variables>
    <symbol guid="0" name="zero" storage="ubyte" type="value"/>
    <symbol guid="1" name="speed" storage="word" type="value" logFreqMult="2" channel="1"/>
    <symbol guid="2" name="heat" storage="sbyte" type="value" channel="22"/>
    <symbol guid="3" name="gear" storage="ubyte" type="value" interpolate="0" channel="5"/>
    <symbol guid="4" name="state" storage="ubyte" type="paramList" channel="6"/>
    <symbol guid="5" name="silent" storage="ubyte" type="value" channel="7"/>
    <symbol guid="6" name="frameStamp" storage="ubyte" type="value"/>
</variables></frameData></log>)";

std::string head(int start) {
    // The length is given because the bytes contain zeros, at which a plain C string would end.
    std::string bytes("NQ3\0\x03\x0C\0\0", 8);
    // The start time follows as four bytes, lowest first, in seconds of the day: 86399 is
    // 23:59:59.
    for (int shift : {0, 8, 16, 24})
        bytes += static_cast<char>(start >> shift);
    return bytes;
}

// The value takes two bytes, the lower one first, so 0xFFFB is read as -5.
std::string record(int channel, int slot, int value) {
    return {static_cast<char>(channel), static_cast<char>(slot), static_cast<char>(value),
            static_cast<char>(value >> 8)};
}

} // namespace

class LoggerImportTest : public testing::Test {
protected:
    LoggerImportTest() { EXPECT_TRUE(live.liveMap.parseXMLFile(folder.write("log.xml", definition))); }

    std::vector<int> valuesOf(const char* name, int sample = 0) {
        std::vector<int> values;
        for (int i = 0; i < live.frames.recordedFrameCount(); ++i)
            values.push_back(
                live.liveMap.findChannel(name)->rawValueIn(live.frames.getLogFrame(i).bytes, sample));
        return values;
    }

    TempFolder folder;
    LiveData live;
};

TEST_F(LoggerImportTest, ChannelsAreFilledBetweenTheirSlots) {
    // Slot 17 lies in frame 4, which makes five frames. Channel 99 belongs to no symbol and is
    // passed over without a warning.
    const std::string log = head(86399) + record(1, 0, 1000) + record(22, 2, 0xFFFB) + record(5, 3, 1) +
                            record(6, 4, 2) + record(99, 5, 7) + record(1, 12, 1600) + record(5, 14, 3) +
                            record(6, 15, 4) + record(1, 16, 1600) + record(22, 17, 5);
    const auto loaded = importNq3Log(live, folder.write("a.nq3", log));
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->frames, 5);
    EXPECT_TRUE(loaded->warning.empty());
    // Speed has two samples per frame, so slots 0 and 12 are six samples apart and each step is
    // 600 / 6 = 100.
    EXPECT_THAT(valuesOf("speed"), ElementsAre(1000, 1200, 1400, 1600, 1600));
    EXPECT_THAT(valuesOf("speed", 1), ElementsAre(1100, 1300, 1500, 1600, 1600));
    // From -5 in frame 0 to 5 in frame 4 each step is 2.5, and halves are rounded away from zero:
    // -2.5 becomes -3.
    EXPECT_THAT(valuesOf("heat"), ElementsAre(-5, -3, 0, 3, 5));
    // Gear, by its interpolate="0", and state, as a paramList, hold a value until the next one.
    // The first value of state lies in frame 1 and also fills frame 0.
    EXPECT_THAT(valuesOf("gear"), ElementsAre(1, 1, 1, 3, 3));
    EXPECT_THAT(valuesOf("state"), ElementsAre(2, 2, 2, 4, 4));
    // A channel without records stays zero, while the frame stamp is counted up by the importer.
    EXPECT_THAT(valuesOf("silent"), ElementsAre(0, 0, 0, 0, 0));
    EXPECT_THAT(valuesOf("frameStamp"), ElementsAre(0, 1, 2, 3, 4));
    EXPECT_EQ(live.frames.getLogFrame(0).timeOfDay(), 86399);

    // The same slot again is a round of 12 frames later.
    ASSERT_TRUE(
        importNq3Log(live, folder.write("b.nq3", head(0) + record(1, 8, 0) + record(1, 8, 120) + "x"), true));
    EXPECT_EQ(live.frames.recordedFrameCount(), 5 + 15);
    EXPECT_EQ(valuesOf("speed")[5 + 8], 60);
}

TEST_F(LoggerImportTest, OtherFilesAreRefused) {
    live.frames.record(numberedFrames(3));
    for (const std::string& content :
         {std::string(), std::string("NQ3"), std::string("a text that is long enough")}) {
        const auto loaded = importNq3Log(live, folder.write("a.nq3", content));
        ASSERT_FALSE(loaded) << content;
        EXPECT_EQ(loaded.error(), localizedText(Text::notALoggerFile));
    }
    EXPECT_FALSE(importNq3Log(live, folder.path("missing.nq3")));
    // A head without records is a logger file, but an empty one, so it gets a different text from
    // foreign content.
    const wxString empty = folder.write("empty.nq3", head(0));
    EXPECT_EQ(importNq3Log(live, empty).error(), localizedText(Text::logFileEmpty, empty));
    EXPECT_EQ(live.frames.recordedFrameCount(), 3);
}
