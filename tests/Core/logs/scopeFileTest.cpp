/*
 * Records a simulated capture, saves it and loads it into a second ScopeData, then checks that the
 * bytes come back. A save without a capture is inflated by hand to look at the layout of the file,
 * and the last test reads the decoded sparks of the simulated engine.
 */
#include "Core/logs/scopeFile.h"

#include "Application/scope/scopeData.h"
#include "Simulator/scopeSignal.h"
#include "support/common/memoryMaps.h"
#include "support/common/tempFolder.h"

#include <gmock/gmock.h>
#include <wx/wfstream.h>
#include <wx/zstream.h>

TEST(ScopeFile, ACaptureComesBackAndARefusedFileChangesNothing) {
    eMemoryMap settings;
    loadDelivered(settings);
    const eScopeCapture capture = recordScope(Calibration(settings), 1000, 12, 3, 4);
    ScopeData scope;
    ASSERT_TRUE(scope.show(capture.bytes));

    const TempFolder folder;
    const wxString path = folder.path("a.qornscp3");
    ASSERT_TRUE(saveScopeFile(scope, path));
    ScopeData other;
    ASSERT_TRUE(loadScopeFile(other, path));
    EXPECT_EQ(other.capture.bytes, capture.bytes);
    EXPECT_EQ(other.fileName, path);

    EXPECT_FALSE(loadScopeFile(other, folder.write("text.qornscp3", "no capture")));
    EXPECT_FALSE(loadScopeFile(other, folder.path("missing.qornscp3")));
    EXPECT_EQ(other.capture.bytes, capture.bytes);
}

TEST(ScopeFile, WithoutACaptureItHoldsItsHeadAndZeros) {
    const TempFolder folder;
    ASSERT_TRUE(saveScopeFile({}, folder.path("empty.qornscp3")));
    wxFFileInputStream file(folder.path("empty.qornscp3"));
    // The buffer is larger than the 662 bytes expected, so a longer file is noticed as well.
    // LastRead cuts it to what the stream held: five bytes of head, then 657 zeros.
    std::vector<std::uint8_t> content(1000), expected{0x80, 0x60, 0x30, 0x10, 1};
    content.resize(wxZlibInputStream(file, wxZLIB_ZLIB).Read(content.data(), content.size()).LastRead());
    expected.resize(662);
    EXPECT_EQ(content, expected);
}

TEST(ScopeFile, TheSimulatedEngineSparksWhereItsMapsSay) {
    eMemoryMap settings;
    loadDelivered(settings);
    ScopeData scope;
    scope.show(recordScope(Calibration(settings), 1000, 12, 3, 4).bytes);
    for (int channel = 0; channel < 4; ++channel) {
        const auto& events = scope.decoded.ignitionPulses[channel];
        // Index 1 is read below, so a channel with fewer than two pulses has to end the test here.
        // Angle and duration are optional, and an empty one fails the match.
        ASSERT_GE(events.size(), 2u) << channel;
        EXPECT_THAT(events[1].angle, testing::Optional(testing::DoubleNear(12, 0.1))) << channel;
        EXPECT_THAT(events[1].duration, testing::Optional(testing::DoubleNear(3, 0.05))) << channel;
    }
}
