/*
 * Writes quick-save copies of an open project and checks their names, their folders, when an
 * existing copy is used again and which old ones are cleared away. A copy carries its time and
 * reason in its name, is a project that can be opened, and leaves the home of the open project as
 * it was.
 */
#include "Project/files/quickSaves.h"

#include "Foundation/files/wholeFiles.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"
#include "support/common/projectFiles.h"

#include <gmock/gmock.h>
#include <wx/dir.h>
#include <wx/filename.h>

namespace {

class QuickSaves : public testing::Test {
protected:
    void SetUp() override { loadDelivered(map); }

    wxString copy(CopyReason reason) {
        // Gives the path of the copy that holds the present values, which may be one written
        // earlier.
        const auto written = writeQuickSaveCopy(map, reason);
        EXPECT_TRUE(written) << written.error();
        return written ? *written : wxString();
    }
    std::size_t count() const {
        wxArrayString copies;
        return wxDir::GetAllFiles(folder, &copies);
    }

    TestFoundation foundation;
    wxString folder = foundation.documents.quickSaveFolder();
    eMemoryMap map;
};

TEST_F(QuickSaves, AreProjectsThatTellWhyTheyAreThere) {
    map.home.savedAs("open");
    map.setRawValueByName("numCylinders", 6);
    const wxString path = copy(CopyReason::permanent);
    EXPECT_THAT(wxFileName(path).GetFullName().utf8_string(),
                testing::MatchesRegex("[0-9]{8}_[0-9]{4}_[0-9]{2}_permanent\\.qorn3"));
    EXPECT_EQ(map.home.file(), "open");
    eMemoryMap opened;
    loadDelivered(opened);
    ASSERT_TRUE(openProject(opened, path));
    EXPECT_EQ(opened.getRawValueByName("numCylinders"), 6);
}

TEST_F(QuickSaves, LieWithTheCarThatTheValuesAreFrom) {
    const auto folderOfCopy = [&](const wxString& file) {
        map.home.savedAs(file);
        // Each call needs values not yet saved; otherwise it would get the path of an earlier
        // copy, in that copy's folder.
        map.setRawValueByName("rpmLimit", map.getRawValueByName("rpmLimit") - 100);
        return foundation.documents.deviceOf(copy(CopyReason::replaced));
    };
    const wxString civic = foundation.documents.productFolder() + "/Civic/rain.qorn3";
    foundation.documents.setDeviceName("Audi");
    map.home.movedTo({"1", "Audi"}, nullptr);
    EXPECT_EQ(folderOfCopy("/stick/mailed.qorn3"), "Audi") << "it runs on them";
    map.home.replaced(ValuesHome::Origin::noFile()); // the Audi has gone
    EXPECT_EQ(folderOfCopy("/stick/mailed.qorn3"), "Default");
    EXPECT_EQ(folderOfCopy(civic), "Civic");
    EXPECT_EQ(folderOfCopy({}), "Default") << "a new project";
}

TEST_F(QuickSaves, HoldEachContentOnce) {
    const wxString first = copy(CopyReason::permanent);
    map.updateChecksums(); // is no change
    EXPECT_EQ(copy(CopyReason::replaced), first);
    EXPECT_EQ(count(), 1u);
    map.setRawValueByName("numCylinders", 6);
    EXPECT_NE(copy(CopyReason::replaced), first);
    EXPECT_EQ(count(), 2u);
    // The values are the same as in the copy before, yet a new one is written: a copy for the exit
    // must be found as such later. Once it exists, the other reasons are content with it.
    const wxString last = copy(CopyReason::exit);
    EXPECT_EQ(copyOfLastExit(foundation.documents), last) << "the next day's client looks for it";
    EXPECT_EQ(copy(CopyReason::exit), last);
    EXPECT_EQ(copy(CopyReason::permanent), last) << "the car has these values still";
    EXPECT_EQ(count(), 3u);
}

TEST_F(QuickSaves, OnlyOldCopiesThatNobodyHasTouchedGo) {
    const wxDateTime past(1, wxDateTime::Jan, 2026, 12);
    const auto put = [&](const wxString& name, const wxDateTime& written) {
        ensureFolder(folder);
        ASSERT_TRUE(writeWholeFile(folder + "/" + name, name.utf8_string()));
        // Sets the time of the last change, which tells a copy that was saved over from one left
        // alone.
        wxFileName(folder, name).SetTimes(nullptr, &written, nullptr);
    };
    for (int i = 0; i < 102; ++i) {
        const wxDateTime time = past + wxTimeSpan::Seconds(i);
        // The names run from 12:00:00 to 12:01:41. The second file has an old name but a fresh
        // time, as if someone had saved over it.
        put(time.Format("%Y%m%d_%H%M_%S_replaced.qorn3"), i == 1 ? wxDateTime::Now() : time);
    }
    put("20250101_1200_00_permanent.qorn3", {1, wxDateTime::Jan, 2025, 12});
    put("20250101_1200_00 my best_replaced.qorn3", past);

    copy(CopyReason::replaced);
    EXPECT_FALSE(wxFileExists(folder + "/20260101_1200_00_replaced.qorn3"));
    EXPECT_TRUE(wxFileExists(folder + "/20260101_1200_01_replaced.qorn3")) << "he has saved over it";
    EXPECT_FALSE(wxFileExists(folder + "/20260101_1200_02_replaced.qorn3"));
    // There were 102 + 2 files and one more came, which makes 105. The first and third went, so
    // 103 stay, among them the older permanent copy and the one with words added to its name.
    EXPECT_EQ(count(), 103u);
}

} // namespace
