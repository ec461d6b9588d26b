/*
 * Plays the user who plugs in an ECU: a client is started on the port of a simulated ECU, and the
 * tests answer the questions that the connection raises. The engine displacement serves as a
 * marker, since its value tells whether the project or the ECU has won. A typical test plugs in,
 * changes the project before the ECU is heard, answers or leaves the question, and then checks
 * link state, values, title and status bar. Handlers for dialogs have to be registered before the
 * action that opens them.
 */
#include "Application/autotune/tuningConditions.h"
#include "Application/configTree/windowSubject.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/scope/scopeData.h"
#include "Application/shell/commandTable.h"
#include "Application/tables/fuelSettings.h"
#include "Core/logs/logFiles.h"
#include "Core/logs/scopeFile.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/partialProject.h"
#include "Project/files/projectFile.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/commands/fileOpening.h"
#include "UI/commands/projectCommands.h"
#include "UI/explorer/windowOpener.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/passwordField.h"
#include "UI/logGraph/logCommands.h"
#include "UI/mainFrame/clientRestart.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/statusBar.h"
#include "support/common/memoryMaps.h"
#include "support/common/paths.h"
#include "support/endToEnd/linkQuestions.h"
#include "support/endToEnd/simulatedEcu.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>
#include <wx/filename.h>

/// What the user sees when an ECU is plugged in: the whole client against the simulated ECU.
namespace {

class ClientConnectionTest : public testing::Test, protected TestClient {
protected:
    // Returns with a client that has not yet heard the ECU. What a test changes before its first
    // wait is therefore already in the project when the two sides are compared. A test that plugs
    // in again calls stop() first.
    void plugIn(std::vector<std::string> switches = {}) {
        switches.push_back("--engine=idle"); // under load it takes no project
        m_ecu.reset();
        m_ecu.emplace(switches);
        m_ecu->setFault("mute=gfv"); // however long the start takes, the test gets its turn before the ECU
        start(m_ecu->port());
        m_ecu->setFault("mute=");
    }

    bool connects() {
        return waitFor([] { return communication().isConnected(); });
    }
    wxString linkText() { return frame().statusBar().field(StatusField::link).text; }

    /// A value that tells whether the project or the ECU has won.
    static int displacement() { return mainMemoryMap().getRawValueByName("engineDisplacement"); }
    // Writes straight into the map, without an undo step and without sending. Tests that need the
    // change in the history wrap the call in editMap.
    static void changeProject() { mainMemoryMap().setRawValueByName("engineDisplacement", projectValue); }
    static constexpr int projectValue = 1781;

    SimulatedEcu& ecu() { return *m_ecu; }

private:
    std::optional<SimulatedEcu> m_ecu;
};

} // namespace

TEST_F(ClientConnectionTest, TheEcuIsThereWithoutAQuestion) {
    plugIn();
    ASSERT_TRUE(connects());
    EXPECT_TRUE(waitFor([&] { return linkText() == "CONNECTED"; }));
    EXPECT_TRUE(waitFor([] { return frameStore().hasFrames(); }));
    EXPECT_EQ(frame().GetTitle(), "QOR NEROX. Device name = Test car");
    EXPECT_TRUE(frame().commands().isEnabled(Command::vehicleVin));

    ecu().setFault("hangup");
    // Both texts are accepted, because the client may already be trying again when the field is
    // read.
    EXPECT_TRUE(waitFor([&] { return linkText() == "OFFLINE" || linkText() == "CONNECTING"; }));
    EXPECT_FALSE(frame().commands().isEnabled(Command::vehicleVin));
    EXPECT_TRUE(connects()) << "the ECU was plugged in again";
}

TEST_F(ClientConnectionTest, TheUserDecidesWhichDataStay) {
    for (const Text answer : {Text::writeProjectToEcu, Text::loadDataFromEcu, Text::onlyWatch}) {
        SCOPED_TRACE(localizedText(answer));
        plugIn();
        changeProject();
        EXPECT_THAT(answerLink(frame(), localizedText(answer)).utf8_string(), testing::HasSubstr("Test car"));
        // A link that only watches does not count as connected, so that answer is awaited by the
        // text of the link field instead.
        EXPECT_EQ(answer == Text::onlyWatch ? waitFor([&] { return linkText() == "LOGGING"; }) : connects(),
                  true);
        EXPECT_EQ(communication().isConnected(), answer != Text::onlyWatch);
        // The project's value survives when it is written to the ECU and when the ECU is only
        // watched; loading from the ECU replaces it.
        EXPECT_EQ(displacement() == projectValue, answer != Text::loadDataFromEcu);
        // After writing or loading, the frames have to carry the fuel scale of the map; when only
        // watching, they have to differ from it, so both sides of the comparison are false. It is
        // awaited because older frames may still show the former scale.
        EXPECT_TRUE(waitFor([&] {
            const FuelScale driven = frameStore().newestFrame().fuelScale();
            return driven.isKnown() &&
                   driven.isLike(fuelScaleOf(mainMemoryMap())) == communication().isConnected();
        }));
        if (answer == Text::onlyWatch) {
            const wxString reason = localizedText(Text::watchesByChoice);
            EXPECT_TRUE(waitFor([&] { return frame().GetTitle().EndsWith(reason); }));
            EXPECT_TRUE(editMap(mainMemoryMap(), "Edit",
                                [](EcuSender&) { mainMemoryMap().setRawValueByName("rpmLimit", 6400); }));
            EXPECT_EQ(frame().statusBar().said(), localizedText(Text::editStaysInClient) + " " + reason);
            ValuesHome& home = mainMemoryMap().home;
            // The loop below changes where the values belong in order to try two origins; the
            // state is put back afterwards so that the rest of the round goes on with the edited
            // project.
            const ValuesHome::State asEdited = home.state();
            for (const wxString& origin : {localizedText(Text::unnamedProject), wxString("Golf")}) {
                if (origin == "Golf") { // which was there before, and has its file
                    home.movedTo({"1", origin}, nullptr);
                    home.savedAs(folder.write("Golf.qorn3", ""));
                }
                TestUser user;
                // With No as the answer the save is given up, and the status bar has to say so.
                user.answers(wxNO);
                run(Command::saveProject);
                EXPECT_EQ(user.messages().back(), localizedText(Text::askSaveOtherValues, origin));
                EXPECT_EQ(frame().statusBar().said(), localizedText(Text::notSaved));
            }
            home.setState(asEdited);
            // Making the values permanent while only watching brings the question back, and this
            // time the answer leads to a full connection.
            run(Command::makePermanent);
            EXPECT_NE(answerLink(frame(), localizedText(Text::writeProjectToEcu)), "")
                << "he has thought again";
            EXPECT_TRUE(connects());
        }
        stop();
    }
}

TEST_F(ClientConnectionTest, ACarGoesOnWithANewEcu) {
    plugIn();
    ASSERT_TRUE(connects());
    // The edit is not sent, so the project holds a value that no ECU has yet.
    EXPECT_TRUE(editMap(mainMemoryMap(), "Edit", [](EcuSender&) { changeProject(); }));
    ecu().setFault("unplugged=1000000");
    ecu().setFault("hangup");
    ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
    const SimulatedEcu next(
        {"--engine=idle", "--device-id=515253494D00000000000002", "--link=" + ecu().port().utf8_string()});
    ASSERT_TRUE(waitFor([&] { return linkQuestions(frame()).isAsking(); }));
    // The new device id is unknown, but the name typed here belongs to a car that exists. That
    // leads to the question whether its ECU was replaced, and after that to the one about the
    // data.
    findAll<TextField>(linkQuestions(frame())).back()->ChangeValue("Test car");
    answerLink(frame(), localizedText(Text::ok));
    EXPECT_NE(answerLink(frame(), localizedText(Text::ecuWasReplaced, "Test car")), "");
    EXPECT_NE(answerLink(frame(), localizedText(Text::writeProjectToEcu)), "");
    ASSERT_TRUE(connects());
    EXPECT_EQ(frame().GetTitle(), "QOR NEROX. Device name = Test car");
    EXPECT_EQ(displacement(), projectValue);
}

TEST_F(ClientConnectionTest, AnOlderFirmwareBringsItsDefinitionsAndKeepsTheProject) {
    plugIn({"--firmware=3070"});
    changeProject();
    wxString ownerOfLastCopy;
    auto& keepCopy = mainMemoryMap().home.keepCopy;
    // The capture copies the former function before the assignment takes place, so the wrapper
    // calls that one and not itself. It notes whose values were copied last.
    keepCopy = [&ownerOfLastCopy, keep = keepCopy](eMemoryMap& values) {
        ownerOfLastCopy = values.home.folders().deviceName();
        return keep(values);
    };
    answerLink(frame(), localizedText(Text::writeProjectToEcu));
    ASSERT_TRUE(connects());
    EXPECT_EQ(ownerOfLastCopy, "Test car") << "the user is told of this one";
    EXPECT_EQ(frame().definitions().loadedVersion(), 3070);
    EXPECT_EQ(displacement(), projectValue);
    EXPECT_EQ(frame().statusBar().field(StatusField::definition).text, "3.070.000");

    // Frames count from zero, so the number recorded so far is also the index of the next one:
    // after 40 frames with indexes 0 to 39, the wait ends when frame 40 is there. That frame was
    // driven on the written project.
    const int driven = frameStore().recordedFrameCount();
    ASSERT_TRUE(waitFor([=] { return frameStore().recordedFrameCount() > driven; }));
    EXPECT_TRUE(editMap(mainMemoryMap(), "Edit",
                        [](EcuSender&) { mainMemoryMap().getTable("veTable")->setRawCell(0, 0, 300); }));
    const eLogMapEntry& reason = *liveLogMap().findChannel("autoTuneRejectionReason");
    EXPECT_NE(reason.valueIn(frameStore().getLogFrame(driven), false),
              int(RejectionReason::otherFuelSettings))
        << "the car has run on the project, not on the defaults";
    // The wrapper in keepCopy refers to a local variable, so the client is stopped while that
    // variable still exists.
    stop();
}

TEST_F(ClientConnectionTest, AProjectThatDoesNotFitTheFirmwareIsNotOffered) {
    plugIn({"--firmware=3070"});
    // These two values together do not go over to the older firmware, and the text of the question
    // has to give that as the reason.
    mainMemoryMap().setRawValueByName("primTrigerType", 20);
    mainMemoryMap().setRawValueByName("triggerAngle", mainMemoryMap().getVariable("triggerAngle")->min);
    EXPECT_TRUE(answerLink(frame(), localizedText(Text::onlyWatch))
                    .Contains(localizedText(Text::renixTriggerNotLowered)));
}

TEST_F(ClientConnectionTest, ANewerFirmwareCostsNothing) {
    // The ECU knows a version that the client does not.
    for (const char* kind : {"project", "log"}) {
        wxFileName::Mkdir(folder.path(kind));
        // The definitions of 3.75 are copied under the name of 3.76 into a folder that is handed
        // to the simulated ECU alone, so the client meets a version for which it has no
        // definitions.
        wxCopyFile(wxString::Format("%s/data/XML/%s/version3_075.xml", sourceFolder(), kind),
                   folder.path(wxString::Format("%s/version3_076.xml", kind)));
    }
    TestUser user;
    user.answers(wxOK);
    plugIn({("--xml=" + folder.path()).utf8_string(), "--firmware=3076"});
    changeProject();
    ASSERT_TRUE(waitFor([&] { return !user.messages().empty(); }));
    EXPECT_EQ(user.messages().back(), localizedText(Text::ecuNeedsNewerClient, 3, 76));
    // A full second is waited for something that must not happen, so that a late connection would
    // be noticed.
    EXPECT_FALSE(waitFor([] { return communication().isConnected(); }, 1000));
    EXPECT_EQ(displacement(), projectValue);
}

TEST_F(ClientConnectionTest, TheOtherEditionStartsItsOwnClient) {
    std::vector<wxString> switches;
    // The replacement notes the switches instead of starting a second program. It is global and
    // refers to a local variable, so the usual starter is put back at the end.
    const ProgramStarter usual = std::exchange(programStarter(), [&](const std::vector<wxString>& given) {
        switches = given;
        return true;
    });
    plugIn({"--edition=vetrano"});
    changeProject();
    EXPECT_EQ(answerLink(frame(), localizedText(Text::restartApplication)),
              localizedText(Text::restartsForVetrano));
    ASSERT_TRUE(waitFor([&] { return !switches.empty(); }));
    EXPECT_THAT(switches, testing::ElementsAre("-vetrano"));
    // Before the other client takes over, the project has to be in a file and the settings have to
    // be written.
    EXPECT_TRUE(mainMemoryMap().home.isInFile());
    EXPECT_TRUE(wxFileName::Exists(file("config.xml")));
    programStarter() = usual;
}

TEST_F(ClientConnectionTest, ALockedEcuOpensWithItsPassword) {
    // Waits for the question and fills in the password, but leaves the answer to the caller. On
    // the way it checks that a locked ECU sends usable frames although no image has been
    // requested.
    const auto enter = [this](const wxString& password) {
        ASSERT_TRUE(waitFor([&] { return linkQuestions(frame()).isAsking(); }));
        EXPECT_EQ(ecu().count("gvr"), 0) << "nothing is read from a locked ECU";
        EXPECT_TRUE(waitFor([] { return frameStore().newestFrame().fuelScale().isKnown(); }))
            << "autotune would take the settings for those of the project";
        findAll<PasswordField>(linkQuestions(frame())).back()->ChangeValue(password);
    };
    plugIn({"--password=secret"});
    enter("wrong");
    EXPECT_EQ(answerLink(frame(), localizedText(Text::unlock)),
              localizedText(Text::carIsProtected, "Test car"));
    enter("secret");
    // answerLink returns the text of the question it answers, so the verdict on the wrong password
    // appears here, with the second attempt.
    EXPECT_EQ(answerLink(frame(), localizedText(Text::unlock)), localizedText(Text::passwordNotCorrect));
    ASSERT_TRUE(connects());
    EXPECT_FALSE(communication().isLocked());
    EXPECT_TRUE(frame().commands().isEnabled(Command::vehicleVin));
    stop();

    plugIn({"--password=secret"});
    // Unlike a link that only watches by choice, logging beside a locked ECU counts as connected;
    // what is missing are the images and the commands that need them.
    answerLink(frame(), localizedText(Text::loggingMode));
    ASSERT_TRUE(connects());
    EXPECT_TRUE(waitFor([&] { return linkText() == "LOGGING"; }));
    EXPECT_FALSE(frame().commands().isEnabled(Command::vehicleVin));
    EXPECT_EQ(ecu().count("gvr"), 0);
    run(Command::makePermanent);
    EXPECT_EQ(frame().statusBar().said(), localizedText(Text::ecuIsLocked));

    TestUser user;
    user.answers(wxOK);
    run(Command::testOutputs);
    EXPECT_EQ(user.messages().back(), localizedText(Text::ecuIsLocked));
}

TEST_F(ClientConnectionTest, ACablePulledWhileTheImagesAreReadCostsNothing) {
    for (const char* image : {"gvr", "gtb"}) {
        SCOPED_TRACE(image);
        // The ECU hangs up when the named image is requested, first for gvr and then for gtb, so
        // the reading breaks off at two different points.
        plugIn({std::string("--fault=hangup=") + image});
        changeProject();
        // The count shows that the request had arrived. Without it, the offline state from before
        // the connection would end the wait too early.
        ASSERT_TRUE(waitFor([&] { return ecu().count(image) > 0 && linkText() == "OFFLINE"; }));
        EXPECT_FALSE(communication().isConnected());
        EXPECT_EQ(displacement(), projectValue);
        EXPECT_TRUE(frame().commands().isEnabled(Command::newProject));

        // Once the cable is in again, the user is asked as if nothing had been.
        answerLink(frame(), localizedText(Text::writeProjectToEcu));
        ASSERT_TRUE(connects());
        EXPECT_EQ(displacement(), projectValue);
        stop();
    }
}

TEST_F(ClientConnectionTest, AnOpenDialogIsNotDisturbed) {
    TestUser user;
    // Begins as true, so the test also fails if the dialog never came up and the handler did not
    // run.
    bool connectedMeanwhile = true;
    user.works([&](wxDialog& dialog) {
        connectedMeanwhile = waitFor([] { return communication().isConnected(); }, 1500);
        press(dialog, wxID_CANCEL);
    });
    plugIn();
    wxTextEntryDialog(&frame(), "Name").ShowModal();
    EXPECT_FALSE(connectedMeanwhile);
    EXPECT_TRUE(connects());
}

TEST_F(ClientConnectionTest, AnotherCarBringsItsDesktopsAtOnceAndTakesNoneFromBehindADialog) {
    plugIn();
    ASSERT_TRUE(connects());
    EXPECT_TRUE(editMap(mainMemoryMap(), "Edit", [](EcuSender&) { changeProject(); }));
    const wxString id = communication().firmware().deviceIdText(), otherId = "515253494d00000000000002";
    // Makes the second car known under a name of its own and then goes back to the first, so that
    // both have a folder for their desktops.
    ASSERT_TRUE(deviceManager().selectDevice({}, otherId, "Polo"));
    ASSERT_TRUE(deviceManager().selectDevice({}, id, {}));
    const WindowSubject graph{.kind = eChildKind::graphLog, .number = 1}, scope{.kind = eChildKind::scope};
    windowOpener().bringToFront(graph);
    ecu().setFault("unplugged=1000000");
    ecu().setFault("hangup");
    ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));

    SimulatedEcu other({"--engine=idle", ("--device-id=" + otherId).utf8_string(),
                        ("--link=" + ecu().port()).utf8_string()});
    ASSERT_TRUE(waitFor([&] { return linkQuestions(frame()).isAsking(); }));
    // The question about the second car is still open, yet its desktops have already replaced
    // those of the first.
    EXPECT_FALSE(windowOpener().find(graph)) << "is one of the first car's";
    windowOpener().bringToFront(scope);
    TestUser user;
    user.works([&](wxDialog& dialog) {
        // The second car disappears while a dialog is open that has the scope window as its
        // parent. The window has to stay, or the dialog would lose its parent.
        other.setFault("unplugged=1000000");
        other.setFault("hangup");
        EXPECT_TRUE(waitFor([] { return !communication().line(); }));
        settle();
        EXPECT_TRUE(windowOpener().find(scope));
        press(dialog, wxID_CANCEL);
    });
    wxTextEntryDialog(windowOpener().find(scope), "Name").ShowModal();
    EXPECT_TRUE(frame().saveSettings());
    // The graph was opened with the first car and the settings were saved after the change, so it
    // must appear in that car's file and not in the other's.
    EXPECT_TRUE(fileContent(file("Test car/desktops.qornlayout")).Contains("LOGGRAPH"));
    EXPECT_FALSE(fileContent(file("Polo/desktops.qornlayout")).Contains("LOGGRAPH"));
}

TEST_F(ClientConnectionTest, AnAnswerIsNotMeantForAnotherCarThatIsOnlyWatched) {
    plugIn();
    ASSERT_TRUE(connects());
    // Remembers the engine for which a question was asked. A pulled cable alone does not outdate
    // the answer, but another car on the same port does, even before its own question is answered.
    const AskedEngine engine;
    ecu().setFault("unplugged=1000000");
    ecu().setFault("hangup");
    ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
    EXPECT_TRUE(engine.isStillMeant(&frame()));

    const SimulatedEcu other(
        {"--engine=idle", "--device-id=515253494d00000000000002", ("--link=" + ecu().port()).utf8_string()});
    ASSERT_TRUE(waitFor([&] { return linkQuestions(frame()).isAsking(); }));
    TestUser user;
    // Set before the check, because isStillMeant tells the user with a message when the answer no
    // longer applies.
    user.answers(wxOK);
    EXPECT_FALSE(engine.isStillMeant(&frame()));
    EXPECT_EQ(user.messages().back(), localizedText(Text::answerOutdated));
}

TEST_F(ClientConnectionTest, AnOpenQuestionLeavesTheUserHisHistory) {
    plugIn();
    EXPECT_TRUE(editMap(mainMemoryMap(), "Edit", [](EcuSender&) { changeProject(); }));
    ASSERT_TRUE(waitFor([&] { return linkQuestions(frame()).isAsking(); }));
    EXPECT_TRUE(mainMemoryMap().undo.canUndo());
    EXPECT_TRUE(waitFor([&] {
        return frame().statusBar().field(StatusField::link).hint == localizedText(Text::watchesUntilAnswer);
    }));
    // Undo removes the one difference, so the question closes by itself. That is not taken as
    // consent to a connection: it needs the command below, because edits would reach the engine
    // from then on.
    run(Command::undo);
    EXPECT_TRUE(waitFor([&] { return !linkQuestions(frame()).isAsking(); })) << "nothing differs any more";
    EXPECT_FALSE(waitFor([] { return communication().isConnected(); }, 1000))
        << "the next edit would go there";
    run(Command::makePermanent);
    EXPECT_TRUE(connects());
}

TEST_F(ClientConnectionTest, AnOlderProjectOpenedBesideAWatchedEngineKeepsTheWindows) {
    TestUser user;
    plugIn();
    changeProject();
    ASSERT_TRUE(waitFor([&] { return linkQuestions(frame()).isAsking(); }));
    windowOpener().bringToFront({.kind = eChildKind::graphLog, .number = 1});
    // A scratch map takes the older values, so the main map stays as it is until the file is
    // opened.
    eMemoryMap older(eMemoryMap::Use::scratch);
    loadDelivered(older, 3070);
    ASSERT_TRUE(writeProjectFile(older, folder.path("older.qorn3")));
    user.answers(wxNO); // keeps its firmware
    EXPECT_TRUE(openProjectFile(frame(), folder.path("older.qorn3")));
    EXPECT_EQ(frame().definitions().loadedVersion(), 3070);
    EXPECT_EQ(frame().definitions().liveVersion(), 3075) << "as the engine sends its frames";
    ASSERT_TRUE(waitFor([&] { return linkQuestions(frame()).isAsking(); }));
    // The graph window opened above has outlived the change of definitions.
    EXPECT_EQ(frame().area().children().size(), 1u);
}

TEST_F(ClientConnectionTest, BesideALockedEcuOfAnotherFirmwareTheProjectIsTheUsers) {
    TestUser user;
    plugIn({"--password=secret", "--firmware=3070"});
    changeProject();
    answerLink(frame(), localizedText(Text::loggingMode));
    ASSERT_TRUE(connects());
    // The ECU has firmware 3070, but while it is locked the project keeps its own definitions.
    EXPECT_EQ(frame().definitions().loadedVersion(), 3075);

    const wxString path = folder.path("mine.qorn3");
    user.answers(wxYES); // a copy of the ECU's values is not to be had
    user.chooses(path);
    run(Command::saveProject);
    eMemoryMap older(eMemoryMap::Use::scratch);
    loadDelivered(older, 3070);
    ASSERT_TRUE(writeProjectFile(older, folder.path("older.qorn3")));
    user.answers(wxNO); // keeps its firmware, as without an ECU
    EXPECT_TRUE(openProjectFile(frame(), folder.path("older.qorn3")));
    // Shows that the older file really replaced the values; otherwise the return of the marker
    // below would prove nothing.
    EXPECT_NE(displacement(), projectValue);
    EXPECT_TRUE(openProjectFile(frame(), path));
    EXPECT_EQ(frame().definitions().loadedVersion(), 3075);
    EXPECT_EQ(displacement(), projectValue);
    ASSERT_TRUE(waitFor([] { return frameStore().recordedFrameCount() > 5; }));
    EXPECT_TRUE(communication().isConnected());
    // The channel tells two sets of definitions apart: the live map follows the frames of the 3070
    // engine and lacks it, while the project map follows the loaded 3075 project and has it.
    const auto lacksChannel = [](const eLogMap& map) { return map.findChannelIndex("CANain9") == noChannel; };
    EXPECT_TRUE(lacksChannel(liveLogMap()));
    EXPECT_FALSE(lacksChannel(projectLogMap())) << "user functions may name it";

    // The frames stay readable when the ECU has gone, until a log takes their place.
    const wxString log = folder.path("own.qornlog3");
    // Saved while the live map still describes the engine's frames, so that it can be opened once
    // the ECU is away.
    ASSERT_TRUE(saveLogFile(liveData(), log));
    ecu().setFault("unplugged=60000");
    ecu().setFault("hangup");
    ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
    EXPECT_TRUE(lacksChannel(liveLogMap()));
    windowOpener().bringToFront({.kind = eChildKind::graphLog, .number = 1});
    user.chooses(log);
    EXPECT_TRUE(openLog(&frame(), false));
    // Opening the log has changed the live map, and the graph window has to survive that change as
    // well.
    EXPECT_FALSE(lacksChannel(liveLogMap()));
    EXPECT_TRUE(windowOpener().find({.kind = eChildKind::graphLog, .number = 1}));
}

TEST_F(ClientConnectionTest, AScopeFileAtTheStartIsShownOnTheEcusDesktops) {
    plugIn();
    const wxString path = folder.path("idle.qornscp3");
    ASSERT_TRUE(saveScopeFile({}, path));
    // The file is opened before the connection exists, as happens with a file given on the command
    // line. Its window must still be there once the ECU's desktops have been loaded.
    openFile(frame(), parseCommandLine({path}).files.at(0));
    ASSERT_TRUE(connects());
    settle();
    EXPECT_TRUE(waitFor([] { return windowOpener().find({.kind = eChildKind::scope}) != nullptr; }));
}

TEST_F(ClientConnectionTest, APartialProjectAtTheStartIsImportedIntoTheEcusValues) {
    plugIn();
    eMemoryMap other(mainMemoryMap());
    // The change is made in a copy, so the main map keeps its own displacement and 1781 could get
    // there through the import alone.
    other.setRawValueByName("engineDisplacement", projectValue);
    const wxString path = folder.path("engine.qorn3part");
    ASSERT_TRUE(writePartialProjectFile(other, {.variables = {"engineDisplacement"}}, path));
    TestUser user;
    // Empty until the selection dialog has appeared, which keeps "not asked yet" apart from "asked
    // without a connection".
    std::optional<bool> wasConnected;
    user.works([&](wxDialog& selection) {
        wasConnected = communication().isConnected();
        press(selection, wxID_CANCEL);
    });
    openFile(frame(), parseCommandLine({path}).files.at(0));
    ASSERT_TRUE(waitFor([&] { return wasConnected.has_value(); }));
    EXPECT_TRUE(*wasConnected);
    // The selection was cancelled, so nothing of the file may have reached the map.
    EXPECT_NE(displacement(), projectValue);
}
