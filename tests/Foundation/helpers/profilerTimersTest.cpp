/*
 * Dumps timers twice into one file and compares the whole text, including timers that were stopped
 * too often or not at all.
 */
#include "Foundation/helpers/profilerTimers.h"

#include "support/common/tempFolder.h"

#include <gmock/gmock.h>

TEST(ProfilerTimers, EachDumpAppendsTheTimersSinceTheLast) {
    const TempFolder folder;
    ProfilerTimers timers;
    timers.start("paint");
    timers.stop("paint");
    // The second stop counts again, hence NUM: 2. A name that was never started does not appear in
    // the dump.
    timers.stop("paint");
    timers.stop("never started");
    EXPECT_TRUE(timers.dump(folder.path("times")));
    timers.start("open");
    EXPECT_TRUE(timers.dump(folder.path("times")));

    EXPECT_THAT(
        fileContent(folder.path("times")).ToStdString(),
        testing::MatchesRegex("-+ \npaint  MIN: [0-9.]+  MAX: [0-9.]+  AVG: [0-9.]+ TOTAL: [0-9.]+ NUM: 2 \n"
                              "-+ \nopen  MIN: 0.0  MAX: 0.0  AVG: 0.0 TOTAL: 0.0 NUM: 0 \n"));
}
