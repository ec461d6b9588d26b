/*
 * Drives the import of old project files from the menu command through to the simulated ECU, with
 * the user's part scripted in advance. The fixture's helper queues the answers, runs the command
 * and returns the text of the saved report. The tests then compare that report, the open map with
 * its file and undo history, and in the first test the ECU's agreement. The tests of a failed or
 * refused import check that no undo step was left behind.
 */
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/commands/fileOpening.h"
#include "support/common/paths.h"
#include "support/endToEnd/connectedClient.h"

#include <gmock/gmock.h>

namespace {

class ImportIntoEcu : public ConnectedClient {
protected:
    ImportIntoEcu() : ConnectedClient({"--engine=off"}) {}

    /// Returns the report, as the user saves it. `consent` answers a question about the values.
    wxString importThroughMenu(const wxString& path, std::optional<int> consent = {}) {
        // Everything is queued before run() starts the command, and in the order in which the
        // dialogs come up, so a new dialog in the import needs its answer at the same place here.
        TestUser user;
        user.answers(wxYES);
        user.chooses(path);
        user.answers(wxYES);
        // Without `consent` nothing is queued, so such a test also relies on that question not
        // coming up.
        if (consent) user.answers(*consent);
        user.works([](wxDialog& dialog) {
            press(dialog, wxWindow::FindWindowByLabel(localizedText(Text::saveImportLog), &dialog)->GetId());
            press(dialog, wxID_OK);
        });
        // The name goes in without an ending and is read back with ".txt": "aspirated4.qor" is
        // saved as "aspirated4" and read from "aspirated4.txt".
        user.chooses(folder.path(wxFileName(path).GetName()));
        user.answers(wxOK);
        run(Command::importOldProject);
        return fileContent(folder.path(wxFileName(path).GetName() + ".txt"));
    }
};

TEST_F(ImportIntoEcu, AnOldProjectReachesTheEcuAndOneUndoTakesItBack) {
    // A full copy, taken before the import. The second file of the loop is compared with it too,
    // which works because the undo of the first has brought the tables back.
    const eMemoryMap before(mainMemoryMap());
    mainMemoryMap().home.savedAs("The project before");
    for (const auto& [file, ending] : {std::pair("aspirated4.qor", "V1 import completed.\n"),
                                       std::pair("turbo4.qorn", "V2 import completed.\n")}) {
        const wxString path = sourceFolder() + "/tests/Project/import/" + file; // of other injectors
        EXPECT_TRUE(importThroughMenu(path, wxYES).EndsWith(ending));
        EXPECT_NE(mainMemoryMap().tablesImage, before.tablesImage);
        EXPECT_EQ(mainMemoryMap().home.file(), "") << "none of this version holds it";
        EXPECT_EQ(mainMemoryMap().home.keptIn(), "") << "nor any copy";
        EXPECT_TRUE(ecuAgrees());
        run(Command::undo);
        EXPECT_EQ(mainMemoryMap().tablesImage, before.tablesImage);
        EXPECT_EQ(mainMemoryMap().home.file(), "The project before");
        EXPECT_TRUE(mainMemoryMap().home.keptIn().EndsWith("_replaced.qorn3"));
        EXPECT_TRUE(ecuAgrees());
    }
}

TEST_F(ImportIntoEcu, AnEngineThatCannotRunSoNeedsConsent) {
    wxString project = fileContent(sourceFolder() + "/tests/Project/import/turbo4.qorn");
    // Replace() returns the number of replacements. Anything but one would mean that the angle of
    // 300 is not in the file as intended, and the test would prove nothing.
    ASSERT_EQ(project.Replace("\"triggerAngle\" value=\"58\"", "\"triggerAngle\" value=\"300\""), 1u);
    EXPECT_TRUE(importThroughMenu(folder.write("angle.qorn", project.utf8_string()), wxNO)
                    .Contains(localizedText(Text::importAborted)));
    EXPECT_FALSE(mainMemoryMap().undo.canUndo());
}

TEST_F(ImportIntoEcu, AnAbortChangesNothing) {
    // The text breaks off inside a tag, so it is not well-formed XML.
    EXPECT_TRUE(importThroughMenu(folder.write("cut.qorn", "<project version=\"2.1\"><vari"))
                    .Contains(localizedText(Text::importAborted)));
    EXPECT_FALSE(mainMemoryMap().undo.canUndo());
    EXPECT_TRUE(mainMemoryMap().home.isSafe());
}

TEST_F(ImportIntoEcu, ADoubleClickOnAnOldProjectBeginsIt) {
    TestUser user;
    user.answers(wxNO);
    openFile(frame(), parseCommandLine({"turbo4.qorn"}).files.at(0));
    // back() below needs at least one message, hence the ASSERT.
    ASSERT_TRUE(waitFor([&] { return !user.messages().empty(); }));
    EXPECT_TRUE(user.messages().back().EndsWith(localizedText(Text::askImportOldProject)));
}

TEST_F(ImportIntoEcu, AnEcuThatIsGoneAfterTheConversionAbortsIt) {
    ecu.setFault("mute=gfv");
    EXPECT_TRUE(importThroughMenu(sourceFolder() + "/tests/Project/import/turbo4.qorn")
                    .Contains(localizedText(Text::importEcuLost)));
    EXPECT_FALSE(mainMemoryMap().undo.canUndo());
    EXPECT_TRUE(mainMemoryMap().home.isSafe());
}

} // namespace
