/*
 * Exercises saving, clearing, opening, appending and exporting logs, and the question asked before
 * a log of another car is used, in a client that the fixture starts. The scripted user is told its
 * choices and answers before the command that needs them, since a command returns only when its
 * dialogs are done. Frames go straight into the frame store or through the frame recorder, which
 * plays the drive. The tests then compare frame counts, messages and files.
 */
#include "UI/logGraph/logCommands.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/fileDialogs.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>
#include <wx/filefn.h>

namespace {

class LogCommandsTest : public testing::Test, protected TestClient {
protected:
    LogCommandsTest() { start(); }

    static void record(int count) { frameStore().record(std::vector<eLogFrame>(count)); }
    static int frames() { return frameStore().recordedFrameCount(); }

    TestUser user;
};

} // namespace

TEST_F(LogCommandsTest, ALogIsSavedClearedOpenedAndContinued) {
    record(30);
    user.chooses(folder.path("drive"));
    saveLog(&frame());
    user.answers(wxNO);
    EXPECT_FALSE(clearLog(&frame()));
    user.answers(wxYES);
    EXPECT_TRUE(clearLog(&frame()));
    EXPECT_EQ(frames(), 0);

    // The order matters: opening replaces what is there, so the first pass gives 30 frames, and
    // appending the same file gives 30 + 30 = 60.
    for (const bool append : {false, true}) {
        user.chooses(folder.path("drive.qornlog3"));
        EXPECT_TRUE(openLog(&frame(), append));
        EXPECT_EQ(frames(), append ? 60 : 30);
    }
    EXPECT_TRUE(waitFor([&] { return frame().GetTitle().Contains("drive.qornlog3"); }));

    // A refused file must leave the 60 frames of the log opened before untouched.
    user.chooses(folder.write("OLD.NQ3", "no log"));
    user.answers(wxOK);
    EXPECT_FALSE(openLog(&frame(), false));
    EXPECT_EQ(user.messages().back(), localizedText(Text::notALoggerFile))
        << "the logger's importer has refused it";
    EXPECT_EQ(frames(), 60);
}

TEST_F(LogCommandsTest, AnOpenedLogAndTheDriveStayApart) {
    const wxString path = folder.path("other.qornlog3");
    record(3);
    ASSERT_TRUE(saveLogFile(liveData(), path));
    // The three frames are on disk by now. They leave the store so that the 60 counted at the end
    // are the drive's alone.
    frameStore().clearStoredFrames();

    appSettings().setValue(Option::autosaveLog, 0);
    frameRecorder().add(std::vector<eLogFrame>(50));
    user.chooses(path);
    EXPECT_TRUE(openLog(&frame(), false)) << "there is nothing to ask";
    // These go to the drive behind the opened log, which still shows its 3 frames. Clearing that
    // log brings the drive back with 50 + 10 = 60.
    frameRecorder().add(std::vector<eLogFrame>(10));
    EXPECT_EQ(frames(), 3);
    user.answers(wxYES);
    EXPECT_TRUE(clearLog(&frame()));
    EXPECT_EQ(frames(), 60);
}

TEST_F(LogCommandsTest, OnlyALogOfAnotherCarIsAskedAboutAndOnce) {
    mainMemoryMap().home.movedTo({.name = "Golf"}, nullptr);
    record(3);
    const auto open = [&](const wxString& file, bool append) {
        const wxString path = documentPaths().productFolder() + "/" + file;
        ensureFolder(wxPathOnly(path));
        ASSERT_TRUE(saveLogFile(liveData(), path));
        user.chooses(path);
        ASSERT_TRUE(openLog(&frame(), append));
    };
    open("Golf/Logs/pull.qornlog3", false);
    EXPECT_TRUE(mayUseLog(&frame()));
    // A refusal is not remembered, so the next call asks again. Consent is remembered until
    // another log is opened, which is why the third call gets no answer prepared.
    for (const bool append : {true, false}) {
        open("Car 77/pull.qornlog3", append);
        user.answers(wxNO);
        EXPECT_FALSE(mayUseLog(&frame()));
        EXPECT_TRUE(user.messages().back().Contains("Car 77/pull.qornlog3"));
        user.answers(wxYES);
        EXPECT_TRUE(mayUseLog(&frame()));
        EXPECT_TRUE(mayUseLog(&frame())) << "it was asked";
    }
    open("Default/Logs/pull.qornlog3", false);
    EXPECT_TRUE(mayUseLog(&frame())) << "nobody's";

    eMemoryMap& map = mainMemoryMap();
    // While a live log runs, a log outside the folders of named cars counts for the car in sight
    // when it was opened. Moving on to the Polo therefore raises the question.
    frameRecorder().beginLiveLog(documentPaths().productFolder() + "/Golf/Logs");
    frameRecorder().add(std::vector<eLogFrame>(1));
    for (const char* file : {"Default/Logs/pull.qornlog3", "pull.qornlog3"}) {
        map.home.movedTo({.name = "Golf"}, nullptr);
        open(file, false);
        EXPECT_TRUE(mayUseLog(&frame())) << "it belongs to the car in sight";
        map.home.movedTo({.name = "Polo"}, nullptr); // the next one
        user.answers(wxNO);
        EXPECT_FALSE(mayUseLog(&frame()));
    }
    frameRecorder().endLiveLog();
    open("Default/Logs/pull.qornlog3", false);

    map.home.setState({});
    map.home.savedAs(folder.write("mailed.qorn3", "")); // by another customer
    EXPECT_TRUE(mayUseLog(&frame()));
    open("Golf/Logs/pull.qornlog3", false);
    user.answers(wxNO);
    EXPECT_FALSE(mayUseLog(&frame()));
}

TEST_F(LogCommandsTest, LogsAreSavedWhereTheyAreOpened) {
    wxString start;
    const FileChooser original = std::exchange(
        fileChooser(), [&](wxWindow*, FileDialogKind, const FileQuestion& question) -> FileChoice {
            // A folder that does not exist is noted as a text that equals no expected path.
            start = wxDirExists(question.folder) ? question.folder : wxString("a folder above");
            return {};
        });
    openLog(&frame(), false);
    EXPECT_EQ(start, documentPaths().productFolder()) << "with the folders of all cars";

    const wxString logs = documentPaths().productFolder() + "/Golf/Logs";
    mainMemoryMap().home.movedTo({.name = "Golf"}, nullptr);
    frameRecorder().beginLiveLog(logs);
    frameRecorder().add(std::vector<eLogFrame>(3));
    saveLog(&frame());
    EXPECT_EQ(start, logs);
    openLog(&frame(), false);
    EXPECT_EQ(start, logs);
    fileChooser() = original;
}

TEST_F(LogCommandsTest, AnExportHoldsTheMarkedPart) {
    record(10);
    user.works([](wxDialog& dialog) { press(dialog, wxID_OK); });
    user.chooses(folder.path("drive"));
    // The marked part is given backwards, from 6 to 2, and still yields 6 - 2 = 4 frames below the
    // one heading line.
    exportLog(&frame(), {.channels = {}, .selectionStart = 6, .selectionEnd = 2});

    const wxString text = fileContent(folder.path("drive.csv"));
    EXPECT_TRUE(text.StartsWith("TIME;"));
    EXPECT_EQ(text.Freq('\n'), 1u + 4u);
}

TEST_F(LogCommandsTest, ACarThatComesBehindTheDialogDoesNotGetIntoTheFile) {
    const wxString cars = documentPaths().productFolder() + "/";
    const auto drive = [&](const wxString& car, int frames) {
        frameRecorder().beginLiveLog(cars + car + "/Logs");
        frameRecorder().add(std::vector<eLogFrame>(frames));
    };
    const FileChooser original =
        std::exchange(fileChooser(), [&](wxWindow*, FileDialogKind, const FileQuestion&) -> FileChoice {
            // The next car's drive begins while the file is being chosen, so the Golf's 50 frames
            // are no longer the current ones when the path comes back.
            drive("Polo", 5);
            return {.path = folder.path("drive")};
        });
    for (const bool isExport : {false, true}) {
        drive("Golf", 50);
        if (isExport) user.works([](wxDialog& dialog) { press(dialog, wxID_OK); });
        user.answers(wxOK);
        isExport ? exportLog(&frame(), {.channels = {}, .selectionStart = 0, .selectionEnd = 0})
                 : saveLog(&frame());
        EXPECT_EQ(user.messages().back(), localizedText(Text::logWasPutAway, "Golf/Logs"));
    }
    fileChooser() = original;
    // Neither the save nor the export may have written a file under the chosen name.
    EXPECT_TRUE(wxFindFirstFile(folder.path("drive*")).empty());
    stop(); // the log files are made in the background
    EXPECT_FALSE(wxFindFirstFile(file("Golf/Logs/*.qornlog3")).empty());
}
