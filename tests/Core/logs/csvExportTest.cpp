/*
 * Writes small logs with exportCsv and compares the resulting text line by line. The fixture
 * records ten frames whose values follow from the frame index, and lines() exports them to one
 * path that later calls write again. Tests change settings, options or stored frames between two
 * exports, so the order of statements within a test matters.
 */
#include "Core/logs/csvExport.h"

#include "Application/liveData/liveData.h"
#include "Application/liveData/mathChannelSource.h"
#include "numberedFrames.h"
#include "support/common/decimalComma.h"
#include "support/common/foundation.h"

#include <gmock/gmock.h>
#include <wx/filename.h>
#include <wx/tokenzr.h>

#include <cmath>

using testing::ElementsAre;

namespace {

// A negative divider multiplies: raw -2 in frame 2 comes out as -4.000, while divider 10 turns raw
// 20 into 2.000. The semicolon in the user name would split its column, so the header has a space
// in its place.
constexpr char definition[] = R"(<log><frameData><variables>
    <symbol guid="0" name="zero" storage="ubyte" type="value"/>
    <symbol guid="1" name="number" storage="sword" type="value" divider="-2"/>
    <symbol guid="2" name="fast" userName="Fast; two times" storage="word" type="value" divider="10" logFreqMult="2"/>
    <symbol guid="3" name="heat" storage="sbyte" type="value" unit="C"/>
</variables></frameData></log>)";

/// One channel with a value for every second frame.
class HalfMath : public MathChannelSource {
public:
    std::vector<int> ids() const override { return {firstMathChannelId}; }
    int findByName(const wxString&) const override { return noChannel; }
    wxString displayName(int) const override { return "math.half"; }
    wxString unit(int) const override { return {}; }
    ValueRange displayRange(int) override { return {}; }
    std::span<const float> samples(int, int frame) override {
        m_value = frame % 2 == 0 ? frame / 2.0f : NAN;
        // The span points at m_value, so a sample holds only until the next call overwrites it.
        // NAN means no value and ends up as an empty cell.
        return {&m_value, 1};
    }

private:
    float m_value = 0;
};

} // namespace

class CsvExportTest : public testing::Test {
protected:
    CsvExportTest() {
        EXPECT_TRUE(live.liveMap.parseXMLFile(foundation.folder.write("log.xml", definition)));
        live.liveMap.mathChannels = &math;
        for (int i = 0; i < 10; ++i) {
            eLogFrame frame;
            const auto set = [&](const char* name, int raw, int sample = 0) {
                eLogMapEntry& channel = *live.liveMap.findChannel(name);
                // setRawValue writes into the frame that was bound last, so each new frame must be
                // bound before its values are set.
                channel.bindTo(frame);
                channel.setRawValue(raw, sample);
            };
            set("number", -i);
            set("fast", 10 * i);
            set("fast", 10 * i + 5, 1);
            set("heat", 100);
            live.frames.record({&frame, 1});
        }
        // What is shown provisionally gets no row: the first test expects eleven lines, the header
        // and ten recorded frames.
        live.frames.showProvisional({});
    }

    std::vector<std::string> lines(const CsvOptions& options) {
        const wxString path = foundation.folder.path("log.csv");
        EXPECT_TRUE(exportCsv(live, path, options, [](double) { return true; }));
        std::vector<std::string> found;
        // With white space as the only delimiter the tokenizer skips empty tokens, so a blank line
        // in the file would go unnoticed here.
        wxStringTokenizer tokens(fileContent(path), "\n");
        while (tokens.HasMoreTokens())
            found.push_back(tokens.GetNextToken().utf8_string());
        return found;
    }

    TestFoundation foundation;
    LiveData live;
    HalfMath math;
};

TEST_F(CsvExportTest, EveryChannelHasAColumnInTheUsersUnits) {
    const auto metric = lines({});
    ASSERT_EQ(metric.size(), 11u);
    EXPECT_EQ(metric[0], "TIME;number;Fast  two times;heat;math.half;");
    EXPECT_EQ(metric[3], "0.080;-4.000;2.000;100.000;1.000;");
    EXPECT_EQ(metric[4], "0.120;-6.000;3.000;100.000;;");

    // Only the channel with a unit changes: 100 C becomes 100 * 1.8 + 32 = 212.
    foundation.settings.setValue(Option::usedUnits, 1);
    EXPECT_EQ(lines({})[3], "0.080;-4.000;2.000;212.000;1.000;");

    const DecimalComma system(foundation.folder);
    EXPECT_EQ(lines({})[0], metric[0]);
    EXPECT_EQ(lines({})[4], "0,120;-6,000;3,000;212,000;;");
}

TEST_F(CsvExportTest, ChosenChannelsAndFramesCanHaveSeveralRowsEach) {
    CsvOptions options;
    // An id without a channel is skipped and the repeated 2 gets one column. Ten frames with four
    // rows each and the header make 41 lines.
    options.channels = {{2, noChannel, firstMathChannelId, 2}};
    options.rowsPerFrame = 4;
    EXPECT_EQ(lines(options).size(), 41u);

    // A reversed selection is put in order and its end is exclusive, so 6 and 5 select frame 5
    // alone. Its time starts at zero, its two samples (50 and 55, divided by 10) fill two rows
    // each, and the odd frame has no math value.
    options.selectionStart = 6;
    options.selectionEnd = 5;
    EXPECT_THAT(lines(options), ElementsAre("TIME;Fast  two times;math.half;", "0.000;5.000;;",
                                            "0.010;5.000;;", "0.020;5.500;;", "0.030;5.500;;"));
    // An end behind the log is cut to its length: frames 6 to 9 give 16 rows and the header.
    options.selectionEnd = 1000;
    EXPECT_EQ(lines(options).size(), 17u);
}

TEST_F(CsvExportTest, TheTimeGoesOnWhereFramesAreMissing) {
    ASSERT_TRUE(live.liveMap.parseXMLFile(foundation.program.liveDefinition(3075)));
    live.frames.clearStoredFrames();
    eLogMapEntry stamp = *live.liveMap.findChannel("frameStamp");
    // The stamp wraps after 256 frames, so it can't measure long gaps alone. From 227 to 6500 it
    // advances by 129, and the time of day has to supply the other 24 rounds: 24 * 256 + 129 =
    // 6273 frames.
    for (const int number : {200, 201, 226, 227, 6500}) {
        eLogFrame frame;
        stamp.bindTo(frame);
        stamp.setRawValue(number % 256);
        frame.setTimeOfDay(number / logFrameRate);
        live.frames.record({&frame, 1});
    }
    // An empty choice of channels leaves just the time column, unlike no choice, which exports
    // them all.
    EXPECT_THAT(lines({.channels = {{}}}),
                ElementsAre("TIME;", "0.000;", "0.040;", "1.040;", "1.080;", "252.000;"));
    // Frames 1 to 4 fall apart at the two gaps: 1, then 2 and 3, then 4.
    EXPECT_EQ(live.times.stretches(1, 5).size(), 3u);
}

TEST_F(CsvExportTest, CancelLeavesNoFile) {
    // The log must be long enough for a second progress report, or the export would finish before
    // it can be cancelled.
    for (int i = 0; i < 400; ++i)
        live.frames.record(numberedFrames(1000));
    const wxString path = foundation.folder.path("cancelled.csv");
    int reports = 0;
    // Cancelling counts as success, so the caller sees no error; false is kept for a file that
    // can't be written, as at the end of this test.
    EXPECT_TRUE(exportCsv(live, path, {.rowsPerFrame = 4}, [&](double share) {
        EXPECT_TRUE(share > 0 && share < 1);
        return ++reports < 2;
    }));
    EXPECT_EQ(reports, 2);
    EXPECT_FALSE(wxFileName::FileExists(path));
    EXPECT_FALSE(exportCsv(live, foundation.folder.path("missing/a.csv"), {}, [](double) { return true; }));
}
