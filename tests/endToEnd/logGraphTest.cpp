/*
 * Lets the graph window follow live frames, pauses and resumes it with the space key, and checks
 * that it still follows while the client asks about a restarted ECU.
 */
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "UI/logGraph/graphLog.h"
#include "UI/logGraph/graphLogWindow.h"
#include "support/endToEnd/connectedClient.h"
#include "support/endToEnd/linkQuestions.h"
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
    // The range has to grow meanwhile, or a position that stands still would prove nothing.
    ASSERT_TRUE(waitFor([&] { return view.range() > paused + 5; }));
    EXPECT_EQ(view.position(), paused);

    strikeKey(frame(), ' ');
    // Positions count from zero: with 200 stored frames the last is 199.
    const auto follows = [&] { return view.position() == frameStore().storedFrameCount() - 1; };
    EXPECT_TRUE(waitFor(follows));

    // The reset ECU lacks this cell's value, so the two sides differ and the client has to ask.
    EXPECT_TRUE(editMap(mainMemoryMap(), "Edit", [](EcuSender& sender) {
        mainMemoryMap().getTable("veTable")->setRawCell(0, 0, 901);
        sender.sendTable(*mainMemoryMap().getTable("veTable"));
    }));
    ecu.setFault("reset=now");
    ASSERT_TRUE(waitFor([&] { return linkQuestions(frame()).isAsking(); }));
    const int restarted = view.position();
    EXPECT_TRUE(waitFor([&] { return view.position() > restarted + 5 && follows(); })) << "behind a question";
}
