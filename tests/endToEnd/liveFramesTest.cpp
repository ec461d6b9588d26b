#include "support/endToEnd/linkTest.h"

/// A minute of driving arrives whole: no frame is lost, doubled or out of order.
TEST_F(LinkTest, EveryLiveFrameIsRecordedOnce) {
    constexpr int minute = 60 * logFrameRate;
    start({"--speed=20"});
    ASSERT_TRUE(connect());
    ASSERT_TRUE(tickUntil([this] { return live.frames.recordedFrameCount() >= minute; }, 70000));

    const eLogMapEntry* stamp = live.liveMap.findChannel("frameStamp");
    ASSERT_TRUE(stamp);
    const auto stampOf = [&](int frame) {
        return static_cast<int>(stamp->valueIn(live.frames.getLogFrame(frame), false));
    };
    const int rollover = 1 << (8 * stamp->getStorageSize());
    for (int i = 1; i < live.frames.recordedFrameCount(); ++i) {
        ASSERT_EQ(stampOf(i), (stampOf(i - 1) + 1) % rollover) << "frame " << i;
        ASSERT_GE(live.frames.getLogFrame(i).timeOfDay(), live.frames.getLogFrame(i - 1).timeOfDay());
    }
}
