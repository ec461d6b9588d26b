/*
 * Records a scope capture from settings for four kinds of engine and decodes it with the
 * application's own decoder. Wheel, speed and firing order must come out as they were put in, so
 * the simulated signal and the decoder are checked against each other.
 */
#include "Simulator/scopeSignal.h"

#include "Application/scope/scopeDecoder.h"
#include "support/common/memoryMaps.h"

#include <gmock/gmock.h>

TEST(ScopeSignal, ShowsTheWheelAndTheFiringOrderOfTheSettings) {
    const struct {
        int type, teeth, lastTooth, invertsPhase;
        double rpm;
        std::vector<int> order;
    } engines[] = {{0, 60, 57, 0, 6000, {1, 3, 4, 2}},
                   {1, 36, 34, 1, 900, {1, 5, 3, 6, 2, 4}},
                   {2, 24, 23, 0, 3000, {1, 2, 4, 5, 3}},
                   {26, 2, 1, 0, 60, {1, 2, 4, 3}}};
    eMemoryMap settings;
    loadDelivered(settings);
    for (const auto& engine : engines) {
        SCOPED_TRACE(engine.teeth);
        settings.setRawValueByName("primTrigerType", engine.type);
        settings.setRawValueByName("numTeeth", engine.teeth);
        settings.setRawValueByName("ignInvertPhase", engine.invertsPhase);
        settings.setRawValueByName("numCylinders", std::ssize(engine.order));
        for (int number = 1; number <= std::ssize(engine.order); ++number) {
            settings.setRawValueByName(wxString("firingOrder") << number, engine.order[number - 1]);
            // Coil output n serves cylinder n, so the pulses of a cylinder are found at its number
            // minus one.
            settings.setRawValueByName(wxString("ignCyl") << number, number);
        }
        const eScopeCapture capture = recordScope(Calibration(settings), engine.rpm, 12, 3, 4);
        const eDecodedScope scope = decodeScopeCapture(capture);
        using Edge = eDecodedScope::PrimaryEdge;
        EXPECT_EQ(std::ranges::max(scope.primaryEdges, {}, &Edge::tooth).tooth, engine.lastTooth);
        // Speed is in degrees per tenth of a millisecond, of which a minute has 600,000: 3.6 gives
        // 6000 rpm.
        EXPECT_NEAR(scope.meanSpeed * 600'000 / 360, engine.rpm, engine.rpm / 500);

        // Each cylinder's coil has fired just before its top dead centre.
        std::vector<int> seen;
        for (const auto& marker : scope.cylinderMarkers) {
            if (marker.label == eDecodedScope::CylinderMarker::spark) continue;
            const int cylinder = seen.emplace_back(capture.cylinderAt(marker.label - 1));
            EXPECT_TRUE(std::ranges::any_of(scope.ignitionPulses.at(cylinder - 1), [&](const auto& event) {
                // A coil fires when it is switched off, which must be 12 degrees, the advance
                // given to recordScope, before the marker.
                return !event.on && std::abs((marker.time - event.time) * scope.meanSpeed - 12) < 0.2;
            })) << cylinder;
        }
        ASSERT_GE(seen.size(), engine.order.size());
        seen.resize(engine.order.size());
        // The capture may begin with any cylinder. Seeing 4, 2, 1, 3 becomes 1, 3, 4, 2.
        std::ranges::rotate(seen, std::ranges::find(seen, 1));
        EXPECT_EQ(seen, engine.order);
    }
}
