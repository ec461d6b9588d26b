/*
 * Overflows the stack in a child process, then checks the message on its error output and the
 * report file it left.
 */
#include "Foundation/files/crashReporter.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>
#include <wx/filefn.h>

#include <csignal>

namespace {

int exhaustStack(int depth) {
    // The volatile array fills the stack quickly, and adding to it after the call keeps the
    // recursion from becoming a loop.
    volatile char room[1024] = {};
    return depth < 0 ? 0 : exhaustStack(depth + 1) + room[0];
}

} // namespace

TEST(CrashReporter, LeavesAReportEvenWithoutAStack) {
    const TempFolder folder;
    EXPECT_EXIT(
        {
            installCrashReporter("QOR 1.2");
            setCrashReportFolder(folder.path());
            exhaustStack(0);
        },
        testing::KilledBySignal(SIGSEGV), "QOR 1.2 ended by the signal SEGV");
    EXPECT_TRUE(fileContent(wxFindFirstFile(folder.path("crash-*.txt"))).Contains("SEGV"));
}
