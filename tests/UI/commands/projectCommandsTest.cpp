/*
 * Runs the project commands in a started client and checks the values, the title and the messages
 * afterwards. Answers to dialogs are queued in the TestUser before a command runs, because the
 * command returns when its dialogs are over. The tests follow one value, rpmLimit, to see which
 * project is loaded: 6400 stands for an unsaved edit and 6100 for the older file. Many of them
 * check that a refusal leaves this value alone.
 */
#include "UI/commands/projectCommands.h"

#include "Application/shell/commandTable.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/childWindows/sampleWindows.h"
#include "UI/framework/fileDialogs.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "support/common/fullDisk.h"
#include "support/common/memoryMaps.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>
#include <wx/choicdlg.h>
#include <wx/dir.h>

namespace {

class ProjectCommandsTest : public testing::Test, protected TestClient {
protected:
    ProjectCommandsTest() { start(); }

    int limit() { return mainMemoryMap().getRawValueByName("rpmLimit"); }
    void edit(int limit) {
        // The operation comes first, so that the change can be undone; canUndo() is what the tests
        // take as a sign of unsaved values.
        mainMemoryMap().undo.addOperation("Edit");
        mainMemoryMap().setRawValueByName("rpmLimit", limit);
    }
    int loadedVersion() { return frame().definitions().loadedVersion(); }

    /// A project file of firmware 3.070 whose rev limit is 6100.
    wxString olderProject() {
        // A separate map, so that writing the older file does not touch the open project.
        eMemoryMap older(eMemoryMap::Use::scratch);
        loadDelivered(older, 3070);
        older.setRawValueByName("rpmLimit", 6100);
        const wxString path = folder.path("older.qorn3");
        // ASSERT_TRUE cannot be used here, since it returns without a value.
        EXPECT_TRUE(writeProjectFile(older, path));
        return path;
    }

    TestUser user;
};

} // namespace

TEST_F(ProjectCommandsTest, ASavedProjectComesBack) {
    edit(6400);
    const wxString path = folder.path("mine.qorn3");
    // Chosen without an extension; the title must show the path with .qorn3 added.
    user.chooses(folder.path("mine"));
    run(Command::saveProject);
    EXPECT_FALSE(mainMemoryMap().undo.canUndo());
    EXPECT_TRUE(frame().GetTitle().Contains("[" + path)) << frame().GetTitle();

    user.works([](wxDialog& dialog) { press(dialog, wxID_OK); });
    run(Command::newProject); // nothing is unsaved, so nothing is asked but the version
    EXPECT_NE(limit(), 6400);
    EXPECT_EQ(loadedVersion(), 3075);
    EXPECT_TRUE(frame().GetTitle().EndsWith("[Untitled]"));

    // The new project has replaced the values, so the 6400 below can come from nowhere but the
    // file.
    user.chooses(path);
    run(Command::openProject);
    EXPECT_EQ(limit(), 6400);
    EXPECT_FALSE(mainMemoryMap().undo.canUndo());
    EXPECT_TRUE(frame().GetTitle().Contains("[" + path));
    EXPECT_TRUE(mainMemoryMap().home.isSafe());
}

TEST_F(ProjectCommandsTest, NoCellOfAnOpenedProjectCountsAsModifiedWithoutAnEcu) {
    const auto markAfterOpening = [&](int cell) {
        eMemoryMap other(eMemoryMap::Use::scratch);
        loadDelivered(other, 3075);
        other.getTable("veTable")->setRawCell(0, 0, cell);
        EXPECT_TRUE(writeProjectFile(other, folder.path("other.qorn3")));
        EXPECT_TRUE(openProjectFile(frame(), folder.path("other.qorn3")));
        return mainMemoryMap().getTable("veTable")->compareCellWithEcu(0, 0);
    };
    // Opened twice with different cells. If the second were compared with the values of the first,
    // 12 would differ from 11 and be marked.
    EXPECT_EQ(markAfterOpening(11), 0);
    EXPECT_EQ(markAfterOpening(12), 0);
}

TEST_F(ProjectCommandsTest, AProjectIsSavedUnderTheNameThatTheTitleShows) {
    wxString proposed, chosen;
    // The chooser is shared by the program, so the original is kept and must be put back at the
    // end of the test.
    const auto original = std::exchange(
        fileChooser(), [&](wxWindow*, FileDialogKind, const FileQuestion& question) -> FileChoice {
            proposed = question.folder + "/" + question.fileName;
            // Hands out the chosen path once and is empty afterwards, which counts as a cancelled
            // dialog. So the project commands here write nothing and just reveal their proposal.
            return {.path = std::exchange(chosen, {})};
        });
    // Both names must lead to the same two proposals: .xml is added for the XML command and
    // removed for the other, and never doubled.
    for (const char* file : {"Golf 1.8.qorn3", "Golf 1.8.xml.qorn3"}) {
        mainMemoryMap().home.savedAs(folder.path(file));
        run(Command::saveProject);
        EXPECT_EQ(proposed, folder.path("Golf 1.8.qorn3"));
        run(Command::saveProjectAsXml);
        EXPECT_EQ(proposed, folder.path("Golf 1.8.xml.qorn3"));
    }
    chosen = "/stick/a.csv";
    // Uses up the chosen path, so another kind of file was last saved in another folder. The
    // project must still be proposed beside its own file.
    askFileToSave(nullptr, {.title = "Save", .filters = "CSV|*.csv"});
    run(Command::saveProjectAsXml);
    EXPECT_EQ(proposed, folder.path("Golf 1.8.xml.qorn3")) << "it is not on the stick";
    fileChooser() = original;
}

TEST_F(ProjectCommandsTest, ANewProjectHasTheFirmwareThatTheUserPicks) {
    edit(6400);
    user.answers(wxNO);
    run(Command::newProject);
    // Compares the beginning alone, because the question itself follows the notice.
    EXPECT_TRUE(
        user.messages().back().StartsWith(localizedText(Text::valuesGoToQuickSaves, "Default/QuickSave")));
    EXPECT_EQ(limit(), 6400);

    user.answers(wxYES);
    user.works([](wxDialog& dialog) {
        // The second entry is 3.070. The first test accepts the dialog as it opens and gets 3.075.
        dynamic_cast<wxSingleChoiceDialog&>(dialog).SetSelection(1);
        press(dialog, wxID_OK);
    });
    run(Command::newProject);
    EXPECT_EQ(loadedVersion(), 3070);
    EXPECT_FALSE(mainMemoryMap().undo.canUndo());
}

TEST_F(ProjectCommandsTest, WhoGetsRidOfAMapIsNotToldToMakeItPermanent) {
    ValuesHome& home = mainMemoryMap().home;
    home.movedTo({"1", "Golf"}, nullptr);
    home.savedAs(folder.write("wrong.qorn3", ""));
    user.answers(wxNO);
    run(Command::newProject);
    // Compared as a whole, so an added hint about making the values permanent would fail here.
    EXPECT_EQ(user.messages().back(),
              localizedText(Text::copyIsKept, documentPaths().nameWithCar(home.file())) + "\n\n" +
                  localizedText(Text::askContinue));
}

TEST_F(ProjectCommandsTest, AnOlderProjectIsConvertedOrKeepsItsFirmware) {
    const wxString path = olderProject();
    edit(6400);

    // Cancel must leave everything, Yes converts to 3.075 and No loads the definition of 3.070.
    // The limit of 6100 has to arrive either way.
    user.answers(wxCANCEL);
    EXPECT_FALSE(openProjectFile(frame(), path));
    // Two paragraphs in one message: the first is there because of the edit, the second because
    // the versions differ.
    EXPECT_EQ(user.messages().back(),
              localizedText(Text::valuesGoToQuickSaves, "Default/QuickSave") + "\n\n" +
                  localizedText(Text::askConvertOrKeepDefinition, "3.070", "3.075", "3.075"));
    EXPECT_EQ(limit(), 6400);
    EXPECT_TRUE(mainMemoryMap().undo.canUndo());

    user.answers(wxYES);
    EXPECT_TRUE(openProjectFile(frame(), path));
    EXPECT_EQ(loadedVersion(), 3075);
    EXPECT_EQ(limit(), 6100);

    user.answers(wxNO);
    EXPECT_TRUE(openProjectFile(frame(), path));
    EXPECT_EQ(loadedVersion(), 3070);
    EXPECT_EQ(limit(), 6100);
}

TEST_F(ProjectCommandsTest, ARefusedFileLeavesProjectAndWindows) {
    const auto windows = frame().area().shownChildren();
    edit(6400);
    // The first is no XML at all; the second is well formed, but of a version that is not
    // accepted.
    for (const char* const content :
         {"no project", "<project version='2.156'><variables/><tables/></project>"}) {
        user.answers(wxOK);
        EXPECT_FALSE(openProjectFile(frame(), folder.write("bad.qorn3", content)));
        EXPECT_EQ(user.messages().back(), localizedText(Text::notAProject));
        EXPECT_EQ(limit(), 6400);
        EXPECT_EQ(loadedVersion(), 3075);
        // Compares pointers, so windows that were closed and opened again would be noticed.
        EXPECT_EQ(frame().area().shownChildren(), windows);
    }
}

TEST_F(ProjectCommandsTest, AProjectThatIsNotWrittenStaysUnsaved) {
    edit(6400);
    // Stays in force for both commands, until the end of the test.
    const FullDisk disk(100);
    for (const int command : {Command::saveProject, Command::saveProjectAsXml}) {
        // Ends in .xml.qorn3, so neither command has an extension to add and the message names the
        // same path.
        user.chooses(folder.path("mine.xml.qorn3"));
        user.answers(wxOK);
        run(command);
        EXPECT_EQ(user.messages().back(),
                  localizedText(Text::failedToWriteFile, folder.path("mine.xml.qorn3")));
    }
    EXPECT_TRUE(mainMemoryMap().undo.canUndo());
    EXPECT_FALSE(mainMemoryMap().home.isSafe());
    EXPECT_TRUE(frame().GetTitle().EndsWith("[Untitled]"));
}

TEST_F(ProjectCommandsTest, AFullDiskLeavesTheOpenMapWhereItIs) {
    const wxString other = olderProject();
    // Each way to replace the map first promises a quick save, which Yes accepts. The save then
    // fails, and the map must stay. The disk is full just during this call; further answers are
    // queued by replace() and come after the Yes.
    const auto isRefused = [&](const std::function<void()>& replace) {
        const FullDisk disk(100);
        user.answers(wxYES);
        replace();
        EXPECT_TRUE(user.messages().back().Contains("QuickSave/")) << user.messages().back();
        EXPECT_EQ(limit(), 6400);
    };
    edit(6400);
    isRefused([&] {
        user.answers(wxOK);
        EXPECT_FALSE(openProjectFile(frame(), other));
    });
    isRefused([&] {
        // Choosing the version is a dialog of its own, while the wxOK below is for the message
        // about the failure.
        user.works([](wxDialog& versions) { press(versions, wxID_OK); });
        user.answers(wxOK);
        run(Command::newProject);
    });
    isRefused([&] {
        user.answers(wxOK);
        run(Command::restoreDefaults);
    });
    isRefused([&] {
        // Closing ends with a question instead of a plain message: No means not to leave without
        // the copy.
        user.answers(wxNO); // without a copy he stays
        frame().Close();
        EXPECT_FALSE(frame().isClosing());
    });
}

TEST_F(ProjectCommandsTest, PermanentOfflineOnlyClearsTheMarks) {
    user.chooses(folder.path("mine"));
    run(Command::saveProject);
    const wxString title = frame().GetTitle();

    eMemoryMapTblEntry& table = *mainMemoryMap().getTable("veTable");
    table.setRawCell(3, 3, table.getRawCell(3, 3) + 5);
    // Without a mark at this point, the check after the command would prove nothing.
    ASSERT_EQ(table.compareCellWithEcu(3, 3), 1);
    run(Command::makePermanent);
    EXPECT_EQ(table.compareCellWithEcu(3, 3), 0);
    EXPECT_EQ(frame().GetTitle(), title);
    EXPECT_FALSE(wxDir::Exists(documentPaths().quickSaveFolder())) << "nothing was made permanent";
}

TEST_F(ProjectCommandsTest, DefaultsComeBackOnlyWhenTheUserMeansIt) {
    const int standard = limit();
    edit(6400);
    user.answers(wxNO);
    run(Command::restoreDefaults);
    EXPECT_EQ(limit(), 6400);
    user.answers(wxYES);
    run(Command::restoreDefaults);
    EXPECT_EQ(limit(), standard);
    EXPECT_FALSE(mainMemoryMap().undo.canUndo());
}

TEST_F(ProjectCommandsTest, DamageIsToldBeforeAnythingChanges) {
    // The table needs 16 * 20 = 320 values and the file gives one.
    folder.write("cut.qorn3", "<project version='3.075'><variables/><tables>"
                              "<symbol name='veTable' width='16' height='20' data='1'/></tables></project>");
    edit(6400);
    // No stops at the first question, about the unsaved edit. Yes passes it and meets the second,
    // about the damage, which is then refused. The limit must be untouched after both.
    for (const int goesOn : {wxNO, wxYES}) { // the edit is nowhere else
        user.chooses(folder.path("cut.qorn3"));
        user.answers(goesOn);
        if (goesOn == wxYES) user.answers(wxNO);
        run(Command::openProject);
    }
    EXPECT_EQ(user.messages().back(), localizedText(Text::askOpenDamagedProject, "Fueling/VE/VE table 1"));
    EXPECT_EQ(limit(), 6400);
}

TEST_F(ProjectCommandsTest, APartialProjectIsNeverOpenedAsAWholeOne) {
    folder.write("part.qorn3part", "<project version='3.075'><variables/><tables/></project>");
    edit(6400);
    user.chooses(folder.path("part.qorn3part"));
    // The import dialog appears even though the command was to open a project. Cancelling it must
    // change nothing.
    user.works([](wxDialog& import) { press(import, wxID_CANCEL); });
    run(Command::openProject);
    EXPECT_EQ(limit(), 6400);
}
