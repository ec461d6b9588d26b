#include "Application/liveData/frameGaps.h"
#include "Application/liveData/liveData.h"
#include "support/common/paths.h"

#include <gtest/gtest.h>

namespace {

class LiveHistoryTest : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(live.liveMap.parseXMLFile(sourceFolder() + "/data/XML/log/version3_075.xml"));
    }

    eLogFrame frame(int stamp, int timeOfDay = 0) const {
        eLogFrame frame;
        eLogMapEntry channel = *live.liveMap.findChannel("frameStamp");
        channel.bindTo(frame);
        channel.setRawValue(stamp);
        frame.setTimeOfDay(timeOfDay);
        return frame;
    }

    LiveData live;
};

TEST_F(LiveHistoryTest, StampAndClockTellHowManyFramesAreMissing) {
    const FrameGaps gaps(live.liveMap);
    constexpr int midnight = 24 * 3600;
    const auto between = [&](const eLogFrame& earlier, const eLogFrame& later) {
        return gaps.framesBetween(earlier, later);
    };
    EXPECT_EQ(between(frame(7, 100), frame(8, 101)), 1);
    EXPECT_EQ(between(frame(255, midnight - 1), frame(0, 0)), 1);
    EXPECT_EQ(between(frame(7, 100), frame(7, 100)), 0);
    EXPECT_EQ(between(frame(250, 100), frame(50, 102)), 56);
    EXPECT_EQ(between(frame(7, 100), frame(8, 121)), 513) << "20.5 s";
    EXPECT_GT(between(frame(7, 3600), frame(8, 60)), 1) << "a log of another time was joined";
    for (const int stamp : {1, 8, 100, 250})
        EXPECT_NEAR(between(frame(7, 100), frame(stamp, 104)), 100, 50) << "the ignition was off for 4 s";
    EXPECT_GT(between(frame(7, 100), frame(90, 100)), 1) << "the ECU has reset";
}

TEST_F(LiveHistoryTest, HoldsWhatCameWithoutAGap) {
    for (int stamp : {250, 251, 252, 252})
        live.history.add(frame(stamp));
    EXPECT_EQ(live.history.size(), 3);
    live.history.add(frame(254));
    EXPECT_EQ(live.history.size(), 1);
    live.history.add(frame(255));
    live.history.add(frame(0));
    EXPECT_EQ(live.history.size(), 3);
    EXPECT_EQ(live.history.clock(), 7);
    for (int stamp = 1; stamp < 1000; ++stamp)
        live.history.add(frame(stamp % 256));
    EXPECT_EQ(live.history.size(), LiveHistory::longest);
}

} // namespace
