/*
 * Checks the lookup of a value between breakpoints, which yields the lower breakpoint's index and
 * the fraction of the way to the next.
 */
#include "Application/tables/axisPosition.h"

#include <gtest/gtest.h>

#include <limits>
#include <vector>

namespace {

TEST(AxisPosition, NeverLeavesTheTable) {
    const std::vector<double> rpm = {500, 1000, 3000};
    struct Case {
        double value;
        int index;
        double fraction;
    };
    // 2500 lies (2500 - 1000) / 2000 = 0.75 of the way from 1000 to 3000. The end value gives
    // index 1 with fraction 1, not index 2, so that index + 1 is still a breakpoint. Values
    // outside are held at the ends, and NaN goes to the start.
    const Case cases[] = {
        {499, 0, 0},     {500, 0, 0},  {750, 0, 0.5}, {1000, 1, 0},
        {2500, 1, 0.75}, {3000, 1, 1}, {99999, 1, 1}, {std::numeric_limits<double>::quiet_NaN(), 0, 0}};
    for (const Case& one : cases) {
        const AxisPosition position = positionOn(rpm, one.value);
        EXPECT_EQ(position.index, one.index) << one.value;
        EXPECT_EQ(position.fraction, one.fraction) << one.value;
    }
    // With fewer than two breakpoints there is no interval to divide, so just the index is fixed.
    for (const std::vector<double>& single : {std::vector<double>{}, std::vector<double>{5}})
        EXPECT_EQ(positionOn(single, 7).index, 0);
}

} // namespace
