#include "Application/configTree/windowSubject.h"
#include "Application/liveData/liveData.h"
#include "UI/autotune/autotuneCommands.h"
#include "UI/explorer/windowOpener.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

TEST(AutotuneWindow, ComesWithResultsOnly) {
    TestUser user;
    TestClient client;
    client.start();
    frameStore().record(std::vector<eLogFrame>(10));
    for (const int answer : {wxID_CANCEL, wxID_OK}) {
        user.works([=](wxDialog& dialog) { press(dialog, answer); });
        if (answer == wxID_OK) user.answers(wxOK); // to the reason
        runAutotune(&client.frame());
        EXPECT_FALSE(windowOpener().find({.kind = eChildKind::autotune}));
    }
}
