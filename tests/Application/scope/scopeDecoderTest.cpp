/*
 * Writes raw captures event by event, decodes them and compares teeth, angles and pulses with
 * values worked out from the engine angle. The builder places events by angle at a fixed speed, so
 * the expected times follow by simple arithmetic: 6 degrees are 500 ticks in the capture and 10
 * units, tenths of a millisecond, in the decoded result. The last test feeds random bytes and
 * checks ranges.
 */
#include "Application/scope/scopeDecoder.h"

#include <gmock/gmock.h>

#include <cmath>
#include <random>

using testing::DoubleNear;
using testing::ElementsAre;
using testing::Optional;

namespace {

// Codes have to fit into four bits, as two events share a byte.
enum Code {
    tooth = 0,
    referenceTooth = 4,
    cam2 = 9,
    coilOn = 5,
    coilOff = 6,
    injectorOn = 7,
    injectorOff = 8,
    marker = 15
};

/// Builds captures at 1000 revolutions per minute: 6 degrees in a millisecond.
class CaptureBuilder {
public:
    // Tooth 10 at 6 degrees each plus the trigger angle of 30 gives 90, and four cylinders follow
    // each other 180 degrees apart. The ignition angle is stored in half degrees. The last two
    // bytes hold the firing order with the low half first: 0x31, 0x24 is 1-3-4-2.
    explicit CaptureBuilder(int teeth = 60, int cylinders = 4) {
        capture.bytes[641] = 1;
        capture.bytes[643] = 10; // first trigger tooth
        capture.bytes[644] = 30; // trigger angle: top dead centres at 90, 270, 450 and 630 degrees
        capture.bytes[645] = teeth;
        capture.bytes[646] = cylinders;
        capture.bytes[648] = 40; // ignition 20 degrees before
        capture.bytes[650] = 0x31;
        capture.bytes[651] = 0x24;
    }

    CaptureBuilder& event(double angle, int code) { return add(std::lround(angle / 6 * 500), code); }
    // A marker event carries a number where others have their time, and belongs to the event after
    // it.
    CaptureBuilder& mark(int stamp) { return add(stamp, marker); }

    /// The teeth of a 60-2 wheel between two angles, without the reference tooth when it is asked for.
    CaptureBuilder& teeth(double from, double to) {
        for (double angle = from; angle <= to; angle += 6)
            if (std::fmod(angle, 360) < 58 * 6)
                event(angle, std::fmod(angle, 360) == 0 ? referenceTooth : tooth);
        return *this;
    }

    eScopeCapture capture;

private:
    CaptureBuilder& add(int stamp, int code) {
        // Byte 640 counts the events. Their 16-bit stamps start at byte 0 and the codes at byte
        // 512, the even event in the low half of a byte and the odd one in the high half. The code
        // is or-ed in, so these bytes must still be zero.
        const int sample = capture.bytes[640]++;
        writeLittleEndian(capture.bytes, 2 * sample, static_cast<std::uint16_t>(stamp));
        capture.bytes[512 + sample / 2] |= code << (sample % 2 * 4);
        return *this;
    }
};

} // namespace

TEST(ScopeDecoder, TeethGiveAnglesAlsoAcrossTheGap) {
    const eDecodedScope scope = decodeScopeCapture(CaptureBuilder().teeth(330, 750).capture);

    // Three teeth from 330 to 342 come before the first gap, 58 from 360 to 702, and six from 720
    // to 750. Teeth before the first reference tooth have no number and get -1.
    ASSERT_EQ(scope.primaryEdges.size(), 3u + 58 + 6);
    EXPECT_EQ(scope.primaryEdges[2].tooth, -1);
    EXPECT_EQ(scope.primaryEdges[3].tooth, 0);
    EXPECT_EQ(scope.primaryEdges[60].tooth, 57);
    EXPECT_EQ(scope.primaryEdges[61].tooth, 0);

    // Times count from the first edge, at 330 degrees; the reference tooth begins the first revolution.
    const auto timeOf = [](double angle) { return (angle - 330) / 6 * 10; };
    EXPECT_EQ(scope.angleAt(timeOf(350)), std::nullopt);
    EXPECT_THAT(scope.angleAt(timeOf(363)), Optional(DoubleNear(3, 0.01)));
    // 712 lies in the gap, ten degrees after the last tooth at 702, and the angle goes on at the
    // speed of the teeth. The second revolution counts on to 366 instead of starting at 6.
    EXPECT_THAT(scope.angleAt(timeOf(712)), Optional(DoubleNear(352, 0.01)));
    EXPECT_THAT(scope.angleAt(timeOf(726)), Optional(DoubleNear(366, 0.01)));
    EXPECT_EQ(scope.angleAt(timeOf(760)), std::nullopt);

    // The order of the two times does not matter, and equal times give 0. A time before the
    // reference tooth or after the last edge gives no angle.
    EXPECT_THAT(scope.angleBetween(timeOf(740), timeOf(365)), Optional(DoubleNear(375, 0.01)));
    EXPECT_THAT(scope.angleBetween(5, 5), Optional(0));
    EXPECT_EQ(scope.angleBetween(timeOf(340), timeOf(400)), std::nullopt);
    EXPECT_EQ(scope.angleBetween(timeOf(365), timeOf(900)), std::nullopt);
}

TEST(ScopeDecoder, PulsesAreMeasuredAgainstTheirCylinders) {
    CaptureBuilder builder;
    builder.teeth(0, 60).mark(0x0302).event(62, coilOn).teeth(66, 66);
    builder.mark(0x0302).event(70, coilOff).teeth(72, 90).mark(0x0303).event(93, injectorOn).teeth(96, 120);
    // This coilOn has no marker of its own in front, so it must not be counted for cylinder 3,
    // which keeps two edges.
    builder.mark(0x0303).event(123, injectorOff).event(124, coilOn).teeth(126, 150);
    const eDecodedScope scope = decodeScopeCapture(builder.capture);

    ASSERT_EQ(scope.ignitionPulses[2].size(), 2u);
    // The end of a pulse carries its measurements: from 62 to 70 degrees is 8 / 6 ms, and 70 is 20
    // degrees before the top dead centre at 90.
    const auto& spark = scope.ignitionPulses[2][1];
    EXPECT_THAT(spark.duration, Optional(DoubleNear(8.0 / 6, 0.01)));
    EXPECT_THAT(spark.angle, Optional(DoubleNear(20, 0.1)));

    ASSERT_EQ(scope.injectionPulses[3].size(), 2u);
    const auto& injected = scope.injectionPulses[3][1];
    EXPECT_THAT(injected.duration, Optional(DoubleNear(5, 0.01)));
    EXPECT_THAT(injected.angle, Optional(DoubleNear(450 - 123, 0.1))); // cylinder 4 fires third

    // The fourth injector now belongs to cylinder 1 with its top dead centre at 90. Since 90 - 123
    // is negative, a full cycle of 720 is added.
    const InjectorsOfCylinders crossed{4, 3, 2, 1}; // cylinder 1 fires first
    EXPECT_THAT(decodeScopeCapture(builder.capture, crossed).injectionPulses[3][1].angle,
                Optional(DoubleNear(90 + 720 - 123, 0.1)));

    std::vector<std::pair<int, int>> markers;
    for (const auto& each : scope.cylinderMarkers)
        markers.emplace_back(each.label, std::lround(each.time * 0.6));
    // A tenth of a millisecond is 0.6 degrees and the first edge is at 0, so the times convert
    // straight into angles. Label 255 lies 20 degrees, the ignition angle, before the top dead
    // centre labelled 1.
    EXPECT_THAT(markers, ElementsAre(std::pair(255, 70), std::pair(1, 90)));
}

TEST(ScopeDecoder, MarkersAndLongTimesAreNotMixedUp) {
    CaptureBuilder builder;
    builder.teeth(0, 24).mark(0x0202).event(27, cam2).event(28, cam2).mark(0x0107).teeth(30, 30).mark(0x0100);
    builder.teeth(36, 36).event(30 + 6 * 200, tooth);
    const eDecodedScope scope = decodeScopeCapture(builder.capture);

    ASSERT_EQ(scope.camEdges[1].size(), 2u);
    EXPECT_EQ(scope.camEdges[1][0].level, 1);
    EXPECT_EQ(scope.camEdges[1][1].level, 0);
    EXPECT_EQ(scope.camEdges[1][1].tooth, 5);
    // Marker 0x0107 gives its low byte to the tooth at 30 degrees. Taken as a time, it would lie
    // before the teeth already recorded.
    EXPECT_EQ(scope.primaryEdges[5].marker, 7);
    EXPECT_EQ(scope.primaryEdges[6].marker, 0);
    const int stamp = 102'500; // does not fit into the record's 16 bits
    // The builder cuts 102500 down to 36964, and 36964 / 50 = 739.3 is the time expected.
    EXPECT_THAT(scope.primaryEdges.back().time, DoubleNear(stamp % 65'536 / 50.0, 0.1));
}

TEST(ScopeDecoder, AnyBytesCanBeDecoded) {
    EXPECT_TRUE(decodeScopeCapture({}).primaryEdges.empty());
    std::mt19937 random(3);
    for (int round = 0; round < 2000; ++round) {
        eScopeCapture capture;
        // The generator is passed by reference: a copy would fill every round with the same bytes.
        std::ranges::generate(capture.bytes, std::ref(random));
        const eDecodedScope scope = decodeScopeCapture(capture);
        for (double time = 0; time < 1e6; time += 9e4) {
            // No angle counts as 0 and passes. A NaN fails, as it compares false with both limits.
            const double angle = scope.angleAt(time).value_or(0);
            ASSERT_TRUE(angle >= 0 && angle < 720);
            ASSERT_GE(scope.angleBetween(time, 1000).value_or(0), 0);
        }
    }
}
