/*
 * Checks the values of math channels over a log that grows and changes. The store keeps computed
 * blocks and extends them, so the main test compares these with plainly(), which computes
 * everything anew from the stored frames, after random changes to the log. The other tests fix
 * single rules with small logs: provisional frames, gaps, sample rates, display ranges, alarms and
 * marked spans. They all act through the shared live data, which the store reads.
 */
#include "Application/channels/logChannelSettings.h"
#include "Application/math/markedSpans.h"
#include "mathTest.h"
#include "plainFormula.h"
#include "randomFormulas.h"

#include <numeric>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsNan;

class MathValuesTest : public MathTest {
protected:
    // Values of all frames in one row; frame f starts at f * perFrame.
    struct Samples {
        int perFrame = 1;
        std::vector<float> values;
    };

    /// Any channel over all stored frames, from scratch.
    Samples plainly(int id) {
        const int frames = live.frames.storedFrameCount();
        const MathChannel* channel = store.findById(id);
        Samples samples;
        // An id without a math channel is a log channel, read from its map entry.
        if (!channel) {
            const eLogMapEntry& entry = live.liveMap.entryAt(live.liveMap.getChannelIndex(id));
            const int rate = samples.perFrame = entry.elementCount;
            for (int i = 0; i < frames * rate; ++i)
                samples.values.push_back(entry.valueIn(live.frames.getLogFrame(i / rate), true, i % rate));
            return samples;
        }
        std::vector<Samples> inputs;
        for (const int reference : channel->referenceIds) {
            inputs.push_back(plainly(reference));
            // The result runs at the lowest common rate of its inputs, but at no more than 20 a
            // frame: 4 and 5 meet at 20, while 8 and 5 would need 40 and are held to 20.
            samples.perFrame = std::min(std::lcm(samples.perFrame, inputs.back().perFrame), 20);
        }
        PlainFormula formula(channel->program);
        for (int i = 0; i < frames * samples.perFrame; ++i) {
            const double result = formula.next([&](int r) {
                // Finds the input's sample for the same moment, then goes back by the lookback in
                // the input's own samples. With 4 a frame read at 20, sample 7 takes 7 * 4 / 20 =
                // 1. Before the start of the log there is no value.
                const long at =
                    i * inputs[r].perFrame / samples.perFrame - channel->program.referenceLookbacks[r];
                return at < 0 ? NAN : inputs[r].values.at(at);
            });
            // Samples are stored as float. The comparison is false for NAN as well, so one test
            // catches both missing results and those too large for a float.
            samples.values.push_back(std::abs(result) <= 3.4028235e38 ? static_cast<float>(result) : NAN);
        }
        return samples;
    }

    void changeLog(RandomFormulas& random) {
        // Usually one frame, as in live use; one time in four a batch of up to 280.
        std::vector<eLogFrame> frames(random.below(4) == 0 ? 1 + random.below(280) : 1);
        for (eLogFrame& frame : frames)
            for (std::uint8_t& byte : std::span(frame.bytes).first(24))
                byte = static_cast<std::uint8_t>(random.below(2) ? random.below(256) : random.below(2));
        // Of ten changes, four record, four show a provisional frame, one copies a stretch and one
        // switches the units, which changes the values of frames already stored.
        const int change = random.below(10), count = live.frames.recordedFrameCount();
        if (change < 4)
            live.frames.record(frames);
        else if (change < 8)
            live.frames.showProvisional(frames.front());
        else if (change == 8)
            live.frames.copyFrames(random.below(count + 1), random.below(count + 1));
        else
            foundation.settings.setValue(Option::usedUnits, random.below(2));
    }

    std::pair<float, float> displayRange(int id) {
        const ValueRange range = store.displayRange(id);
        return {range.minimum, range.maximum};
    }
};

TEST_F(MathValuesTest, BlocksGiveWhatAPlainReadingGivesWhileTheLogChanges) {
    // The long lookbacks reach far behind the newest frames, and the last one behind any log.
    RandomFormulas random({"RPM", "RPM-1", "RPM-300", "four", "four-3", "five", "five-12", "RPM-8", "RPM-8-9",
                           "five-2147483647"});
    const int inner = add("inner", "1"), outer = add("outer", "1");
    RandomFormulas overInner({"math.inner", "math.inner-1", "math.inner-70", "RPM", "four-1"});
    for (int round = RandomFormulas::wantedCount(40); round > 0; --round) {
        // The inner formula draws on log channels only and the outer one on inner too, so no
        // circle can arise.
        const std::string formulas[] = {random.sound(random.below(4)), overInner.sound(random.below(4))};
        ASSERT_TRUE(store.addOrUpdate(inner, {"inner", formulas[0]}));
        ASSERT_TRUE(store.addOrUpdate(outer, {"outer", formulas[1]}));
        live.frames.clearStoredFrames();
        for (int step = 0; step < 8; ++step) {
            changeLog(random);
            // Only one of the two is read in each step, so the other falls behind by several
            // changes and has to catch up later.
            const int id = random.below(2) ? inner : outer;
            const Samples expected = plainly(id);
            const MathChannelCache& cache = store.channelInfo(id);
            // NAN is not equal to itself, so two missing values need a case of their own.
            const auto same = [](float a, float b) { return a == b || (std::isnan(a) && std::isnan(b)); };
            ASSERT_TRUE(std::ranges::equal(cache.values, expected.values, same))
                << "inner = " << formulas[0] << ", outer = " << formulas[1] << ", step " << step;
        }
    }
}

TEST_F(MathValuesTest, AProvisionalFrameLeavesNoTraceInFiltersAndRange) {
    const int id = add("mean", "filter([RPM], 2)");
    record({0, 100});
    live.frames.showProvisional(frameWith(9000));
    // The provisional 9000 is averaged with the 100 before it: (100 + 9000) / 2 = 4550.
    EXPECT_THAT(store.channelInfo(id).values, ElementsAre(0, 50, 4550));
    record({100});
    // The recorded 100 takes the place of the provisional frame, so the mean is (100 + 100) / 2.
    // The range holds 0 to 100 with 5% of room on either side; 4550 has not widened it.
    EXPECT_THAT(store.channelInfo(id).values, ElementsAre(0, 50, 100));
    EXPECT_EQ(displayRange(id), std::pair(-5.f, 105.f));
}

TEST_F(MathValuesTest, NothingReachesOverAGap) {
    ASSERT_TRUE(
        live.liveMap.parseXMLFile(foundation.folder.write("stamped.xml", R"(<log><frameData><variables>
        <symbol guid="0" name="frameStamp" type="value" storage="ubyte"/>
        <symbol guid="1" name="RPM" type="value" storage="sword"/> </variables></frameData></log>)")));
    const int id = add("mean", "filter([RPM], 3)"), earlier = add("earlier", "[RPM-1]");
    // The stamps 254, 255 and 0 follow each other, as the byte wraps round. From 0 to 60 frames
    // are missing, so filter and lookback start afresh with the 100.
    for (const auto& [stamp, rpm] : {std::pair(254, 10), {255, 20}, {0, 30}, {60, 100}, {61, 200}}) {
        eLogFrame frame = frameWith(rpm);
        frame.bytes[0] = static_cast<std::uint8_t>(stamp);
        live.frames.record(std::array{frame});
        store.channelInfo(earlier); // one by one, as they come from the engine
    }
    // This channel is read here for the first time, all five frames at once, whereas the other one
    // grew frame by frame. Both ways must see the gap.
    EXPECT_THAT(store.channelInfo(id).values, ElementsAre(10, 15, 20, 100, 150));
    EXPECT_THAT(store.channelInfo(earlier).values, ElementsAre(IsNan(), 10, 20, IsNan(), 100));
}

TEST_F(MathValuesTest, RatesMeetAndRangesGetRoom) {
    record({1000, 1001});
    EXPECT_EQ(store.samples(add("a", "[four] + [five]"), 1).size(), 20u);
    EXPECT_EQ(store.samples(add("b", "[RPM-8] + [five]"), 1).size(), 20u);
    EXPECT_THAT(store.channelInfo(add("c", "[RPM-1] * 2")).values, ElementsAre(IsNan(), 2000));
    EXPECT_THAT(store.samples(9999, 0), IsEmpty());

    // 5% of a span of 1 would be next to nothing at this height, so the range gets 10 on either
    // side instead.
    EXPECT_EQ(displayRange(add("d", "[RPM]")), std::pair(990.f, 1011.f));
    // A condition has the fixed range 0 to 1, even if it does not change in the whole log.
    for (const char* name : {"1000", "0", "9000"}) // sometimes, always, never
        EXPECT_EQ(displayRange(add(name, wxString("[RPM] > ") + name)), std::pair(0.f, 1.f)) << name;
    // 1e39 does not fit a float, so there is no value to take a range from.
    EXPECT_EQ(displayRange(add("f", "1e39")), std::pair(0.f, 1.f));
}

TEST_F(MathValuesTest, AlarmsFollowTheNewestFrameWhileRecordingIsPaused) {
    const int id = add("double", "[RPM] * 2");
    LogChannelSettings settings(live);
    // The limit is 6000 and must be exceeded: 3001 gives 6002 and raises the alarm, 3000 gives
    // exactly 6000 and does not.
    ASSERT_TRUE(settings.set(id, {0, 9000, 9000, 6000, AlarmCondition::greater, true}));
    live.frames.showProvisional(frameWith(3001));
    EXPECT_THAT(settings.channelsInAlarm(live.frames.newestFrame()), ElementsAre(id));
    live.frames.showProvisional(frameWith(3000));
    EXPECT_THAT(settings.channelsInAlarm(live.frames.newestFrame()), IsEmpty());
    live.frames.showProvisional(frameWith(3001));
    // The settings outlive the channel, so the alarm must be dropped for want of a channel,
    // although the frame would still raise it.
    ASSERT_TRUE(store.remove(id));
    EXPECT_THAT(settings.channelsInAlarm(live.frames.newestFrame()), IsEmpty());
}

TEST_F(MathValuesTest, MarksShadeWhereAChannelIsAboveZero) {
    record({0, 1, 1, -1, 1, 0, 0, 1});
    const auto spans = [&](int channel, int firstFrame, double pixelsPerFrame, int width) {
        return markedSpans(live, store, channel, firstFrame, pixelsPerFrame, width);
    };
    EXPECT_THAT(spans(noChannel, 0, 4, 100), IsEmpty());
    // Frames 1 and 2 join into one span, frame 4 stands alone, and frame 7 starts at pixel 28,
    // just outside the width.
    EXPECT_THAT(spans(rpmId, 0, 4, 28), ElementsAre(PixelSpan{4, 12}, PixelSpan{16, 20}));
    // Frame 4 would reach from 8 to 12 and is cut at the width of 10.
    EXPECT_THAT(spans(rpmId, 2, 4, 10), ElementsAre(PixelSpan{0, 4}, PixelSpan{8, 10}));
    // Two frames share a pixel here, and one of them above zero is enough to shade it. Each of the
    // four pixels has one.
    EXPECT_THAT(spans(rpmId, 0, 0.5, 100), ElementsAre(PixelSpan{0, 4}));
    EXPECT_THAT(spans(rpmId, 9, 4, 100), IsEmpty());

    const int fast = add("fast", "[RPM] / [RPM] + [five]"); // no value where RPM is 0
    // Frames 1 to 4 and 7 have the value 1. With several samples a frame, they lie in the stretch
    // that leads up to their frame, so the spans start one frame earlier than those of RPM.
    EXPECT_THAT(spans(fast, 0, 4, 100), ElementsAre(PixelSpan{0, 16}, PixelSpan{24, 28}));
    ASSERT_TRUE(store.remove(fast));
    EXPECT_THAT(spans(fast, 0, 4, 100), IsEmpty());
}
