/*
 * Draws into a small pixel buffer and reads single pixels back, and compares computed label boxes
 * with exact rectangles. The drawing tests use pure blue on an empty picture, so that a pixel's
 * number can be read as its amount of ink.
 */
#include "Application/plot/blockTypefaces.h"
#include "Application/plot/labelPlaces.h"
#include "Application/plot/pixelBuffer.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

namespace {

// A fully covered pixel of this colour reads 255 and an untouched one 0.
constexpr Rgb blue{0, 0, 255};

TEST(PixelBuffer, ALineHasNoGapsButWhereAValueIsMissing) {
    std::mt19937 random(2);
    std::vector<PlotPoint> points{{0, 50}};
    // The points begin 0.4 pixels apart and end 3 pixels apart, so several fall into one column at
    // first and later the line has to bridge columns without a point.
    for (const float step : {0.4f, 0.75f, 3.0f})
        while (points.size() % 100 != 0 || step * 100 > points.back().x)
            points.push_back({points.back().x + step, 50 + std::normal_distribution(0.0f, step)(random)});
    const int end = static_cast<int>(points.back().x);
    // The lone value sits at the centre of its pixel, column end + 10 and row 20, so its dot
    // covers that pixel fully.
    points.insert(points.end(), {{end + 5.0f, NAN}, {end + 10.5f, 20.5f}, {end + 15.0f, NAN}});

    PixelBuffer picture;
    picture.resize(end + 20, 100);
    picture.drawLine(points, {blue});
    const auto inkOf = [&](int x) {
        unsigned ink = 0;
        for (int y = 0; y < picture.height(); ++y)
            ink += picture.row(y)[x];
        return ink;
    };
    for (int x = 1; x < end; ++x)
        ASSERT_GT(inkOf(x), 100u) << x;
    EXPECT_EQ(inkOf(end + 5), 0u);
    EXPECT_EQ(picture.row(20)[end + 10], 255u) << "a value between two missing ones is a dot";
}

TEST(PixelBuffer, NothingIsDrawnOutsideTheClipRectangle) {
    PixelBuffer picture;
    picture.resize(40, 30);
    const PixelRect clip{10, 10, 20, 10};
    picture.setClip(clip);
    BlockTypefaces faces;
    // Coordinates such as 1e30 do not fit into an int, so the line has to be cut before it is
    // turned into pixels.
    const PlotPoint wild[] = {{-1e30f, 15}, {1e30f, 16}, {20, -3e38f}, {21, 3e38f}, {0, 0}, {40, 30}, {9, 9}};
    picture.drawLine(wild, {blue, 3});
    picture.fillDisc({10, 10}, 5, blue);
    picture.dottedRow(19, -5, 99, blue, 2);
    picture.dottedColumn(29, -5, 99, blue, 2);
    picture.drawText(faces.get(12, false), "wide enough", -3, 5, blue);
    picture.fill({100, 12, 5, 5}, blue);
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x)
            ASSERT_TRUE(picture.row(y)[x] == 0 || !intersection({x, y, 1, 1}, clip).isEmpty())
                << x << "," << y;
    // Without a pixel known to be set, a picture left empty would pass the loop above.
    EXPECT_EQ(picture.row(12)[25], 255u);
}

TEST(LabelColumns, BoxesMakeWayForEachOtherAndForTheEdge) {
    const int middles[] = {100, 100, 155, 130, 160};
    const PixelRect strip{0, 100, 300, 60};
    // Boxes of 40 × 20 start 10 beside the line at 50, and the strip has room for three in a
    // column. The middle 155 asks for the top 145 and is pushed up to 140; 130 finds its place at
    // 120 taken and opens a second column at 100.
    EXPECT_EQ(layoutLabelColumns(middles, strip, 50, 10, 40, 20),
              (std::vector<PixelRect>{{60, 100, 40, 20},
                                      {60, 120, 40, 20},
                                      {60, 140, 40, 20},
                                      {100, 120, 40, 20},
                                      {100, 140, 40, 20}}));
    // Two columns would reach 250 + 10 + 80 = 340, past the edge at 300, so they go to the left:
    // 250 - 10 - 80 = 160.
    EXPECT_EQ(layoutLabelColumns(middles, strip, 250, 10, 40, 20).front().x, 160);
}

} // namespace
