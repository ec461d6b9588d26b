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
    EXPECT_TRUE(user.messages().at(0).Contains(old)) << "there may be one in each folder";

    user.chooses(old);
    user.answers(wxNO);
    user.chooses("");
    EXPECT_EQ(askFileToSave(nullptr, {.title = "Save", .filters = "CSV|*.csv"}), "");
}

TEST_F(FileDialogs, StartWhereTheUserWasLastButSaveForThePresentCar) {
    wxString start, chosen;
    const FileChooser original = std::exchange(
        fileChooser(), [&](wxWindow*, FileDialogKind, const FileQuestion& question) -> FileChoice {
            start = question.folder;
            return {.path = chosen};
        });
    const auto open = [&](const wxString& path, const wxString& folder = {}) {
        chosen = path;
        askFileToOpen(nullptr, {.title = "Open", .filters = "CSV|*.csv", .folder = folder});
        return start;
    };
    const auto save = [&](const wxString& path = {}) {
        chosen = path;
        askFileToSave(nullptr, {.title = "Save", .filters = "CSV|*.csv"});
        return start;
    };
    EXPECT_EQ(open("/somewhere/a.csv", "/given"), "/given");
    EXPECT_EQ(open({}), "/somewhere");
    EXPECT_EQ(save(), "/somewhere");

    const wxString documents = foundation.documents.productFolder(), golf = documents + "/Golf",
                   civic = documents + "/Civic";
    foundation.documents.setDeviceName("Golf");
    open(civic + "/a.csv");
    EXPECT_EQ(open({}), civic);
    EXPECT_EQ(save(), golf);
    EXPECT_EQ(save(civic + "/b.csv"), golf);
    EXPECT_EQ(save(), civic) << "he has chosen it";
    foundation.documents.setDeviceName("Boat");
    EXPECT_EQ(save(), documents + "/Boat");
    EXPECT_EQ(open({}), documents + "/Boat");
    fileChooser() = original;
}
