/*
 * Plays several releases of the program, copying the delivered files after each, and checks that a
 * copy follows the program until the user has put a file of their own in its place.
 */
#include "Foundation/files/deliveredFiles.h"

#include "support/common/foundation.h"

#include <gtest/gtest.h>
#include <wx/filefn.h>

namespace {

TEST(DeliveredFiles, FollowTheProgramButForThoseThatTheUserHasSavedOver) {
    TestFoundation foundation;
    const TempFolder program;
    foundation.program = ProgramPaths(program.path());
    ASSERT_TRUE(ensureFolder(program.path("Base maps")));
    const wxString mine = foundation.documents.baseMapsFolder() + "/a.qorn3",
                   other = foundation.documents.baseMapsFolder() + "/b.qorn3";
    for (const char* release : {"first", "second"}) {
        program.write("Base maps/a.qorn3", release);
        program.write("Base maps/b.qorn3", release);
        copyDeliveredFiles();
        EXPECT_EQ(fileContent(mine), release);
    }

    wxRemoveFile(mine);
    // TempFolder::write takes a path inside its folder, so the folder's own path and the slash
    // after it are cut off.
    foundation.folder.write(mine.Mid(foundation.folder.path().length() + 1), "my own tune");
    program.write("Base maps/b.qorn3", "third");
    copyDeliveredFiles();
    EXPECT_EQ(fileContent(mine), "my own tune");
    EXPECT_EQ(fileContent(other), "third");
}

} // namespace
