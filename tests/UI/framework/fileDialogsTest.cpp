/*
 * Checks what the file dialogs add around the desktop's own chooser: the extension of a saved
 * file, the question before a file is replaced, the proposed name and the folder to start in. The
 * first two tests let a TestUser choose files. The last two put their own function in place of
 * fileChooser(), to see the question it is asked, and set the old one back at the end. Folders and
 * proposals depend on the home of the open map and on the device's name, so the order of the steps
 * within a test matters.
 */
#include "UI/framework/fileDialogs.h"

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/files/wholeFiles.h"
#include "UI/projects/projectChoice.h"
#include "support/common/foundation.h"
#include "support/windows/windowTest.h"

#include <gtest/gtest.h>
#include <wx/datetime.h>
#include <wx/filename.h>

namespace {

struct FileDialogs : testing::Test {
    TestFoundation foundation;
    eMemoryMap map;
    // Makes this map the program's own while a test runs. It refers to the map, which therefore
    // has to be declared first.
    ProgramObject<eMemoryMap> installedMap{map};
    TempFolder folder;
    TestUser user;

    wxString save(const wxString& filters, const wxString& chosen, int filter = 0) {
        user.chooses(folder.path(chosen), filter);
        const wxString path = askFileToSave(nullptr, {.title = "Save", .filters = filters});
        return path.AfterLast('/');
    }
};

} // namespace

TEST_F(FileDialogs, ASavedFileGetsTheExtensionOfTheChosenKind) {
    const wxString filters = "Logs (*.qornlog3) | *.qornlog3|Tables|*.csv; *.txt;|All files|*";
    EXPECT_EQ(save(filters, "run 1"), "run 1.qornlog3");
    // The ".5" is part of the name and not an extension, so the real one is still added.
    EXPECT_EQ(save(filters, "run 1.5"), "run 1.5.qornlog3");
    // Letter case does not count, and the user's spelling is kept.
    EXPECT_EQ(save(filters, "run.QORNLOG3"), "run.QORNLOG3");
    EXPECT_EQ(save(filters, "run", 1), "run.csv");
    // The name has the extension twice, and the added one is taken off again.
    EXPECT_EQ(save(filters, "run.QORNLOG3.qornlog3"), "run.QORNLOG3") << "typed over the selected name";
    // An extension of two parts: the name already ends in the last one, so just ".xml" is put in
    // before it.
    EXPECT_EQ(save("XML|*.xml.qorn3", "run.qorn3"), "run.xml.qorn3");
    EXPECT_EQ(save("XML|*.xml.qorn3", "run.xml.qorn3.qorn3"), "run.xml.qorn3");
    // Each pattern of the chosen kind is accepted; the first, ".csv", is what a bare name gets.
    EXPECT_EQ(save(filters, "run.txt", 1), "run.txt");
    EXPECT_EQ(save(filters, "run", 2), "run");
}

TEST_F(FileDialogs, AFileIsReplacedOnlyAfterAYes) {
    const wxString old = folder.write("old.csv", "old");
    // The name "old" becomes "old.csv" before the check, so the question comes although no file
    // "old" exists. A No leads back to the chooser, which then gets the second choice.
    user.chooses(folder.path("old"));
    user.answers(wxNO);
    user.chooses(folder.path("old.csv"));
    user.answers(wxYES);
    EXPECT_EQ(askFileToSave(nullptr, {.title = "Save", .filters = "CSV|*.csv"}), old);
    EXPECT_TRUE(user.messages().at(0).Contains(old)) << "there may be one in each folder";

    user.chooses(old);
    user.answers(wxNO);
    // An empty choice is a cancelled chooser, and the result is empty as well.
    user.chooses("");
    EXPECT_EQ(askFileToSave(nullptr, {.title = "Save", .filters = "CSV|*.csv"}), "");
}

TEST_F(FileDialogs, TheOpenProjectIsSavedOverItsOwnFileOnly) {
    const wxString documents = foundation.documents.productFolder(),
                   today = wxDateTime::Now().FormatISODate();
    const auto put = [&](const wxString& name) {
        const wxString path = documents + "/" + name;
        ensureFolder(wxPathOnly(path));
        EXPECT_TRUE(writeWholeFile(path, ""));
        return path;
    };
    const wxString golf = put("Golf/Golf.qorn3"), civic = put("Civic/Civic.qorn3"),
                   copy = put("Golf/QuickSave/a.qorn3"), delivered = put("Base maps/a.qorn3");
    wxString chosen, proposed;
    // Notes the proposed name and answers with the chosen path, without a window.
    const FileChooser original =
        std::exchange(fileChooser(), [&](wxWindow*, FileDialogKind, const FileQuestion& question) {
            proposed = question.fileName;
            return FileChoice{chosen};
        });
    const auto save = [&](const wxString& path, bool isAsked) {
        chosen = path;
        // The chosen files exist, so a Yes is lined up where the question is expected. Saving over
        // the project's own file must do without it.
        if (isAsked) user.answers(wxYES);
        askFileToSave(nullptr, {.title = "Save",
                                .filters = "Projects|*.qorn3",
                                .folder = documents + "/Golf",
                                .fileName = "Golf.qorn3"});
        return proposed;
    };
    // The values now belong to a device and not to a file, so the proposal gets today's date in
    // place of the plain name.
    map.home.movedTo({"1", "Golf"}, nullptr);
    EXPECT_EQ(save(golf, true), "Golf " + today + ".qorn3") << "there may be last week's map";
    // With today's name taken as well, something more follows the date after a blank.
    put("Golf/" + proposed);
    EXPECT_TRUE(save(golf, true).StartsWith("Golf " + today + " ")) << proposed;

    // Just the project's own file is proposed by its plain name and replaced unasked. Another
    // car's project, a quick save and a base map each get a different name, and a question.
    for (const auto& [file, isOwn] :
         {std::pair(golf, true), {civic, false}, {copy, false}, {delivered, false}}) {
        map.home.savedAs(file);
        EXPECT_EQ(save(file, !isOwn) == "Golf.qorn3", isOwn) << file;
    }
    fileChooser() = original;
}

TEST_F(FileDialogs, FilesStayWithTheCarOfTheOpenValues) {
    wxString start, chosen;
    const FileChooser original = std::exchange(
        fileChooser(), [&](wxWindow*, FileDialogKind, const FileQuestion& question) -> FileChoice {
            start = question.folder;
            return {.path = chosen};
        });
    // Returns the folder in which the chooser started. An empty path stands for a cancelled
    // dialog, so it looks at the folder without choosing one.
    const auto open = [&](const wxString& path, const wxString& folder = {}, const wxString& home = {}) {
        chosen = path;
        askFileToOpen(nullptr, {.title = "Open", .filters = "CSV|*.csv", .folder = folder, .home = home});
        return start;
    };
    const auto openProject = [&](const wxString& path) {
        chosen = path;
        askProjectToOpen(nullptr);
        return start;
    };
    const auto save = [&](const wxString& path = {}, const wxString& home = {}) {
        chosen = path;
        askFileToSave(nullptr, {.title = "Save", .filters = "CSV|*.csv", .home = home});
        return start;
    };
    const wxString documents = foundation.documents.productFolder(), golf = documents + "/Golf",
                   civic = documents + "/Civic";
    // A given folder goes before all else, but a file taken from there does not make it the start
    // for later dialogs.
    EXPECT_EQ(open("/somewhere/a.csv", "/given"), "/given");
    EXPECT_EQ(open({}), documents) << "it was not his choice";
    EXPECT_EQ(save(), documents);

    foundation.documents.setDeviceName("Golf");
    map.home.movedTo({"1", "Golf"}, nullptr);
    open(civic + "/a.csv");
    EXPECT_EQ(open({}), civic) << "he looks on";
    // Projects start in the car's own folder even after a file was opened elsewhere, and a project
    // chosen from another folder does not change that.
    EXPECT_EQ(openProject(civic + "/rain.qorn3"), golf);
    EXPECT_EQ(openProject({}), golf) << "which may have a rain.qorn3, too";
    // The home holds until the user goes elsewhere from it; after that the dialog for this home
    // starts at his choice.
    EXPECT_EQ(open("/card/a.csv", {}, golf + "/Logs"), golf + "/Logs");
    EXPECT_EQ(open({}, {}, golf + "/Logs"), "/card");
    // Opening and saving remember their folders apart: "/card" was chosen for opening, so saving
    // still starts at the car.
    EXPECT_EQ(save(), golf);
    EXPECT_EQ(save("/stick/b.csv"), golf);
    EXPECT_EQ(save(), "/stick") << "he has chosen it";

    foundation.documents.setDeviceName("Civic"); // is only watched
    EXPECT_EQ(save(), "/stick");
    // The remembered "/stick" belongs to the Golf's home. A question with another home starts
    // there instead.
    EXPECT_EQ(save({}, civic), civic) << "its log";

    map.home.savedAs(civic + "/QuickSave/a.qorn3");
    EXPECT_EQ(save(), "/stick") << "the Golf runs on it";
    foundation.documents.setDeviceName("Golf");
    // Now the values come from the file alone, so its folder decides. It lies in QuickSave, and
    // the start is the car's folder above it.
    map.home.replaced(ValuesHome::Origin::fromFile(map.home.file(), 3075)); // without an ECU
    EXPECT_EQ(save(), civic);
    map.home.savedAs("/somewhere/a.qorn3");
    EXPECT_EQ(save(), "/somewhere");
    // Base maps are nobody's project, so saving starts in the documents folder and not beside the
    // delivered file.
    map.home.savedAs(foundation.documents.baseMapsFolder() + "/a.qorn3");
    EXPECT_EQ(save(), documents) << "of no car yet";
    fileChooser() = original;
}
