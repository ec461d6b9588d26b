#include "UI/framework/fileDialogs.h"

#include "support/common/foundation.h"
#include "support/windows/windowTest.h"

#include <gtest/gtest.h>

namespace {

struct FileDialogs : testing::Test {
    TestFoundation foundation;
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
    EXPECT_EQ(save(filters, "run 1.5"), "run 1.5.qornlog3");
    EXPECT_EQ(save(filters, "run.QORNLOG3"), "run.QORNLOG3");
    EXPECT_EQ(save(filters, "run", 1), "run.csv");
    EXPECT_EQ(save(filters, "run.txt", 1), "run.txt");
    EXPECT_EQ(save(filters, "run", 2), "run");
}

TEST_F(FileDialogs, AFileIsReplacedOnlyAfterAYes) {
    const wxString old = folder.write("old.csv", "old");
    user.chooses(folder.path("old"));
    user.answers(wxNO);
    user.chooses(folder.path("old.csv"));
    user.answers(wxYES);
    EXPECT_EQ(askFileToSave(nullptr, {.title = "Save", .filters = "CSV|*.csv"}), old);
    EXPECT_TRUE(user.messages().at(0).Contains("old.csv"));

    user.chooses(old);
    user.answers(wxNO);
    user.chooses("");
    EXPECT_EQ(askFileToSave(nullptr, {.title = "Save", .filters = "CSV|*.csv"}), "");
}

TEST_F(FileDialogs, StartWhereTheUserWasLast) {
    std::vector<wxString> folders;
    const FileChooser original = std::exchange(
        fileChooser(), [&](wxWindow*, FileDialogKind, const FileQuestion& question) -> FileChoice {
            folders.push_back(question.folder);
            return {.path = folders.size() == 1 ? "/somewhere/a.csv" : ""};
        });
    for (const char* folder : {"/given", "", ""})
        askFileToOpen(nullptr, {.title = "Open", .filters = "CSV|*.csv", .folder = folder});
    fileChooser() = original;
    EXPECT_EQ(folders, (std::vector<wxString>{"/given", "/somewhere", "/somewhere"}));
}
