/*
 * Checks the seven settings of a scatter plot window, first as defaults, then after its property
 * dialog, then after a state restored from numbers. All three are read back through getState, so
 * what is compared is what a desktop would store.
 */
#include "Application/configTree/windowSubject.h"
#include "UI/childWindows/childFrame.h"
#include "UI/explorer/windowOpener.h"
#include "UI/properties/propertyWindow.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

using testing::ElementsAre;

TEST(ScatterPlotWindow, SettingsComeFromTheDialogAndFromTheDesktop) {
    TestUser user;
    TestClient client;
    client.start();
    eChildFrame& window = *windowOpener().findOrCreate({.kind = eChildKind::scatter, .number = 2});
    const auto settings = [&] {
        eChildState state;
        window.getState(state);
        return std::vector(state.words.begin(), state.words.begin() + 7);
    };
    const auto index = [](const char* name) { return liveLogMap().findChannelIndex(name); };
    window.setState({});
    EXPECT_THAT(settings(), ElementsAre(index("MAP"), index("RPM"), index("wboLambda"), 2, 2, 2, 2));

    // Cancel comes first: the X axis is still the default MAP then, and "tps" must leave no trace.
    // With OK the same input counts.
    for (const auto& [button, x] : {std::pair{wxID_CANCEL, "MAP"}, {wxID_OK, "TPS"}}) {
        user.works([button](wxDialog& dialog) {
            waitFor([&] { return dialog.IsActive(); });
            PropertyPage& page = dynamic_cast<ePropertyWindow&>(dialog).page();
            page.SetFocus();
            page.selectRow("X Axis Channel");
            typeText("tps");
            pressKey(WXK_RETURN);
            press(dialog, button);
        });
        useTool(window, "Configure data");
        EXPECT_EQ(settings()[0], index(x));
    }

    // Channels that do not exist, -7 and 70000, become noChannel. For the last four words 25 is
    // kept, while 0 and 26 both fall back to 1.
    window.setState({{5, -7, 70000, 0, 25, 26, 0}});
    EXPECT_THAT(settings(), ElementsAre(5, noChannel, noChannel, 1, 25, 1, 1));
}
