/*
 * Records an artificial pull into the frame store and checks the dyno window made from it: its
 * peak power, its title and its saved picture. The window has to follow changes of the car by
 * itself, so tests change a map variable and wait for the new peak.
 */
#include "UI/dyno/dynoWindow.h"

#include "Application/configTree/windowSubject.h"
#include "Application/memoryMap/mapEdit.h"
#include "UI/dyno/dynoGraph.h"
#include "UI/explorer/windowOpener.h"
#include "support/windows/controls.h"
#include "support/windows/testClient.h"

class DynoWindowTest : public testing::Test {
protected:
    /// A log in which the engine gains 200 rpm a second, in a tonne without drag or losses.
    DynoWindowTest() {
        client.start();
        eLogMapEntry rpm = *liveLogMap().findChannel("RPM"), stamp = *liveLogMap().findChannel("frameStamp");
        for (int i = 0; i < 500; ++i) {
            eLogFrame frame;
            // Each round has a new frame, so both channels have to be bound again before they are
            // written.
            rpm.bindTo(frame);
            stamp.bindTo(frame);
            for (const int sample : {0, 1})
                rpm.setRawValue(1990 + 8 * i, sample);
            // The stamp starts again at 0 after 255.
            stamp.setRawValue(i % 256);
            frameStore().record({&frame, 1});
        }
        for (const auto& [name, value] : {std::pair{"dynoCarMass", 1000.f},
                                          {"dynoCoefOfDrag", 0},
                                          {"dynoDriveTrainEff", 1},
                                          {"dynoVSSAt3000", 108}})
            mainMemoryMap().getVariable(name)->setValue(value);
    }

    static eDynoWindow* window() {
        return static_cast<eDynoWindow*>(windowOpener().find({.kind = eChildKind::dyno}));
    }
    static std::pair<int, int> peakPower() {
        // Fractions are cut off, not rounded, so the tests can compare whole numbers.
        const DynoPeak peak = window()->graph().result().findPeak(&eDynoSample::power, 1000, 7000);
        return {static_cast<int>(peak.value), static_cast<int>(peak.rpm)};
    }

    TestUser user;
    TestClient client;
};

TEST_F(DynoWindowTest, FollowsTheRunAndTheCar) {
    createDynoGraph(0, 500);
    ASSERT_TRUE(window());
    EXPECT_EQ(peakPower(), std::pair(122, 5800));

    mainMemoryMap().getVariable("dynoCarMass")->setValue(2000);
    // Twice the mass takes twice the power. 245 and not 244, as the fraction cut from 122 is
    // doubled too.
    EXPECT_TRUE(waitFor([] { return peakPower() == std::pair(245, 5800); }));

    // The ends may be given backwards. Frame 255 reaches only 1990 + 8 * 255 = 4030 rpm, so the
    // peak moves down.
    createDynoGraph(255, 0);
    EXPECT_TRUE(waitFor([] { return peakPower().second == 3800; }));
}

TEST_F(DynoWindowTest, ARunIsCalledByItsLogAndGoesWithItsCar) {
    frameStore().logName = "/cars/golf/pull.qornlog3";
    createDynoGraph(0, 500);
    // A log opened later must not rename a run that was made before.
    frameStore().logName = "/cars/other.qornlog3";
    window()->update();
    EXPECT_EQ(window()->GetTitle(), "Dyno - [golf/pull.qornlog3]");
    replaceSafeProject(mainMemoryMap(), ValuesHome::Origin::defaults(),
                       [] { mainMemoryMap().setDefaults(); });
    window()->update();
    EXPECT_EQ(window()->GetTitle(), "Dyno");
    EXPECT_TRUE(window()->graph().result().rows.empty());
}

TEST_F(DynoWindowTest, ThePictureIsSavedOrTheUserLearnsWhyNot) {
    createDynoGraph(0, 500);
    settle();
    // The answer is prepared before the tool asks. The name has no ending, and .png is added.
    user.chooses(client.folder.path("pull"));
    useTool(*window(), "Save dyno");
    EXPECT_EQ(wxImage(client.folder.path("pull.png")).GetSize(), window()->graph().GetClientSize());

    // This folder does not exist, so saving fails and exactly one message appears.
    user.chooses(client.folder.path("missing/pull.png"));
    user.answers(wxOK);
    useTool(*window(), "Save dyno");
    EXPECT_EQ(user.messages().size(), 1u);
}
