/*
 * Starts the client as a process of its own, ends it with one of two signals, and checks that its
 * settings are on disk afterwards.
 */
#include "support/common/paths.h"
#include "support/common/tempFolder.h"
#include "support/windows/windowTest.h"

#include <gtest/gtest.h>
#include <wx/dir.h>
#include <wx/process.h>

namespace {

/// The program itself, in a home folder of its own.
TEST(SessionEnd, SavesOptionsAndDesktops) {
    for (const wxSignal signal : {wxSIGTERM, wxSIGHUP}) {
        const TempFolder home;
        const auto has = [&](const wxString& pattern) {
            return !wxDir::FindFirst(home.path(), pattern).empty();
        };
        // An environment given to wxExecute replaces the inherited one as a whole, so it starts as
        // a copy.
        wxExecuteEnv surroundings;
        wxGetEnvMap(&surroundings.env);
        surroundings.env["HOME"] = surroundings.env["XDG_CONFIG_HOME"] = home.path();
        surroundings.env["QOR_ECU_PORT"] = home.path("no-ecu");
        const long client =
            wxExecute(programFolder() + "/qor-client -nerox", wxEXEC_ASYNC, nullptr, &surroundings);
        ASSERT_TRUE(waitFor([&] { return has("userDefault*"); })) << "it has begun to build its run";
        // Without these files beforehand, finding them later proves that the signal had them
        // written.
        ASSERT_FALSE(has("config.xml") || has("desktops*"));

        wxKill(client, signal);
        EXPECT_TRUE(waitFor([&] { return !wxProcess::Exists(client); }));
        EXPECT_TRUE(has("config.xml"));
        EXPECT_TRUE(has("desktops*"));
    }
}

} // namespace
