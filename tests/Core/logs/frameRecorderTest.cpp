/*
 * Feeds numbered frames to a FrameRecorder and checks which of them are shown, recorded in memory
 * and saved to files. The fixture loads a channel layout, creates the recorder on the shared
 * LiveData and begins a live log in the device's folder; tests then add frames, pause, clear,
 * reconnect or open other logs. savedFrames() ends the recorder and reads the folder back, so it
 * has to be the last step that concerns the recorder. Settings are changed while the recorder runs
 * and take effect with the frames added afterwards.
 */
#include "Core/logs/frameRecorder.h"

#include "Application/liveData/liveData.h"
#include "Core/logs/logFiles.h"
#include "Core/logs/logJournal.h"
#include "numberedFrames.h"
#include "support/common/foundation.h"
#include "support/common/fullDisk.h"

#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>
#include <wx/dir.h>

#include <numeric>
#include <optional>

using testing::ElementsAre;

class FrameRecorderTest : public testing::Test {
protected:
    FrameRecorderTest() {
        EXPECT_TRUE(live.liveMap.parseXMLFile(foundation.program.liveDefinition(3075)));
        recorder.emplace(live);
        recorder->beginLiveLog(logs);
    }

    /// The numbers of all frames in the log files of the device, after the recorder has finished its work.
    std::vector<int> savedFrames() {
        // Destroying the recorder lets it finish its files before they are read. The optional is
        // empty from here on, so a test must not use the recorder again.
        recorder.reset();
        wxArrayString files;
        if (wxDir::Exists(logs)) wxDir::GetAllFiles(logs, &files);
        // The directory is listed in no particular order; sorting by name makes the sequence of
        // frames repeatable when there are several files.
        files.Sort();
        std::vector<int> numbers;
        for (const wxString& file : files) {
            LiveData saved;
            // A leftover that isn't a readable log, such as an unfinished journal, fails the test
            // here instead of being passed over.
            EXPECT_TRUE(loadLogFile(saved, file)) << file;
            std::ranges::copy(numbersIn(saved.frames), std::back_inserter(numbers));
        }
        return numbers;
    }

    TestFoundation foundation;
    LiveData live;
    wxString logs = foundation.documents.logsFolder();
    // Declared behind live, so that it is destroyed first: the recorder still works with live when
    // it ends.
    std::optional<FrameRecorder> recorder;
};

TEST_F(FrameRecorderTest, APauseShowsFramesButRecordsNone) {
    foundation.settings.setValue(Option::stopLoggingWhenPaused, 1);
    recorder->add(numberedFrames(2));
    recorder->toggleLogging();
    // Of the ten frames 2 to 11 only the newest stays visible, as a provisional frame behind the
    // two recorded ones.
    recorder->add(numberedFrames(10, 2));
    EXPECT_THAT(numbersIn(live.frames), ElementsAre(0, 1, 11));
    EXPECT_EQ(live.frames.recordedFrameCount(), 2);

    recorder->toggleLogging();
    recorder->add(numberedFrames(2, 12));
    // The first frame recorded after the pause takes the place of provisional frame 11, which
    // leaves no trace in the log.
    EXPECT_THAT(numbersIn(live.frames), ElementsAre(0, 1, 12, 13));
}

TEST_F(FrameRecorderTest, TheFirstDriveOfANewCarFollowsItIntoItsFolder) {
    foundation.settings.setValue(Option::autosaveLog, 1);
    recorder->add(numberedFrames(3));
    // Changing logs as well makes savedFrames() look in the new folder. It must find the three
    // frames from before the move there, along with the two later ones.
    const wxString nobodys = std::exchange(logs, foundation.folder.path("Golf/Logs"));
    recorder->moveLiveLog(logs);
    EXPECT_TRUE(live.frames.logName.StartsWith(logs + "/20")) << live.frames.logName;
    recorder->add(numberedFrames(2, 3));
    EXPECT_THAT(savedFrames(), ElementsAre(0, 1, 2, 3, 4));
    EXPECT_FALSE(wxDir(nobodys).HasFiles());
}

TEST_F(FrameRecorderTest, ADriveIsSavedUnderTheNameThatItsWindowShowed) {
    foundation.settings.setValue(Option::autosaveLog, 0);
    recorder->add(numberedFrames(3));
    live.frames.logName = logs + "/20200102_0304_05"; // when it began
    recorder->saveUnsavedFrames();
    // Each frame comes back once, so ending the recorder doesn't write a second copy of what
    // saveUnsavedFrames() has already saved.
    EXPECT_THAT(savedFrames(), ElementsAre(0, 1, 2));
    EXPECT_TRUE(wxFileExists(logs + "/20200102_0304_05.qornlog3"));
}

TEST_F(FrameRecorderTest, WithoutAnEcuNoLogRuns) {
    recorder->add(numberedFrames(1));
    for (const bool pausedBefore : {false, true}) {
        if (pausedBefore) recorder->toggleLogging();
        recorder->endLiveLog();
        // Three presses are an odd number: if they were counted while no log runs, the first round
        // would leave the log paused when the next frame arrives.
        for (int press = 0; press < 3; ++press) {
            EXPECT_FALSE(recorder->isLogRunning()) << pausedBefore << press;
            recorder->toggleLogging();
        }
        // A frame starts the log again even without another beginLiveLog(), and the pause from
        // before the end is forgotten.
        recorder->add(numberedFrames(1));
        EXPECT_TRUE(recorder->isLogRunning()) << "he has started it";
    }
}

TEST_F(FrameRecorderTest, AFullLogStaysAsItIsUntilItIsCleared) {
    live.frames.capacity = 5;
    recorder->add(numberedFrames(5));
    // Reaching the capacity isn't yet full; that begins with the first frame that has to be turned
    // away.
    EXPECT_FALSE(recorder->isFull());
    recorder->add(numberedFrames(3, 5));
    EXPECT_TRUE(recorder->isFull());
    EXPECT_EQ(live.frames.recordedFrameCount(), 5);
    EXPECT_EQ(numbersIn(live.frames).back(), 7) << "live views go on";
    live.frames.clearStoredFrames();
    recorder->add(numberedFrames(1));
    EXPECT_FALSE(recorder->isFull());
}

TEST_F(FrameRecorderTest, OnlyWhatNoFileHoldsIsUnsaved) {
    foundation.settings.setValue(Option::autosaveLog, 1);
    recorder->add(numberedFrames(1));
    EXPECT_EQ(live.frames.unsavedFrames, 0);
    // The setting is looked at as frames arrive, so switching it off in the middle of a log makes
    // just the frame added afterwards count as unsaved.
    foundation.settings.setValue(Option::autosaveLog, 0);
    recorder->add(numberedFrames(1, 1));
    EXPECT_EQ(live.frames.unsavedFrames, 1);
    live.frames.clearStoredFrames();
    EXPECT_EQ(live.frames.unsavedFrames, 0);
}

TEST_F(FrameRecorderTest, TheLoggingWindowFiltersByRawValues) {
    foundation.settings.setValue(Option::conditionalLoggingEnabled, 1);
    foundation.settings.setValue(Option::conditionalLoggingMinTPS, 20);
    foundation.settings.setValue(Option::conditionalLoggingMaxTPS, 80);
    eLogMapEntry& throttle = *live.liveMap.findChannel("TPS");
    const auto passes = [&](int raw) {
        eLogFrame frame;
        throttle.bindTo(frame);
        throttle.setRawValue(raw);
        return isFrameInLoggingWindow(frame, live.liveMap);
    };
    // The limits are scaled by ten to raw values, and the upper one includes its whole unit: 20 to
    // 80 accepts raw 200 to 809.
    EXPECT_FALSE(passes(199));
    EXPECT_TRUE(passes(200));
    EXPECT_TRUE(passes(809));
    EXPECT_FALSE(passes(810));

    foundation.settings.setValue(Option::conditionalLoggingMinTPS, 90);
    // No frame passes now. Each provisional frame replaces the one before it, so after two batches
    // only frame 5 is visible and nothing is recorded.
    recorder->add(numberedFrames(3));
    recorder->add(numberedFrames(3, 3));
    EXPECT_THAT(numbersIn(live.frames), ElementsAre(5));
    EXPECT_EQ(live.frames.recordedFrameCount(), 0);
}

TEST_F(FrameRecorderTest, MarkersCountFromOneTo255WhileFramesAreRecorded) {
    // A marker needs a log that is recording, and before the first frame there is none.
    EXPECT_FALSE(recorder->requestMarker());
    recorder->add(numberedFrames(1));
    EXPECT_EQ(live.frames.newestFrame().marker(), 0);
    for (int expected : {1, 2}) {
        EXPECT_TRUE(recorder->requestMarker());
        recorder->add(numberedFrames(3));
        // The marker isn't limited to the batch that follows the request: frames added later keep
        // it until the next request raises it.
        recorder->add(numberedFrames(1));
        EXPECT_EQ(live.frames.newestFrame().marker(), expected);
    }
    // These 254 requests lead from 2 up to 255 and then to 1. Zero is left out because it means
    // that no marker was set yet.
    for (int i = 2; i < 256; ++i) {
        recorder->requestMarker();
        recorder->add(numberedFrames(1));
    }
    EXPECT_EQ(live.frames.newestFrame().marker(), 1);
    foundation.settings.setValue(Option::stopLoggingWhenPaused, 1);
    recorder->toggleLogging();
    EXPECT_FALSE(recorder->requestMarker());
}

TEST_F(FrameRecorderTest, AutosaveMakesALogOfEachConnection) {
    foundation.settings.setValue(Option::autosaveLog, 1);
    recorder->add(numberedFrames(3));
    EXPECT_TRUE(recorder->isAutosaving());
    recorder->endLiveLog();
    EXPECT_FALSE(recorder->isAutosaving());

    // The same folder and layout continue the log in memory, so frames of both connections stand
    // in one sequence, and on disk each of them is found once.
    recorder->beginLiveLog(logs);
    recorder->add(numberedFrames(2, 3));
    EXPECT_THAT(numbersIn(live.frames), ElementsAre(0, 1, 2, 3, 4));
    EXPECT_THAT(savedFrames(), ElementsAre(0, 1, 2, 3, 4));
}

TEST_F(FrameRecorderTest, WithoutAutosaveNothingIsWritten) {
    recorder->add(numberedFrames(3));
    EXPECT_THAT(findJournals(logs), ElementsAre());
    recorder->endLiveLog();
    // Neither the end of the connection nor the end of the recorder saves frames on its own when
    // autosave is off.
    EXPECT_THAT(savedFrames(), ElementsAre());
}

TEST_F(FrameRecorderTest, ALogIsCalledByItsCarOrItsFiles) {
    recorder->add(numberedFrames(1));
    const wxString drive = live.logTitle();
    EXPECT_TRUE(drive.StartsWith(foundation.documents.deviceName() + "/Logs/20")) << drive;
    const wxString first = foundation.folder.path("Golf/first.qornlog3"),
                   second = foundation.folder.path("Polo/2.qornlog3");
    // The files need folders of their own because the title names a log by its last folder and
    // file name.
    for (const wxString& path : {first, second}) {
        ensureFolder(wxPathOnly(path));
        ASSERT_TRUE(saveLogFile(live, path));
    }
    // Appending to the live log keeps the drive's name in front; the next loop starts with a plain
    // load, which replaces it.
    ASSERT_TRUE(loadLogFile(live, first, true));
    EXPECT_EQ(live.logTitle(), drive + " + Golf/first.qornlog3, 3.075");
    for (const bool append : {false, true})
        ASSERT_TRUE(loadLogFile(live, append ? second : first, append));
    EXPECT_EQ(live.logTitle(), "Golf/first.qornlog3 + Polo/2.qornlog3, 3.075");
    // Clearing an opened log brings back the live log and with it the title of the drive.
    recorder->clearLog();
    EXPECT_EQ(live.logTitle(), drive);
}

TEST_F(FrameRecorderTest, BehindAnOpenedLogTheDriveGoesOnIntoALogOfItsOwn) {
    recorder->add(numberedFrames(2, 5));
    // From here live.frames is the opened log. What the recorder adds goes to the live log behind
    // it, and only live.newestFrame() shows it.
    live.openLog();
    live.frames.record(numberedFrames(3));
    recorder->add(numberedFrames(2, 7));
    EXPECT_THAT(numbersIn(live.frames), ElementsAre(0, 1, 2));
    EXPECT_EQ(readLittleEndian<int>(live.newestFrame().bytes, 0), 8) << "gauges show the engine";
    recorder->clearLog();
    // Frames 5 and 6 from before the opening and 7 and 8 from behind it form one log again.
    EXPECT_THAT(numbersIn(live.frames), ElementsAre(5, 6, 7, 8)) << "the live log is back";
    EXPECT_THAT(savedFrames(), ElementsAre(5, 6, 7, 8)) << "also without autosave";
}

TEST_F(FrameRecorderTest, WhatTheUserClearsIsSavedUnlessItIsShort) {
    // The limit lies at 250 frames, ten seconds at 25 frames per second: 249 are dropped, the next
    // 250 are saved.
    recorder->add(numberedFrames(249));
    recorder->clearLog();
    EXPECT_FALSE(live.frames.hasFrames());
    recorder->add(numberedFrames(250, 1000));
    recorder->clearLog();
    EXPECT_EQ(savedFrames().size(), 250u);
}

TEST_F(FrameRecorderTest, ANewChannelLayoutSavesTheLiveFramesBeforeTheyGo) {
    recorder->add(numberedFrames(3));
    recorder->endLiveLog();
    recorder->beginLiveLog(logs);
    // A reconnection alone, with the same folder and layout, costs no frames.
    EXPECT_EQ(live.frames.recordedFrameCount(), 3);

    recorder->endLiveLog();
    // Parsing the new layout is enough to clear the frames, as their bytes can't be read with it.
    // They must be saved before that, and no call to the recorder is needed for it.
    ASSERT_TRUE(live.liveMap.parseXMLFile(foundation.program.liveDefinition(3070)));
    EXPECT_FALSE(live.frames.hasFrames()) << "also without a new connection";
    EXPECT_THAT(savedFrames(), ElementsAre(0, 1, 2));
}

TEST_F(FrameRecorderTest, AnotherDeviceBeginsANewLogAndTheOldOneIsSavedWithItsOwn) {
    recorder->add(numberedFrames(3));
    recorder->endLiveLog();
    recorder->beginLiveLog(foundation.folder.path() + "/other");
    EXPECT_FALSE(live.frames.hasFrames());
    // savedFrames() looks in the first device's folder, so this also shows that the old frames
    // didn't go to the new one.
    EXPECT_THAT(savedFrames(), ElementsAre(0, 1, 2));
}

TEST_F(FrameRecorderTest, AnOpenedLogStaysWhateverEcuConnects) {
    live.openLog();
    // A copy, because the entry in liveMap changes with the next parse while the old byte offset
    // is still needed for the comparison below.
    eLogMapEntry stamp = *live.liveMap.findChannel("frameStamp");
    eLogFrame frame;
    stamp.bindTo(frame);
    stamp.setRawValue(77);
    live.frames.record({&frame, 1});
    ASSERT_TRUE(live.liveMap.parseXMLFile(foundation.program.liveDefinition(3070)));
    recorder->beginLiveLog(foundation.folder.path() + "/other");
    // The stored bytes stay untouched and are read with the log's own map. Only the frame for the
    // gauges is converted, so that 77 is found at the offset of the new layout.
    EXPECT_EQ(live.logMap().findChannel("frameStamp")->rawValueIn(live.frames.getLogFrame(0).bytes), 77);
    EXPECT_EQ(live.logMap().firmware(), 3075);
    EXPECT_NE(live.liveMap.findChannel("frameStamp")->byteOffset, stamp.byteOffset);
    EXPECT_EQ(live.liveMap.findChannel("frameStamp")->rawValueIn(live.newestFrame().bytes), 77)
        << "in gauges";
    recorder->clearLog();
    EXPECT_EQ(live.logMap().firmware(), 3070);
    EXPECT_THAT(savedFrames(), ElementsAre()) << "the user has it as a file";
}

TEST_F(FrameRecorderTest, WhatIsNotRecordedIsStillKnownOfTheRunningEngine) {
    foundation.settings.setValue(Option::conditionalLoggingEnabled, 1);
    foundation.settings.setValue(Option::conditionalLoggingMinRPM, 1000);
    eLogMapEntry stamp = *live.liveMap.findChannel("frameStamp");
    std::vector<eLogFrame> frames(20);
    for (int i = 0; i < 20; ++i) {
        stamp.bindTo(frames[i]);
        stamp.setRawValue(i);
    }
    // No frame here reaches 1000 rpm, so the log stays empty, yet the history takes all 20. It
    // belongs to the connection and is emptied when that ends.
    recorder->add(frames);
    EXPECT_EQ(live.frames.recordedFrameCount(), 0);
    EXPECT_EQ(live.history.size(), 20);
    recorder->endLiveLog();
    EXPECT_TRUE(live.history.empty());
}

TEST_F(FrameRecorderTest, AKilledProgramLosesNoRecordedFrame) {
    foundation.settings.setValue(Option::autosaveLog, 1);
    const pid_t client = fork();
    if (client == 0) {
        for (int i = 0; i < 30; ++i)
            recorder->add(numberedFrames(2, 2 * i));
        // SIGKILL runs no destructors and flushes no buffers of the process, so only what each
        // add() has already handed to the system can survive.
        raise(SIGKILL);
    }
    // The child must be dead before the recovery starts, or its journal would count as one that is
    // still being written.
    waitpid(client, nullptr, 0);

    // Another client that still records keeps its journal.
    recorder->add(numberedFrames(1, 100));
    // Recovery meets both journals. It must finish the child's and leave the parent's alone, or
    // frame 101 couldn't follow 100 into it.
    FrameRecorder(live).recoverLogs(foundation.documents.productFolder());
    recorder->add(numberedFrames(1, 101));

    std::vector<int> expected(60);
    std::iota(expected.begin(), expected.end(), 0);
    expected.insert(expected.end(), {100, 101});
    // The order of the two files depends on their names, so the frames are compared without regard
    // to order.
    EXPECT_THAT(savedFrames(), testing::UnorderedElementsAreArray(expected));
}

TEST_F(FrameRecorderTest, AFullDiskEndsTheJournalButNotTheRecording) {
    foundation.settings.setValue(Option::autosaveLog, 1);
    {
        // Four whole frames fit under the limit and the fifth is cut off. The block ends before
        // savedFrames() so that the journal can be turned into a log file with space available
        // again.
        const FullDisk disk(12 + 4 * sizeof(eLogFrame) + 100);
        for (int i = 0; i < 6; ++i)
            recorder->add(numberedFrames(1, i));
        EXPECT_FALSE(recorder->isAutosaving());
    }
    EXPECT_EQ(live.frames.recordedFrameCount(), 6);
    // The journal keeps its four whole frames and drops the cut one; 4 and 5 exist in memory only.
    EXPECT_THAT(savedFrames(), ElementsAre(0, 1, 2, 3));
}
