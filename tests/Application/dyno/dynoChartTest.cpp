/*
 * Draws the chart into a pixel buffer and finds the curves again by their colours. The samples of
 * an even pull first become rows, as in the program's own calculation, so these tests depend on
 * that as well. Positions are checked against the scales, worked out by hand from the margins of
 * the chart. The remaining tests cover the choice of the speed source, ranges too small to draw
 * and the steps of the scales.
 */
#include "Application/dyno/dynoChart.h"

#include "Application/plot/blockTypefaces.h"
#include "steadyPull.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

class DynoChartTest : public testing::Test {
protected:
    bool draw(const std::vector<eDynoSample>& samples, const DynoDisplay& display, int width = 680) {
        return drawDynoChart(picture, {width, 400}, faces, DynoRows::of(samples, plainCar), display);
    }
    /// The lowest row below the texts in which a column has this colour; −1 when there is none.
    int rowOf(Rgb colour, int x) const {
        // The comparison is exact, so a pixel that is blended with the background does not count
        // as part of the curve.
        for (int y = picture.height() - 1; y > 30; --y)
            if (picture.row(y)[x] == PixelBuffer::pixelOf(colour)) return y;
        return -1;
    }

    static constexpr Rgb red{255, 0, 0}, blue{0, 0, 255}, orange{204, 50, 50};
    BlockTypefaces faces;
    PixelBuffer picture;
};

TEST_F(DynoChartTest, CurvesStandOnTheirScalesAndBreakAtAMissingBin) {
    std::vector<eDynoSample> samples = steadyPull();
    // Takes away the samples around 5000 rpm. That row is then absent, and the curves have to stop
    // at 4900 and go on at 5100.
    std::erase_if(samples, [](const eDynoSample& sample) { return sample.rpm > 4960 && sample.rpm < 5040; });
    ASSERT_TRUE(draw(samples, {.minRpm = 1000, .maxRpm = 7000, .mixture = DynoDisplay::Mixture::lambda}));

    // The 6000 rpm take 600 pixels from x = 30, so 4700 rpm is at x = 400.
    const auto xOf = [](int rpm) { return 30 + (rpm - 1000) / 10; };
    EXPECT_NEAR(rowOf(red, xOf(4700)), 45, 1) << "the peak";
    // Torque and power share one scale: the peak torque of about 202 reaches from row 285 up 240
    // rows to 45. The power at 4700 rpm, 99.5, ends a little below half of that.
    EXPECT_NEAR(rowOf(blue, xOf(4700)), 285 - 240 * 99.5 / 202, 1.5);
    EXPECT_NEAR(rowOf(orange, xOf(4700)), 335, 1);
    for (const int rpm : {4950, 5050, 6000})
        for (const Rgb colour : {red, blue, orange})
            EXPECT_EQ(rowOf(colour, xOf(rpm)), -1) << rpm;
}

TEST_F(DynoChartTest, ShowsTheSpeedThatTheResultIsFrom) {
    const TestFoundation foundation;
    eMemoryMap map;
    loadDelivered(map);
    for (const auto& [source, isEngine] : {std::pair(0, false), {1, true}, {2, false}}) {
        map.setRawValueByName("dynoVSSType", source);
        EXPECT_EQ(DynoDisplay::of(map).speedFromRpm, isEngine) << source;
    }
}

TEST_F(DynoChartTest, NeedsARangeAndRoom) {
    EXPECT_FALSE(draw(steadyPull(), {.minRpm = 3000, .maxRpm = 3000}));
    // The margins take 30 pixels on the left and 50 on the right, so a width of 80 leaves no
    // column for the curves and 81 leaves one.
    EXPECT_FALSE(draw(steadyPull(), {.minRpm = 1000, .maxRpm = 7000}, 80));
    EXPECT_TRUE(draw(steadyPull(), {.minRpm = 0, .maxRpm = 65535}, 81));
}

TEST(DynoScales, StepsGrowWithTheirRange) {
    for (const auto& [range, step] : {std::pair{6000, 500}, {8000, 500}, {8001, 1000}, {20000, 1500}})
        EXPECT_EQ(dynoRpmStep(range), step) << range;
    // A step grows as soon as its range would hold thirteen of them: 260 / 20 = 13 and 650 / 50 =
    // 13.
    for (const auto& [full, step] : {std::pair{100, 20}, {259, 20}, {260, 50}, {649, 50}, {650, 100}})
        EXPECT_EQ(dynoValueStep(full), step) << full;
}
