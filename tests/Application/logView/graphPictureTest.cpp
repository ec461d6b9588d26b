/*
 * Paints recorded logs into a pixel buffer and checks single pixels and cursor texts against
 * places worked out by hand. The fixture builds a small log map, an empty math store and one
 * strip; a test then records frames, sets channels and zoom in the shared view, and calls paint()
 * or readouts(). Both read the same sources and view, so a change there counts from the next call
 * on. paint() also keeps the strips' texts, which a cursor drawn later takes to find the marks.
 * With a range of 0 to 100, a value v is expected at row 113 - v.
 */
#include "Application/channels/logChannelSettings.h"
#include "Application/logView/graphCursor.h"
#include "Application/logView/graphPainter.h"
#include "Application/math/mathChannelStore.h"
#include "Application/plot/blockTypefaces.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>

#include <random>

namespace {

/// One strip of 400 × 126 pixels in the dark scheme: a range spans the 100 rows from 113 up to 13.
class GraphPicture : public testing::Test {
protected:
    // The first four are guids from the map below. 4096 has no symbol there, yet its readout lists
    // analogIn1 and analogIn2 together.
    static constexpr int slow = 1, fast = 2, lambda = 3, faults = 4, analogInputs = 4096;

    // A gaugeMax of 100 over 100 rows makes one unit one row, so 80 lies at row 33. logFreqMult
    // gives fast four samples a frame, and the divider turns a raw 40 of lambda into 0.40.
    GraphPicture() {
        const auto loaded =
            live.liveMap.parseXMLFile(foundation.folder.write("a.xml", R"(<log><frameData><variables>
            <symbol guid="0" name="zero" type="value" storage="ubyte"/>
            <symbol guid="1" name="slow" type="value" storage="ubyte" gaugeMax="100"/>
            <symbol guid="2" name="fast" type="value" storage="ubyte" gaugeMax="100" logFreqMult="4"/>
            <symbol guid="3" name="lambda" type="value" storage="ubyte" divider="100"/>
            <symbol guid="4" name="faults" type="paramList" storage="ubyte"/>
            <symbol guid="5" name="analogIn1" type="value" storage="ubyte" gaugeMax="100"/>
            <symbol guid="6" name="analogIn2" type="value" storage="ubyte" gaugeMax="100"/>
            <paramlist name="faults" bitfield="1"><list value="0" name="None"/><list value="1" name="MAP"/>
            <list value="2" name="CLT"/></paramlist></variables></frameData></log>)"));
        EXPECT_TRUE(loaded) << loaded.error();
        math.load(foundation.folder.write("math.xml", R"(<mathChannels version="1" nextId="8192"/>)"));
        view.width = 400;
        view.height = 138;
        view.strips = {{0, 0, 126}};
        view.showsExtremes = false;
    }

    /// `value` gives a channel's raw value by the number of the sample.
    void record(int frameCount, int channel, const std::function<int(int)>& value) {
        // Each call appends new frames in which the other channels stay 0. Calls for several
        // channels therefore follow one another in time and do not fill the same frames.
        std::vector<eLogFrame> frames(frameCount);
        // A copy, because it gets bound to local frames that end with this call, while the map's
        // entry lives on.
        eLogMapEntry entry = live.liveMap.entryAt(channel);
        // Counts samples, not frames: for fast, sample 6 goes to frame 1 as its element 2.
        for (int sample = 0; sample < frameCount * entry.elementCount; ++sample) {
            entry.bindTo(frames[sample / entry.elementCount]);
            entry.setRawValue(value(sample), sample % entry.elementCount);
        }
        live.frames.record(frames);
    }

    void paint() { texts = paintGraph(sources, view, faces, picture); }

    /// The first row of a column that the red of slot 0 has touched; −1 for none.
    int topOfRed(int x) const {
        // Red has to exceed blue by more than 100, so white and grey text or grid lines do not
        // count. The search starts at row 1 and leaves out the strip's top row.
        for (int y = 1; y < 126; ++y)
            if (const auto pixel = picture.row(y)[x]; (pixel >> 16) > 100 + (pixel & 255)) return y;
        return -1;
    }

    wxString readouts(int x) {
        // Joins the texts in the order the cursor gives them and ends with its frame, as in "50;1:
        // 0;2: 0;@5". Nothing is painted, so this works without a paint() before it.
        const GraphCursor cursor(sources, view, faces, x);
        wxString text;
        for (const GraphCursor::Readout& readout : cursor.readouts())
            text += readout.box.text + ";";
        return text + wxString::Format("@%d", cursor.frame());
    }

    TestFoundation foundation;
    // Has to stand before settings, math and sources: members are built in the order of
    // declaration, and those three are built from it.
    LiveData live;
    LogChannelSettings settings{live};
    MathChannelStore math{live};
    GraphSources sources{live, settings, math};
    GraphView view;
    BlockTypefaces faces;
    PixelBuffer picture;
    std::vector<StripTexts> texts;
};

TEST_F(GraphPicture, OneSampleInAnHourIsSeenAtItsPlaceAtEveryZoom) {
    // Four samples a frame make this the first sample of frame 60001. A fast channel's samples
    // fill the stretch that leads up to their frame, so this one is drawn at the place of frame
    // 60000.
    record(90000, fast, [](int sample) { return sample == 4 * 60001 ? 80 : 20; });
    view.channels[0] = fast;
    for (const double zoom : {0.0625, 0.75, 1.0, 8.0, 50.0}) {
        view.zoom = zoom;
        // Puts the peak near x = 300 at each zoom. At 0.0625 a column covers 16 frames, or 64
        // samples, and the single peak must still reach row 33 there, while 30 pixels to the left
        // the trace lies at row 93.
        view.firstFrame = 60000 - static_cast<int>(300 / zoom);
        paint();
        const int x = static_cast<int>(view.xOf(60000));
        EXPECT_NEAR(topOfRed(x), 33, 1) << zoom;
        EXPECT_EQ(topOfRed(x - 30), 93) << zoom;
    }
}

TEST_F(GraphPicture, AMathTraceLiesOnItsChannelAndBreaksWhereItHasNoValue) {
    // Frames 300 to 349 hold 0, so the formula divides 0 by 0 there and has no value; elsewhere it
    // gives back the value of slow.
    record(500, slow, [](int frame) { return frame / 50 == 6 ? 0 : 10 + frame % 70; });
    const int id = *math.addOrUpdate(noChannel, {"same", "[slow] * [slow] / [slow]"});
    // Without this fixed range the math trace would not have to share the scale of slow, and its
    // rows could not be compared.
    ASSERT_TRUE(settings.set(id, {.min = 0, .max = 100, .autoscale = false}));
    view.channels[0] = slow;
    paint();
    std::vector<int> rows;
    // The columns end at 297, short of the gap that starts at frame 300, so the edge of the break
    // plays no part in the comparison.
    for (int x = 200; x < 298; ++x)
        rows.push_back(topOfRed(x));
    view.channels[0] = id;
    paint();
    for (int x = 200; x < 298; ++x)
        ASSERT_EQ(topOfRed(x), rows[x - 200]) << x;
    EXPECT_EQ(topOfRed(320), -1);
    EXPECT_EQ(readouts(320), "n/a;@320");
}

// The three records make frames 0-9, 10-19 and 20-29, one channel in each. At 8 pixels a frame, x
// = 22 is 2.75 frames in: a plain line is read between the 20 and 30 of its neighbours, while with
// points the near sample's 30 counts, and the frame is 2 both times. At x = 84, or 10.5 frames,
// fast reads sample 6 of its record, which frame 11 holds. A raw 3 of faults sets bits 1 and 2,
// hence both names. Channel 777 does not exist, which leaves no readout and frame -1.
TEST_F(GraphPicture, TheCursorReadsEveryKindOfTrace) {
    record(10, slow, [](int frame) { return 10 * frame; });
    record(10, fast, [](int sample) { return sample; });
    record(10, faults, [](int) { return 3; });
    view.zoom = 8;
    const struct {
        int left, right, x;
        DrawMode mode;
        const char* expected;
    } cases[] = {{slow, noChannel, 22, DrawMode::line, "27;@2"},
                 {slow, noChannel, 22, DrawMode::lineAndPoints, "30;@2"},
                 {slow, fast, 84, DrawMode::line, "0;6;@11"},
                 {noChannel, fast, 239, DrawMode::line, "0;@29"},
                 {faults, noChannel, 200, DrawMode::line, "MAP,CLT;@25"},
                 {analogInputs, slow, 40, DrawMode::line, "50;1: 0;2: 0;@5"},
                 {noChannel, 777, 40, DrawMode::line, "@-1"}};
    for (const auto& each : cases) {
        view.channels[0] = each.left;
        view.channels[1] = each.right;
        view.drawMode = each.mode;
        EXPECT_EQ(readouts(each.x), each.expected);
    }
}

// The range end outlives clearStoredFrames(), so the order of the cases matters: 0.40 gets 5% of
// room and ends at 0.42, 1.20 raises the end to 1.26, and the later 0.50 does not bring it down
// again.
TEST_F(GraphPicture, AnAutoscaledRangeHoldsTheHighestValueFromTheFirstPaintOn) {
    live.liveMap.entryAt(lambda).display.autoscale = true;
    view.channels[0] = lambda;
    for (const auto& [raw, end] : {std::pair{40, 0.42f}, {97, 1.0f}, {120, 1.26f}, {50, 1.26f}}) {
        live.frames.clearStoredFrames();
        record(400, lambda, [raw](int) { return raw; });
        paint();
        EXPECT_FLOAT_EQ(live.liveMap.entryAt(lambda).observedMax, end);
        // The divider of 100 and the 100 rows of the range cancel out, so raw / end is already the
        // height in rows: 40 / 0.42 is about 95.
        EXPECT_NEAR(topOfRed(300), 113 - raw / end, 1);
    }
}

TEST_F(GraphPicture, AFaultOfOneFrameShowsInItsRowAtTheWidestZoom) {
    // At 16 frames a column, frame 4803 falls into column 300, which covers frames 4800 to 4815.
    // Column 302 must stay free of red, so the fault may not smear.
    record(6400, faults, [](int frame) { return frame == 4803 ? 2 : 0; });
    view.channels[0] = faults;
    view.zoom = 0.0625;
    paint();
    EXPECT_NEAR(topOfRed(300), 63, 2);
    EXPECT_EQ(topOfRed(302), -1);
}

TEST_F(GraphPicture, AMarkMakesWayForTheCursorsValue) {
    record(400, slow, [](int frame) { return frame == 200 ? 95 : 80; });
    view.channels[0] = slow;
    view.showsExtremes = true;
    paint();
    // References into texts, which stay valid only as long as paint() is not called again.
    const auto& [box, leader] = texts.at(0).marks().at(0);
    const PixelRect mark = box.place;
    // Both lambdas read the picture anew at each call, so they show what the last cursor has
    // changed.
    const auto corner = [&] { return picture.row(mark.y)[mark.x]; };
    const auto leaderEnd = [&] { return picture.row(int(leader[1].y))[int(leader[1].x)]; };
    const auto boxColour = corner(), lineColour = leaderEnd();
    // Far from the mark, the cursor must leave its pixels alone. The second cursor goes onto the
    // same picture without a repaint, so its check relies on this one.
    GraphCursor(sources, view, faces, 380, texts).draw(picture);
    EXPECT_EQ(corner(), boxColour);
    EXPECT_EQ(leaderEnd(), lineColour);
    // Just right of the mark, the cursor's value needs the mark's place. Box and leader must then
    // go together.
    GraphCursor(sources, view, faces, mark.right() + view.band() + 10, texts).draw(picture);
    EXPECT_NE(corner(), boxColour);
    EXPECT_NE(leaderEnd(), lineColour) << "a line that leads nowhere";
}

TEST_F(GraphPicture, TheCursorStaysInItsBoundsWhateverTheView) {
    // A fixed seed gives the same views in each run, so a failing run number can be repeated.
    std::mt19937 random(3);
    const auto pick = [&](int count) { return static_cast<int>(random() % count); };
    record(3000, fast, [&](int) { return pick(256); });
    // Mixes log channels, the math channel 8192 added below and ids without a channel, such as
    // 9000.
    const int ids[] = {noChannel, slow, fast, lambda, faults, analogInputs, 4100, 8192, 9000, 70000};
    ASSERT_TRUE(math.addOrUpdate(noChannel, {"wild", "1e30 / ([fast] - 9)"}));
    for (int run = 0; run < 150; ++run) {
        for (int& id : view.channels)
            id = ids[pick(std::size(ids))];
        view.width = 1 + pick(300);
        // back() below is valid even if no channel is in use, as the layout then still gives one
        // strip. The height may be 0.
        view.strips = stripLayout(usedStrips(view.channels, live.liveMap), equalStripWeights, pick(600));
        view.height = view.strips.back().bottom() + pick(20);
        // Powers of two from 1/16 to 32 pixels a frame.
        view.zoom = std::ldexp(1, pick(10) - 4);
        view.firstFrame = pick(3000);
        view.drawMode = DrawMode(pick(4));
        view.markingChannel = ids[pick(std::size(ids))];
        view.selection = {double(pick(3000)), double(pick(3000))};
        view.displayScale = 1 + pick(2);
        view.showsExtremes = true;
        paint();

        const PixelBuffer before = picture;
        const GraphCursor cursor(sources, view, faces, pick(view.width), texts);
        const PixelRect covered = cursor.bounds();
        cursor.draw(picture);
        // Puts the old pixels back inside the stated bounds only. Whatever the cursor drew outside
        // them remains and makes the comparison fail.
        picture.paste(before.copy(covered), covered.x, covered.y);
        // Compares the whole buffer in one go: the rows lie one after another, and row(height) is
        // the end of the last one.
        ASSERT_TRUE(std::equal(before.row(0), before.row(before.height()), picture.row(0))) << run;
    }
}

} // namespace
