/*
 * Drives the scope window of a client that is joined to a simulated ECU, and checks what a capture
 * leaves in the title, the view and the shared scope data. The fixture opens the window and waits
 * for a running engine. A test first queues what the user will do in the dialog, then starts "Get
 * scope data", which opens that dialog. Faults and the engine state set on the ECU decide whether
 * a capture comes, and results that arrive later are waited for.
 */
#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/scope/scopeData.h"
#include "Application/shell/commandTable.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/texts/textNames.h"
#include "UI/commands/fileOpening.h"
#include "UI/scope/scopeGraph.h"
#include "UI/scope/scopeWindow.h"
#include "support/endToEnd/connectedClient.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class Scope : public ConnectedClient {
protected:
    Scope() {
        run(Command::scope);
        // With a stopped engine a capture ends in the no-signal message, so live data must report
        // a running one first.
        EXPECT_TRUE(waitFor([] { return !isEngineStopped(liveData()); }));
    }

    // Looked up anew at each call, because one test closes the window and opens another; at(0)
    // throws when there is none.
    eScopeWindow& window() { return *findAll<eScopeWindow>(frame()).at(0); }
    const ScopeView& view() { return findAll<eScopeGraph>(window()).at(0)->view(); }
    bool showsCapture() {
        return waitFor([&] { return window().GetTitle().Contains("Num tooth: 60"); });
    }
    void getData(const std::function<void(wxDialog&)>& work) {
        user.works(work);
        useTool(window(), "Get scope data");
    }
    static void finish(wxDialog& dialog) { press(dialog, wxID_OK); }

    TestUser user;
};

} // namespace

TEST_F(Scope, ACaptureEndsByItselfAndIsShownWhole) {
    // Presses nothing, so only the end of the capture can hide the dialog.
    getData([](wxDialog& dialog) { waitFor([&] { return !dialog.IsShown(); }); });
    ASSERT_TRUE(showsCapture());
    EXPECT_TRUE(window().GetTitle().EndsWith(" 1-3-4-2 "));
    // The last edge within 10 of the right border means that the whole capture fits the view.
    EXPECT_NEAR(view().viewport.xOf(scopeData().decoded.primaryEdges.back().time), view().width, 10);

    const float zoom = view().viewport.zoom();
    strikeKey(frame(), WXK_UP);
    EXPECT_GT(view().viewport.zoom(), zoom);
    const int position = view().viewport.position();
    // Shift+Right goes 8 further than Left comes back: from position p the pair ends at p + 8.
    strikeKey(frame(), WXK_RIGHT, wxMOD_SHIFT);
    strikeKey(frame(), WXK_LEFT);
    EXPECT_EQ(view().viewport.position(), position + 8);
}

TEST_F(Scope, TheSixthFullFrameEndsIt) {
    getData([](wxDialog& dialog) {
        eLogFrame frame;
        // A copy of the channel's entry is bound to a frame of the test's own, so the live map
        // keeps its binding.
        eLogMapEntry progress = *liveLogMap().findChannel("scopeNumReadPulses");
        progress.bindTo(frame);
        // The 10 neither counts nor starts the count again: the dialog is still open ahead of the
        // seventh value, which is the sixth 255, and closed behind it.
        for (const int pulses : {255, 255, 10, 255, 255, 255, 255}) {
            EXPECT_TRUE(dialog.IsShown());
            progress.setRawValue(pulses);
            frameRecorder().processor()->process(frame);
        }
        EXPECT_FALSE(dialog.IsShown());
    });
    EXPECT_TRUE(showsCapture());
    EXPECT_EQ(frameRecorder().processor(), nullptr);
}

TEST_F(Scope, WhatGoesWrongIsToldAndFetchesNothing) {
    getData([](wxDialog& dialog) { dialog.Close(); });
    ecu.setFault("refuse=ssc");
    user.answers(wxOK);
    useTool(window(), "Get scope data");
    // One message in all, so closing the dialog by hand raised none.
    EXPECT_EQ(user.messages().size(), 1u);
    EXPECT_EQ(ecu.count("gsc"), 0);
    EXPECT_EQ(scopeData().revision, 0);
}

TEST_F(Scope, FinishWithTheCablePulledSaysThatNothingCame) {
    // The answer to the message box has to be queued before the tool is used, so getData() does
    // not serve here.
    user.works([&](wxDialog& dialog) {
        ecu.setFault("hangup");
        EXPECT_TRUE(waitFor([] { return !communication().isConnected(); }));
        finish(dialog);
    });
    user.answers(wxOK);
    useTool(window(), "Get scope data");
    ASSERT_TRUE(waitFor([&] { return !user.messages().empty(); }));
    EXPECT_THAT(user.messages(), ElementsAre(localizedText(Text::ecuDidNotConfirm)));
}

TEST_F(Scope, WithoutASignalTheFormerCaptureStaysAndItsCursorsGoWithIt) {
    getData(finish);
    ASSERT_TRUE(showsCapture());
    clickAt(*findAll<eScopeGraph>(window()).at(0), {200, 100});
    // A cursor away from 0 is needed, or the reset expected at the end would prove nothing.
    ASSERT_TRUE(waitFor([&] { return view().cursorEnd > 0; }));

    ecu.setEngine("off");
    ASSERT_TRUE(waitFor([] { return isEngineStopped(liveData()); }));
    user.works(finish);
    user.answers(wxOK);
    useTool(window(), "Get scope data");
    ASSERT_TRUE(waitFor([&] { return !user.messages().empty(); }));
    EXPECT_EQ(user.messages().back(), localizedText(Text::scopeSawNoSignal));
    EXPECT_TRUE(showsCapture());
    EXPECT_GT(view().cursorEnd, 0);

    ecu.setEngine("idle");
    ASSERT_TRUE(waitFor([] { return !isEngineStopped(liveData()); }));
    getData(finish);
    EXPECT_TRUE(waitFor([&] { return view().cursorEnd == 0; }));
}

TEST_F(Scope, ASavedCaptureOpensAgainAndABadFileLeavesIt) {
    getData(finish);
    ASSERT_TRUE(showsCapture());
    // The user chooses a name without an ending, and saving has to add it.
    const wxString title = window().GetTitle(), path = folder.path("idle.qornscp3");
    user.chooses(folder.path("idle"));
    useTool(window(), "Save scope");

    window().Close();
    // The scope data outlive the window; emptied here, they can show the capture again only from
    // the file.
    scopeData().show(eScopeCapture().bytes);
    settle();
    openFile(frame(), {CommandLine::FileKind::scope, path});
    ASSERT_TRUE(waitFor([&] { return !findAll<eScopeWindow>(frame()).empty(); }));
    EXPECT_EQ(window().GetTitle(), title + path);

    user.chooses(folder.write("bad.qornscp3", "no capture"));
    user.answers(wxOK);
    useTool(window(), "Open scope");
    EXPECT_EQ(window().GetTitle(), title + path);
}
