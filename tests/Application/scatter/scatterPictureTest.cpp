/*
 * Records frames of three one-byte channels, draws them as a scatter plot and counts coloured
 * pixels where the points belong. Separate tests read single axes to check smoothing and the
 * spreading of values. The last test changes data and settings at random and compares the picture
 * kept up to date with one drawn from scratch. One format, chosen so that a step of a channel is a
 * pixel, makes the expected places easy to compute.
 */
#include "Application/scatter/scatterPicture.h"

#include "Application/liveData/liveData.h"
#include "Application/plot/blockTypefaces.h"
#include "support/common/foundation.h"

#include <random>

class ScatterPictureTest : public testing::Test {
protected:
    ScatterPictureTest() {
        // The limits of y are given in reverse, yet the plot is expected with 0 at the bottom and
        // 200 at the top.
        EXPECT_TRUE(
            live.liveMap.parseXMLFile(foundation.folder.write("log.xml", R"(<log><frameData><variables>
            <symbol guid="0" name="x" type="value" storage="ubyte" gaugeMax="200" unit="kPa" logFreqMult="2"/>
            <symbol guid="1" name="y" type="value" storage="ubyte" gaugeMin="200" gaugeMax="0"/>
            <symbol guid="2" name="z" type="value" storage="ubyte" gaugeMax="200"/>
            </variables></frameData></log>)")));
    }

    // With logFreqMult 2, x takes two bytes of the frame. The second holds 255, beyond the axis,
    // and the point has to go by the first.
    void record(std::uint8_t x, std::uint8_t y, std::uint8_t z) {
        live.frames.record(std::array{eLogFrame{{x, 255, y, z}}});
    }
    // True when the picture had to be redrawn, false when nothing has changed since the last call.
    bool update() { return plot.update(live, settings, format, faces); }

    /// How many pixels have this colour, within 3 of the place of these values.
    int pixelsAt(int x, int y, Rgb colour) const {
        // The origin of the axes is at column 60 and row 216, and rows count downwards: y = 150 is
        // at row 66. The square searched has 7 × 7 pixels.
        int count = 0;
        for (int row = 216 - y - 3; row <= 216 - y + 3; ++row)
            for (const PixelBuffer::Pixel pixel : std::span(plot.picture().row(row) + 60 + x - 3, 7))
                count += pixel == PixelBuffer::pixelOf(colour);
        return count;
    }

    static constexpr Rgb blue{0, 0, 255}, nearlyRed{255, 4, 0};
    TestFoundation foundation;
    LiveData live;
    BlockTypefaces faces;
    // A filter of 1 leaves the values as they are; a larger one averages that many frames.
    ScatterSettings settings{.channels = {0, 1, 2}, .filters = {1, 1, 1}};
    ChartFormat format{340, 256}; ///< one pixel for each step
    ScatterPicture plot;
};

TEST_F(ScatterPictureTest, EachFrameIsAPointInTheColourOfTheThirdChannel) {
    record(50, 150, 0);
    record(100, 30, 255);
    record(250, 100, 255); // beyond the axis
    for (const auto& [size, pixels] : {std::pair{1, 1}, {2, 5}, {4, 13}}) {
        settings.pointSize = size;
        EXPECT_TRUE(update());
        EXPECT_EQ(pixelsAt(50, 150, blue), pixels);
        EXPECT_EQ(pixelsAt(100, 30, nearlyRed), pixels);
        EXPECT_EQ(pixelsAt(200, 100, nearlyRed), 0);
    }
    // Frame 2 has x = 250, so its point is left out, but its place is held at the axis' end, 60 +
    // 200.
    EXPECT_EQ(plot.placeOf(live.frames, 2)->first, 260) << "the cross hair stays at the edge";
    EXPECT_FALSE(plot.placeOf(live.frames, 3));

    // At frame 1 the mean of x covers the two frames there are, (50 + 100) / 2 = 75, although 25
    // are asked for, and y gives (150 + 30) / 2 = 90. Without a third channel the points are blue.
    settings.filters = {25, 2, 1};
    settings.channels[2] = noChannel;
    update();
    EXPECT_EQ(pixelsAt(75, 90, blue), 13);

    settings.channels[1] = 3; // of another firmware
    update();
    // Finds neither points drawn with y taken as 0 nor points left from the previous picture.
    EXPECT_EQ(pixelsAt(50, 0, blue) + pixelsAt(50, 150, blue), 0);
}

TEST_F(ScatterPictureTest, AMeanBeginsAnewBehindAGap) {
    for (const std::uint8_t value : {0, 0, 200, 200})
        record(0, 0, value);
    eScatterAxis axis(ScatterScale::of(live.liveMap, 2), 37, 3);
    // The third flag sets a gap before frame 2. Without it, the mean there would be (0 + 0 + 200)
    // / 3, or 0.33 of the scale instead of 1. The tolerance of 0.01 is wider than the spreading of
    // values, half a step or 0.0025.
    axis.read(live.frames, 0, std::array{false, false, true, false});
    EXPECT_THAT(axis.means(), testing::Pointwise(testing::FloatNear(0.01f), {0.f, 0.f, 1.f, 1.f}));
}

TEST_F(ScatterPictureTest, ValuesAreSpreadOverTheirStepButNotBeyondTheScale) {
    for (const std::uint8_t value : {100, 100, 100, 0, 200})
        record(0, 0, value);
    eScatterAxis axis(ScatterScale::of(live.liveMap, 2), 37, 1);
    axis.read(live.frames, 0, std::array<bool, 5>{});
    std::vector<float> shown;
    for (const float value : axis.values())
        shown.push_back(200 * value);
    // The offsets stay within half a step and are repeatable, so exact results can be expected. 0
    // is not moved below the scale.
    EXPECT_THAT(shown, testing::Pointwise(testing::FloatNear(0.001f),
                                          std::vector{99.727f, 99.841f, 100.214f, 0.000f, 199.865f}));

    constexpr int count = 3000;
    for (int i = 5; i < count; ++i)
        record(0, 0, 100);
    // This read begins at frame 5, so values()[0] belongs to that frame. Looking up a single frame
    // has to give exactly the same number, or its place would differ from the point drawn.
    axis.read(live.frames, 5, std::array<bool, count - 5>{});
    for (const int frame : {5, 1023, 1024, count - 1})
        EXPECT_EQ(axis.valueOf(live.frames, 0, frame), axis.values()[frame - 5]) << frame;
}

TEST_F(ScatterPictureTest, TheKeptPictureIsAlwaysThatOfAFreshStart) {
    std::mt19937 random(18);
    const auto below = [&](int limit) { return static_cast<std::uint8_t>(random() % limit); };
    // Means over up to 25 frames reach back beyond the frames just added, so appending to the
    // picture needs older values too.
    settings.filters = {3, 25, 2};
    for (int step = 0; step < 120; ++step) {
        switch (const int count = live.frames.recordedFrameCount(); below(14)) {
        case 0:
            live.frames.copyFrames(below(5), count);
            break;
        case 1:
            live.selectionStart = below(2) * below(40);
            live.selectionEnd = live.selectionStart + below(2) * below(250);
            break;
        case 2:
            foundation.settings.setValue(Option::usedUnits, below(2));
            break;
        case 3:
            live.liveMap.entryAt(2).display.max = 100.f + below(100);
            break;
        case 4:
            // The width can be anything down to 0, less than the margins need.
            format = {below(2) ? 340 : below(200), 100 + below(200), 1 + below(2) * 0.25};
            break;
        case 5:
            live.frames.showProvisional({{below(200), 0, below(200)}});
            break;
        default:
            // Values up to 219 put some points beyond the axes, and the count can be 0, which
            // leaves the picture as it is.
            for (int frames = below(20); frames > 0; --frames)
                record(below(220), below(220), below(220));
        }
        update();
        // Nothing has changed since the line above, so a second update must find no work.
        ASSERT_FALSE(update());
        ScatterPicture fresh;
        fresh.update(live, settings, format, faces);
        const PixelBuffer &kept = plot.picture(), &drawn = fresh.picture();
        // Comparing with both ends given also catches pictures of different sizes.
        ASSERT_TRUE(std::equal(kept.row(0), kept.row(kept.height()), drawn.row(0), drawn.row(drawn.height())))
            << "step " << step;
    }
}
