/*
 * Resets the logbook twice from its dialog, first cancelling and then agreeing, and counts the
 * ECU's commands.
 */
#include "Application/shell/commandTable.h"
#include "support/endToEnd/connectedClient.h"

namespace {

class Logbook : public ConnectedClient {};

TEST_F(Logbook, IsErasedOnYesOnly) {
    TestUser user;
    user.works([&](wxDialog& dialog) {
        // Cancel comes first, because an erasure would already leave a count above zero.
        for (const int answer : {wxCANCEL, wxYES}) {
            user.answers(answer);
            press(dialog, wxWindow::FindWindowByLabel("Reset", &dialog)->GetId());
            EXPECT_EQ(ecu.count("rlb") > 0, answer == wxYES);
        }
        EXPECT_GE(ecu.count("glb"), 2);
        press(dialog, wxID_OK);
    });
    run(Command::logbook);
}

} // namespace
