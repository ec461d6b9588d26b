#include "Foundation/files/crashReporter.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>
#include <wx/filefn.h>

#include <csignal>

TEST(CrashReporter, LeavesAReport) {
    const TempFolder folder;
    EXPECT_EXIT(
        {
            installCrashReporter("QOR 1.2");
            setCrashReportFolder(folder.path());
            raise(SIGSEGV);
        },
        testing::KilledBySignal(SIGSEGV), "QOR 1.2 ended by the signal SEGV");
    EXPECT_TRUE(fileContent(wxFindFirstFile(folder.path("crash-*.txt"))).Contains("SEGV"));
}
