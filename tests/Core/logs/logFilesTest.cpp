/*
 * Builds log files byte by byte, whole or damaged, and checks what loadLogFile, saveLogFile and
 * finishJournal make of them. A finished log is a head and raw frames packed as one zlib stream,
 * whereas a journal with the ending .part holds the same content unpacked. Results carry either a
 * value, possibly with a warning, or an error text. Most tests put numbered frames in the store
 * first, to see whether a load replaces, extends or keeps them.
 */
#include "Core/logs/logFiles.h"

#include "Application/liveData/liveData.h"
#include "Core/logs/logFormat.h"
#include "Core/logs/logJournal.h"
#include "Foundation/texts/textNames.h"
#include "numberedFrames.h"
#include "support/common/foundation.h"
#include "support/common/fullDisk.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>
#include <wx/datetime.h>
#include <zlib.h>

#include <numeric>
#include <random>

namespace {

std::vector<int> upTo(int count) {
    std::vector<int> numbers(count);
    std::iota(numbers.begin(), numbers.end(), 0);
    return numbers;
}

// The head's count is independent of the frames that really follow, so a test can let the two
// disagree. With missingBytes 0 the erase starts at the very end and removes nothing.
std::string logContent(LogHead head, int frames, int missingBytes = 0) {
    const auto encoded = head.encode();
    std::string content(encoded.begin(), encoded.end());
    for (const eLogFrame& frame : numberedFrames(frames))
        content.append(frame.bytes.begin(), frame.bytes.end());
    content.erase(content.size() - missingBytes);
    return content;
}

std::string deflated(const std::string& content) {
    // compressBound gives the largest size the packed data can have. compress takes that as the
    // capacity in size and puts the real length there, to which the string is then cut.
    std::string packed(compressBound(content.size()), 0);
    uLongf size = packed.size();
    compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(content.data()),
             content.size());
    packed.resize(size);
    return packed;
}

std::string withoutTail(std::string bytes, std::size_t count) {
    bytes.resize(bytes.size() - count);
    return bytes;
}

} // namespace

TEST(LogFiles, WhatIsWholeIsReadAndTheUserHearsWhatIsNot) {
    struct Case {
        const char* name;
        std::string content;
        // 0 means loaded with a warning but without a whole frame, so the frames from before stay.
        int frames; ///< -1: refused
        Text text = Text::none;
    };
    constexpr Text noLog = Text::logFileUnsupported, damaged = Text::logFileDamaged,
                   newer = Text::logFileTooNew, tooOld = Text::logFileTooOld;
    const std::string three = deflated(logContent({16, 3}, 3));
    // Versions 11 to 16 are accepted, their neighbours 10 and 17 get texts of their own. The four
    // bytes cut from the stream are zlib's checksum, so all three frames can still be unpacked.
    // The huge count brings no warning, since the frames that are there decide.
    const Case cases[] = {
        {"whole", three, 3},
        {"the last frame misses a byte", deflated(logContent({16, 3}, 3, 1)), 2, damaged},
        {"the stream's end is missing", withoutTail(three, 4), 3, damaged},
        {"a false count", deflated(logContent({16, 0xFFFFFFFF}, 3)), 3},
        {"not one whole frame", deflated(logContent({16, 1}, 1, 1)), 0, damaged},
        {"oldest known version", deflated(logContent({11, 3}, 3)), 3},
        {"too old", deflated(logContent({10, 3}, 3)), -1, tooOld},
        {"too new", deflated(logContent({17, 3}, 3)), -1, newer},
        {"a text", "TIME;RPM;\n0.000;850.000;\n", -1, noLog},
        {"another zlib stream", deflated("some other content than a log has"), -1, noLog},
        {"empty", "", -1, noLog},
    };
    const TempFolder folder;
    for (const Case& row : cases) {
        SCOPED_TRACE(row.name);
        LiveData live;
        // Frame 99 tells the outcomes apart: a load with at least one frame replaces it and sets
        // the name, while any other outcome leaves both as they were.
        live.frames.record(numberedFrames(1, 99));
        const wxString path = folder.write("a.qornlog3", row.content);
        const auto loaded = loadLogFile(live, path);

        ASSERT_EQ(static_cast<bool>(loaded), row.frames >= 0);
        const wxString text = localizedText(row.text, row.frames);
        EXPECT_EQ(loaded ? loaded->warning : loaded.error(), text);
        EXPECT_EQ(numbersIn(live.frames), row.frames > 0 ? upTo(row.frames) : std::vector<int>{99});
        EXPECT_EQ(live.frames.logName, row.frames > 0 ? path : wxString());
    }
    LiveData live;
    const wxString missing = folder.path("missing.qornlog3");
    EXPECT_EQ(loadLogFile(live, missing).error(), localizedText(Text::fileNotOpened, missing));
    // A whole file with no frames is an error, unlike the damaged one above, whose only frame
    // misses a byte.
    const wxString empty = folder.write("empty.qornlog3", deflated(logContent({16, 0}, 0)));
    EXPECT_EQ(loadLogFile(live, empty).error(), localizedText(Text::logFileEmpty, empty));
}

TEST(LogFiles, ALogThatWasSavedOnTheWayIsAsOldAsItsDrive) {
    const TempFolder folder;
    const auto path = finishJournal(folder.write("20200102_0304_05.part", logContent({16, 0}, 3)));
    ASSERT_TRUE(path);
    // The modification time comes from the file name, read as local time, and not from the moment
    // when the journal was finished.
    EXPECT_EQ(wxDateTime(wxFileModificationTime(*path)).FormatISOCombined(), "2020-01-02T03:04:05");
}

TEST(LogFiles, ADriveLeavesTheLogsAloneThatHaveItsName) {
    const TempFolder folder;
    const wxString saved = folder.write("drive.qornlog3", "by the user, meanwhile");
    // The number serves twice, as frame count and as expected suffix: drive is taken, so the first
    // journal becomes drive_2, and the second finds that taken too and becomes drive_3. The head
    // says 0 frames, as the count isn't needed to read them.
    for (const int frames : {2, 3}) {
        const auto path = finishJournal(folder.write("drive.part", logContent({16, 0}, frames)));
        ASSERT_TRUE(path);
        EXPECT_EQ(*path, folder.path(wxString::Format("drive_%d.qornlog3", frames)));
        LiveData live;
        ASSERT_TRUE(loadLogFile(live, *path));
        EXPECT_EQ(numbersIn(live.frames), upTo(frames));
    }
    EXPECT_EQ(fileContent(saved), "by the user, meanwhile");
    EXPECT_TRUE(findJournals(folder.path()).empty());
}

TEST(LogFiles, ASavedLogComesBackAndCanBeAppended) {
    const TempFolder folder;
    const wxString path = folder.path("long.qornlog3");
    constexpr int count = 10'000; // lies in several blocks of the store
    LiveData live;
    live.frames.record(numberedFrames(count));
    // A provisional frame isn't part of the log; if it were saved, the file would have 10,001
    // frames.
    live.frames.showProvisional(eLogFrame());
    ASSERT_TRUE(saveLogFile(live, path));

    LiveData second;
    second.frames.record(numberedFrames(5, 7000));
    ASSERT_TRUE(loadLogFile(second, path));
    EXPECT_EQ(numbersIn(second.frames), upTo(count));

    ASSERT_TRUE(loadLogFile(second, path, true));
    EXPECT_EQ(second.frames.recordedFrameCount(), 2 * count);
    // Index 10,001 is frame 1 of the second copy. It keeps its own time of day instead of
    // continuing that of the first.
    EXPECT_EQ(second.frames.getLogFrame(count + 1).timeOfDay(), 1);
}

TEST(LogFiles, ALogOfAnotherFirmwareReadsAsItWasRecorded) {
    const TestFoundation foundation;
    const wxString path = foundation.folder.path("old.qornlog3");
    LiveData old, live;
    ASSERT_TRUE(old.liveMap.parseXMLFile(foundation.program.liveDefinition(3070)));
    ASSERT_TRUE(live.liveMap.parseXMLFile(foundation.program.liveDefinition(3075)));
    std::mt19937 random(3);
    for (int i = 0; i < 300; ++i) {
        eLogFrame frame;
        // std::ref makes the generator advance from frame to frame; a copy would fill each one
        // with the same bytes. The fill comes first because it would overwrite the stamp set
        // below.
        std::generate_n(frame.bytes.begin(), old.liveMap.frameSize(), std::ref(random));
        eLogMapEntry stamp = *old.liveMap.findChannel("frameStamp");
        stamp.bindTo(frame);
        stamp.setRawValue(i % 256);
        frame.setMarker(7);
        frame.setFuelScale({{1, 2, 3}});
        old.frames.record({&frame, 1});
    }
    ASSERT_TRUE(saveLogFile(old, path));
    ASSERT_TRUE(loadLogFile(live, path));
    EXPECT_EQ(live.logMap().firmware(), 3070);
    // The log keeps the recorded bytes together with the map they belong to, while newestFrame()
    // gives them converted to the layout of liveMap.
    EXPECT_EQ(live.frames.getLogFrame(299).bytes, old.frames.getLogFrame(299).bytes);
    EXPECT_EQ(live.logMap().layout(), old.liveMap.layout());
    const eLogFrame &before = old.frames.getLogFrame(299), &now = live.newestFrame();
    EXPECT_EQ(now.marker(), 7);
    EXPECT_EQ(now.fuelScale(), (FuelScale{{1, 2, 3}}));
    for (const eLogMapEntry& channel : old.liveMap.channels()) {
        // The offsets differ between the two layouts, so channels are matched by name and compared
        // sample by sample.
        if (channel.isPlaceholder()) continue;
        for (int sample = 0; sample < channel.elementCount; ++sample)
            EXPECT_EQ(live.liveMap.findChannel(channel.name)->rawValueIn(now.bytes, sample),
                      channel.rawValueIn(before.bytes, sample))
                << channel.name;
    }

    LiveData newer;
    ASSERT_TRUE(newer.liveMap.parseXMLFile(foundation.program.liveDefinition(3075)));
    // A log has one layout, so a file appended to existing frames is converted to theirs. Two
    // frames stand in front, hence 299 becomes 301.
    newer.frames.record(std::vector(2, now));
    ASSERT_TRUE(loadLogFile(newer, path, true));
    EXPECT_EQ(newer.frames.getLogFrame(301).bytes, now.bytes) << "behind another log it reads as that";
}

TEST(LogFiles, WhatDoesNotFitIsTold) {
    const TempFolder folder;
    const wxString eight = folder.write("eight.qornlog3", deflated(logContent({16, 8}, 8)));
    LiveData live;
    live.frames.capacity = 10;
    // The first round loads into an empty log, the others append: 8 of 8 fit, then 2 up to the
    // capacity of 10, then none. Even that is no error, only a warning with the number taken.
    for (const int taken : {8, 2, 0}) {
        const auto loaded = loadLogFile(live, eight, live.frames.hasFrames());
        ASSERT_TRUE(loaded) << "the file holds data";
        EXPECT_EQ(loaded->frames, taken);
        EXPECT_EQ(loaded->warning, taken == 8 ? wxString() : localizedText(Text::logDoesNotFit, taken));
    }
    EXPECT_EQ(live.frames.recordedFrameCount(), 10);
}

TEST(LogFiles, AFullDiskCostsNeitherTheOldFileNorTheFrames) {
    const TempFolder folder;
    const wxString path = folder.write("a.qornlog3", "an older log");
    LiveData live;
    live.frames.record(numberedFrames(5000));
    {
        // Less than the packed 5000 frames need, so the writing fails midway. The old file must
        // survive that, and no half-written one may stay beside it.
        const FullDisk disk(4096);
        const auto saved = saveLogFile(live, path);
        ASSERT_FALSE(saved);
        EXPECT_EQ(saved.error(), localizedText(Text::fileNotSaved, path));
    }
    EXPECT_EQ(fileContent(path), "an older log");
    EXPECT_EQ(folder.entryCount(), 1);
    EXPECT_EQ(live.frames.recordedFrameCount(), 5000);

    // Without the folder the file can't even be created, which has a text of its own.
    const auto nowhere = saveLogFile(live, folder.path("missing/a.qornlog3"));
    ASSERT_FALSE(nowhere);
    EXPECT_EQ(nowhere.error(), localizedText(Text::fileNotCreated, folder.path("missing/a.qornlog3")));
}

TEST(LogFiles, DamagedBytesNeverHarmTheReader) {
    const TempFolder folder;
    std::mt19937 random(7);
    const std::string good = deflated(logContent({16, 50}, 50));
    std::string noise(10'000'000, 0);
    std::ranges::generate(noise, std::ref(random));

    LiveData live;
    live.frames.record(numberedFrames(1));
    for (int round = 0; round < 200; ++round) {
        std::string bytes = good;
        // Half a stream and then ten million bytes of noise, to see that the reader stops at the
        // damage. The other rounds change up to three bytes; the fixed seed repeats the same
        // damage in each run.
        if (round == 0)
            bytes = good.substr(0, good.size() / 2) + noise;
        else
            for (int i = 0; i < 3; ++i)
                bytes[random() % bytes.size()] = static_cast<char>(random());
        const auto loaded = loadLogFile(live, folder.write("a.qornlog3", bytes));
        // Damaged data can unpack to more than the 50 frames that were packed, so a few extra are
        // allowed. A refused file leaves the earlier frames, so the store is never empty.
        ASSERT_LE(loaded ? loaded->frames : 0, 60);
        ASSERT_GT(live.frames.recordedFrameCount(), 0);
    }
}
