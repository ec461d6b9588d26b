#include "Application/liveData/liveData.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>

namespace {

/// Frames that carry their number as time of day and in the channel "count".
std::vector<eLogFrame> frames(int first, int count) {
    std::vector<eLogFrame> made(count);
    for (int i = 0; i < count; ++i) {
        made[i].setTimeOfDay(first + i);
        writeLittleEndian<std::uint16_t>(made[i].bytes, 1, first + i);
    }
    return made;
}

class FrameStore : public testing::Test {
protected:
    void SetUp() override {
        const auto loaded = liveData.liveMap.parseXMLFile(folder.write("a.xml", R"(<log><frameData><variables>
            <symbol guid="0" name="zero" type="value" storage="ubyte"/>
            <symbol guid="1" name="count" type="value" storage="word"/></variables></frameData></log>)"));
        ASSERT_TRUE(loaded) << loaded.error();
    }

    int shownCount() { return liveData.liveMap.entryAt(1).rawValueIn(liveData.shownFrame().bytes); }

    TempFolder folder;
    LiveData liveData;
    eFrameStore& store = liveData.frames;
};

TEST_F(FrameStore, KeepsEveryFrameInItsPlaceWhileItGrows) {
    const int count = 10000;
    EXPECT_EQ(store.record(frames(0, 1)), 1);
    const eLogFrame* first = &store.getLogFrame(0);
    EXPECT_EQ(store.record(frames(1, count - 1)), count - 1);
    EXPECT_EQ(&store.getLogFrame(0), first);
    EXPECT_EQ(shownCount(), count - 1);

    int walked = 0;
    for (auto run = store.recordedRun(0); !run.empty(); run = store.recordedRun(walked))
        for (const eLogFrame& frame : run)
            ASSERT_EQ(frame.timeOfDay(), walked++);
    EXPECT_EQ(walked, count);
    EXPECT_EQ(store.getLogFrame(count + 5).timeOfDay(), count - 1);
}

TEST_F(FrameStore, AProvisionalFrameCostsNoRecordedOne) {
    store.record(frames(0, 3));
    for (int i = 100; i < 110; ++i)
        store.showProvisional(frames(i, 1).front());
    EXPECT_EQ(shownCount(), 109);
    EXPECT_EQ(store.storedFrameCount(), 4);
    EXPECT_EQ(store.recordedFrameCount(), 3);
    EXPECT_EQ(store.recordedRun(0).size(), 3u);

    const int revision = store.revision();
    store.record(frames(3, 1));
    EXPECT_EQ(store.storedFrameCount(), 4);
    EXPECT_EQ(store.getLogFrame(2).timeOfDay(), 2);
    EXPECT_EQ(store.getLogFrame(3).timeOfDay(), 3);
    EXPECT_EQ(store.revision(), revision) << "values of recorded frames stay right";
}

TEST_F(FrameStore, CropsToAnyPartOfTheLog) {
    const struct {
        int first, count, expectedFirst, expectedCount;
    } cases[] = {{0, 9000, 0, 9000}, {4095, 2, 4095, 2}, {4096, 4096, 4096, 4096}, {5000, 100000, 5000, 4000},
                 {-7, 5, 0, 5},      {9000, 1, 9000, 0}, {100, 0, 100, 0},         {3, -1, 3, 0}};
    for (const auto& each : cases) {
        store.clearStoredFrames();
        store.record(frames(0, 9000));
        const int revision = store.revision();
        store.copyFrames(each.first, each.count);
        EXPECT_GT(store.revision(), revision);
        ASSERT_EQ(store.storedFrameCount(), each.expectedCount);
        store.record(frames(50000, 5000));
        for (int i = 0; i < store.recordedFrameCount(); ++i)
            ASSERT_EQ(store.getLogFrame(i).timeOfDay(),
                      i < each.expectedCount ? each.expectedFirst + i : 50000 + i - each.expectedCount);
    }
}

TEST_F(FrameStore, AClearLeavesNothing) {
    store.record(frames(1, 5));
    store.startNextMarker();
    store.logName = "a.qornlog3";
    store.clearStoredFrames();
    EXPECT_EQ(store.storedFrameCount(), 0);
    EXPECT_EQ(shownCount(), 0);
    EXPECT_EQ(store.logMarker(), 0);
    EXPECT_EQ(store.logName, "");
}

TEST_F(FrameStore, ShowsTheFrameUnderTheCursorElseTheNewest) {
    store.record(frames(10, 5));
    EXPECT_EQ(shownCount(), 14);
    liveData.cursorFrame = 1;
    EXPECT_EQ(shownCount(), 11);
    EXPECT_EQ(store.newestFrame().timeOfDay(), 14);
    liveData.cursorFrame = 99;
    EXPECT_EQ(shownCount(), 14);
}

} // namespace
