#include "Application/shell/commandTable.h"
#include "UI/logGraph/graphLog.h"
#include "UI/logGraph/graphLogWindow.h"
#include "support/endToEnd/connectedClient.h"
#include "support/windows/keyboard.h"

using LiveLogGraph = ConnectedClient;

TEST_F(LiveLogGraph, FollowsTheEcuUntilTheUserPauses) {
    run(Command::graphLog);
    settle();
    const auto* window =
        dynamic_cast<eGraphLogWindow*>(windowOpener().find({.kind = eChildKind::graphLog, .number = 1}));
    ASSERT_TRUE(window);
    const LogViewport& view = window->graph().viewport();
    window->graph().zoomBy(30); // so that a few frames fill it
    ASSERT_TRUE(waitFor([&] { return view.firstFrame() > 5; }));

    strikeKey(frame(), ' ');
    const int paused = view.position();
    ASSERT_TRUE(waitFor([&] { return view.range() > paused + 5; }));
    EXPECT_EQ(view.position(), paused);

    strikeKey(frame(), ' ');
    EXPECT_TRUE(waitFor([&] { return view.position() == frameStore().storedFrameCount() - 1; }));
}
