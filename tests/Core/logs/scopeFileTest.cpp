#include "Core/logs/scopeFile.h"

#include "Application/scope/scopeData.h"
#include "Simulator/scopeSignal.h"
#include "support/common/memoryMaps.h"
#include "support/common/tempFolder.h"

#include <gmock/gmock.h>

TEST(ScopeFile, ACaptureComesBackAndARefusedFileChangesNothing) {
    eMemoryMap settings;
    loadDelivered(settings);
    const eScopeCapture capture = recordScope(Calibration(settings), 1000, 12, 3, 4);
    ScopeData scope;
    ASSERT_TRUE(scope.show(capture.bytes));
    EXPECT_TRUE(scope.fresh);

    const TempFolder folder;
    const wxString path = folder.path("a.qornscp3");
    ASSERT_TRUE(saveScopeFile(scope, path));
    ScopeData other;
    ASSERT_TRUE(loadScopeFile(other, path));
    EXPECT_EQ(other.capture.bytes, capture.bytes);
    EXPECT_EQ(other.fileName, path);
    EXPECT_FALSE(other.fresh);

    EXPECT_FALSE(loadScopeFile(other, folder.write("text.qornscp3", "no capture")));
    EXPECT_FALSE(loadScopeFile(other, folder.path("missing.qornscp3")));
    EXPECT_EQ(other.capture.bytes, capture.bytes);
}

TEST(ScopeFile, TheSimulatedEngineSparksWhereItsMapsSay) {
    eMemoryMap settings;
    loadDelivered(settings);
    ScopeData scope;
    scope.show(recordScope(Calibration(settings), 1000, 12, 3, 4).bytes);
    for (int channel = 0; channel < 4; ++channel) {
        const auto& events = scope.decoded.ignitionPulses[channel];
        ASSERT_GE(events.size(), 2u) << channel;
        EXPECT_THAT(events[1].angle, testing::Optional(testing::DoubleNear(12, 0.1))) << channel;
        EXPECT_THAT(events[1].duration, testing::Optional(testing::DoubleNear(3, 0.05))) << channel;
    }
}
