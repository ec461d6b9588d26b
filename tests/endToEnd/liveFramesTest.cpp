/*
 * Checks that the frames recorded from a simulated ECU are complete, once inside the test's own
 * process and once across the violent end of a real client process. Both tests first find a frame
 * after which the ECU has told its values, and hand it to expectWholeRecording, which compares
 * each later frame with its predecessor. In the second test a new client in the same home folder
 * has to produce a log file after the first was killed, and that file is loaded and checked.
 */
#include "Core/logs/logFiles.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/files/wholeFiles.h"
#include "support/common/paths.h"
#include "support/endToEnd/linkTest.h"
#include "support/windows/windowTest.h"

#include <wx/dir.h>
#include <wx/filename.h>
#include <wx/process.h>
#include <wx/utils.h>

namespace {

class LiveFramesTest : public LinkTest {
protected:
    /// No frame is lost, doubled or out of order. While an ECU tells its values, it sends none: that is
    /// before the frame `from`.
    void expectWholeRecording(int from) {
        const eLogMapEntry* stamp = live.liveMap.findChannel("frameStamp");
        ASSERT_TRUE(stamp);
        const auto stampOf = [&](int frame) {
            return static_cast<int>(stamp->valueIn(live.frames.getLogFrame(frame), false));
        };
        // The stamp counts modulo its storage size: with one byte the rollover is 256, so 255 is
        // followed by 0.
        const int rollover = 1 << (8 * stamp->getStorageSize());
        // Frame `from` serves only as the first predecessor. With no frame after it the loop
        // checks nothing, so callers first make sure that enough were recorded.
        for (int i = from + 1; i < live.frames.recordedFrameCount(); ++i) {
            ASSERT_EQ(stampOf(i), (stampOf(i - 1) + 1) % rollover) << "frame " << i;
            ASSERT_GE(live.frames.getLogFrame(i).timeOfDay(), live.frames.getLogFrame(i - 1).timeOfDay());
        }
    }
};

} // namespace

TEST_F(LiveFramesTest, AMinuteOfDrivingArrivesWhole) {
    constexpr int minute = 60 * logFrameRate;
    start({"--speed=20"});
    ASSERT_TRUE(connect());
    const int connected = live.frames.recordedFrameCount();
    ASSERT_TRUE(tickUntil([&] { return live.frames.recordedFrameCount() >= connected + minute; }));
    expectWholeRecording(connected);
}

TEST_F(LiveFramesTest, WhatTheClientHasRecordedOutlivesItsDeath) {
    const TempFolder home;
    const wxString product = home.path(getProductFolderName());
    wxFileName::Mkdir(product);
    (void)writeWholeFile(product + "/devices.xml",
                         "<devices version=\"1.0\"><device id=\"514f5253494d000000000001\""
                         " name=\"Known ECU\"/></devices>");
    (void)writeWholeFile(product + "/config.xml",
                         "<Configuration><config autosaveLog='1' isDarkMode='1'/></Configuration>");
    SimulatedEcu sender;
    // Both clients get the test's environment with the same home folder and ECU port put in, so
    // the second one finds what the first has left.
    const auto startClient = [&] {
        wxExecuteEnv surroundings;
        wxGetEnvMap(&surroundings.env);
        surroundings.env["HOME"] = home.path();
        surroundings.env["QOR_ECU_PORT"] = sender.port();
        return wxExecute(programFolder() + "/qor-client -nerox", wxEXEC_ASYNC, nullptr, &surroundings);
    };
    // Gives an empty string while nothing matches. wxDIR_DIRS makes the search descend into
    // subfolders.
    const auto findFile = [&](const wxString& pattern) {
        return wxDir::FindFirst(home.path(), pattern, wxDIR_FILES | wxDIR_DIRS);
    };

    constexpr int enough = 100;
    const long killed = startClient();
    int told = 0, whole = 0; // from this frame on the ECU has told no more values
    const bool recorded = waitFor([&] {
        const wxString journal = findFile("*.part");
        // The division rounds down, so a last frame that is written in part does not count.
        const int frames =
            journal.empty() ? 0
                            : static_cast<int>(wxFileName::GetSize(journal).GetValue() / sizeof(eLogFrame));
        const int tellings = sender.count("gvr") + sender.count("gtb") + sender.count("gep");
        // Each time the count of tellings has grown since the last poll, the start of the whole
        // stretch moves to 50 frames past the present end. If it grows at 30 frames, `whole`
        // becomes 80, and the wait ends above 180 unless the ECU tells more.
        if (std::exchange(told, tellings) < tellings) whole = frames + enough / 2;
        return told > 0 && frames > whole + enough;
    });
    // Killed before the ASSERT, so that a failed wait leaves no client running. SIGKILL cannot be
    // caught, so the client gets no chance to finish its files.
    wxKill(killed, wxSIGKILL);
    ASSERT_TRUE(recorded);
    ASSERT_TRUE(waitFor([&] { return !wxProcess::Exists(killed); })) << "its journal is locked so long";

    const long next = startClient();
    const bool saved = waitFor([&] { return !findFile("*.qornlog3").empty(); });
    wxKill(next, wxSIGKILL);
    ASSERT_TRUE(saved);
    ASSERT_TRUE(loadLogFile(live, findFile("*.qornlog3")));
    // The wait ended with more frames than this in the journal, so a smaller log would have lost
    // some.
    EXPECT_GE(live.frames.recordedFrameCount(), whole + enough);
    expectWholeRecording(whole);
}
