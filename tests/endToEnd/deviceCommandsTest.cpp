/*
 * Runs the client's commands through its main window against a simulated ECU and compares what the
 * user is told with what the ECU holds. Boxes open while a command runs, so a test queues its
 * reactions beforehand: answers() for message boxes, works() for dialogs that need handling,
 * chooses() for file selections. After run() the last message or the status bar is checked,
 * together with the ECU's memory, its command counts or ecuAgrees(). Map and link are the
 * program's own, reached through mainMemoryMap() and communication(). One fixture keeps the engine
 * off, the other lets it idle, since some commands refuse to work on a running engine.
 */
#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/shell/commandTable.h"
#include "Core/link/ecuCommands.h"
#include "Core/link/makePermanent.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/encryptedPackage.h"
#include "Project/files/projectFile.h"
#include "UI/commands/editCommands.h"
#include "UI/commands/packageCommands.h"
#include "UI/commands/projectCommands.h"
#include "UI/framework/passwordField.h"
#include "UI/mainFrame/statusBar.h"
#include "support/endToEnd/connectedClient.h"
#include "support/endToEnd/linkQuestions.h"
#include "support/windows/keyboard.h"
#include "support/windows/passwordEntry.h"

#include <gmock/gmock.h>
#include <gtk/gtk.h>
#include <wx/dir.h>

namespace {

class DeviceCommandsTest : public ConnectedClient {
protected:
    DeviceCommandsTest() : ConnectedClient({"--engine=off"}) {}

    static int limit() { return mainMemoryMap().getRawValueByName("rpmLimit"); }
    // Before the first quick save the folder may be missing; that counts as 0 copies.
    static std::size_t quickSaves() {
        wxArrayString copies;
        if (wxDir::Exists(documentPaths().quickSaveFolder()))
            wxDir::GetAllFiles(documentPaths().quickSaveFolder(), &copies);
        return copies.size();
    }
    // Tells what the last firmware answer said and does not ask the ECU again.
    static bool hasPassword() { return communication().firmware().has(eFirmwareInfo::passwordSet); }

    TestUser user;
};

} // namespace

TEST_F(DeviceCommandsTest, WhatTheEcuDidNotStoreIsNotCalledPermanent) {
    eMemoryMapTblEntry& table = *mainMemoryMap().getTable("veTable");
    table.setRawCell(3, 3, table.getRawCell(3, 3) + 5);
    ecu.setFault("refuse=mkp");
    run(Command::makePermanent);
    EXPECT_EQ(frame().statusBar().said(), localizedText(Text::notMadePermanent)) << "a box would take keys";
    // After the refusal the raised cell must still count as changed, and no quick save may suggest
    // a finished store.
    EXPECT_EQ(table.compareCellWithEcu(3, 3), 1);
    EXPECT_EQ(quickSaves(), 0u);
}

TEST_F(DeviceCommandsTest, OnlyWhatTheEcuHasConfirmedIsAlreadyPermanent) {
    eMemoryMapTblEntry& table = *mainMemoryMap().getTable("veTable");
    const int before = table.getRawCell(3, 3);
    // The first step stores although no value has changed, because this connection has no
    // confirmation yet. The second finds that confirmation. The third raises the cell, but its
    // store stays unconfirmed. The fourth returns to the value of step two and still has to store,
    // since the flash may by now hold before + 5.
    const struct {
        const char* fault;
        int cell;
        Text answer;
    } steps[] = {
        {"unconfirmed=", before, Text::madePermanent}, // the checksums may be those of a store that broke off
        {"unconfirmed=", before, Text::alreadyPermanent},
        {"unconfirmed=mkp", before + 5, Text::notMadePermanent},
        {"unconfirmed=", before, Text::madePermanent},
    };
    for (const auto& [fault, cell, answer] : steps) {
        ecu.setFault(fault);
        table.setRawCell(3, 3, cell);
        run(Command::makePermanent);
        EXPECT_EQ(frame().statusBar().said(), localizedText(answer));
    }
    // Whatever the unconfirmed third step left in the flash, the last store must have put right.
    EXPECT_EQ(ecu.memory().flashTables, ecu.memory().tables);

    ecu.setFault("hangup"); // another laptop may store something meanwhile
    ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
    ASSERT_TRUE(connects());
    run(Command::makePermanent);
    EXPECT_EQ(frame().statusBar().said(), localizedText(Text::madePermanent));
}

TEST_F(DeviceCommandsTest, ARestartThatCostsEditsAsks) {
    // Nothing has been edited yet, so the restart goes ahead without a question and no answer is
    // queued.
    run(Command::resetEcu);
    ASSERT_FALSE(communication().isConnected()) << "nothing is lost";
    ASSERT_TRUE(connects());
    eMemoryMapTblEntry& table = *mainMemoryMap().getTable("veTable");
    table.setRawCell(3, 3, table.getRawCell(3, 3) + 5);
    user.answers(wxNO);
    run(Command::resetEcu);
    EXPECT_TRUE(user.messages().back().StartsWith(localizedText(Text::flashLacksValues, "Test car")));
    // After the No the ECU must not have been restarted, or the connection would be gone.
    EXPECT_TRUE(communication().isConnected());
}

TEST_F(DeviceCommandsTest, ADevicePasswordComesAndGoes) {
    const int permanent = limit();
    // A limit that is not permanent yet makes the command ask before it gets to the password.
    mainMemoryMap().setRawValueByName("rpmLimit", permanent - 500);
    user.answers(wxNO);
    run(Command::devicePassword);
    EXPECT_EQ(user.messages().back(), localizedText(Text::askSetPassword)) << "the ECU stores all with it";
    // With the permanent value back there is nothing to ask about, and the password dialog comes
    // first.
    mainMemoryMap().setRawValueByName("rpmLimit", permanent);

    user.works(enter("secret"));
    run(Command::devicePassword);
    // Both conditions are needed: the flag is read from the firmware answer, which has to come
    // from the connection after the password was set.
    ASSERT_TRUE(waitFor([] { return communication().isConnected() && hasPassword(); }));
    run(Command::makePermanent);
    EXPECT_EQ(quickSaves(), 0u) << "what the password protects lies on no disk";

    // The same foreign values go into a project and a package, as both ways of opening must give
    // the same warning.
    eMemoryMap other(mainMemoryMap());
    other.setRawValueByName("rpmLimit", limit() - 500);
    ASSERT_TRUE(writeProjectFile(other, folder.path("other.qorn3")));
    ASSERT_TRUE(writeCryptedPackage(other, folder.path("other.qorn3package"), "track", ""));
    // With a password set no quick save exists, so replacing the map would lose the car's values
    // for good.
    const wxString loss = localizedText(Text::mapWithoutCopy, "Test car");
    user.answers(wxNO);
    EXPECT_FALSE(openProjectFile(frame(), folder.path("other.qorn3")));
    EXPECT_TRUE(user.messages().back().StartsWith(loss));
    // A package asks for its own password before it can warn about the loss, hence the dialog
    // ahead of the No.
    user.works(enter("track"));
    user.answers(wxNO);
    openPackageFile(frame(), folder.path("other.qorn3package"));
    EXPECT_EQ(user.messages().back(), loss + "\n\n" + localizedText(Text::askContinue));

    // Two questions have to be agreed to; the OK closes the notice that the password is removed.
    user.answers(wxYES);
    user.answers(wxYES);
    user.answers(wxOK);
    run(Command::devicePassword);
    EXPECT_EQ(user.messages().back(), localizedText(Text::passwordRemoved));
    ASSERT_TRUE(connects());
    EXPECT_FALSE(hasPassword());
}

TEST_F(DeviceCommandsTest, APackageOpensOnlyWithItsPassword) {
    const int packed = limit();
    // Letters outside ASCII check that saving and opening turn the password into the same key.
    user.works(enter(L"Zażółć gęślą jaźń"));
    // The name is given without an extension, and the file is opened below as track.qorn3package:
    // saving adds it.
    user.chooses(folder.path("track"));
    run(Command::savePackage);

    // A limit 500 lower than the packed one makes it visible when the package has really been
    // loaded.
    mainMemoryMap().setRawValueByName("rpmLimit", packed - 500);
    const wxString path = folder.path("track.qorn3package");
    user.chooses(path);
    user.works(enter("guess"));
    user.answers(wxOK);
    // Runs while the second password dialog is open. By then the wrong guess must have been
    // reported and must not have changed the map.
    user.works([&](wxDialog& again) {
        EXPECT_EQ(user.messages().back(), localizedText(Text::packagePasswordWrong));
        EXPECT_EQ(limit(), packed - 500);
        enter(L"Zażółć gęślą jaźń")(again);
    });
    user.answers(wxYES); // the new limit is nowhere else
    user.answers(wxOK);
    run(Command::openPackage);
    EXPECT_EQ(user.messages().back(), localizedText(Text::packageUploaded));
    EXPECT_EQ(limit(), packed);
    EXPECT_TRUE(ecuAgrees());
    // A restart drops what was not in the flash, so the limit read after it shows what was really
    // stored.
    ecu.setFault("reset=now");
    ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
    ASSERT_TRUE(connects());
    EXPECT_EQ(limit(), packed) << "it was made permanent";
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(DeviceCommandsTest, AProjectThatTheEcuDoesNotTakeIsReported) {
    const wxString path = folder.path("mine.qorn3");
    eMemoryMap mine(mainMemoryMap());
    mine.setRawValueByName("rpmLimit", 6100);
    ASSERT_TRUE(writeProjectFile(mine, path));
    ecu.setFault("refuse=wvr");
    user.answers(wxYES);
    user.answers(wxOK);
    EXPECT_FALSE(openProjectFile(frame(), path));
    EXPECT_EQ(user.messages().back(), localizedText(Text::projectNotSent));
    // The project is open in the client in spite of the failure: the false result speaks of the
    // ECU, not of the file.
    EXPECT_EQ(limit(), 6100);
}

TEST_F(DeviceCommandsTest, OtherCoilsAndInjectorsAreAskedAboutWhoeverBringsThem) {
    const wxString path = folder.path("other.qorn3");
    eMemoryMap other(mainMemoryMap());
    const auto& type = *other.getVariable("coilsType");
    other.setRawValueByName("coilsType", 1);
    other.setRawValueByName("injectorsSize", 440);
    ASSERT_TRUE(writeProjectFile(other, path));
    // Yes to the first question leads to the second, about coils and injectors, and the No there
    // stops the opening.
    user.answers(wxYES);
    user.answers(wxNO);
    EXPECT_FALSE(openProjectFile(frame(), path));
    // Both changes stand in one question, the coils first. The flow goes from the car's 550 to the
    // 440 of the file.
    EXPECT_TRUE(user.messages().back().StartsWith(
        localizedText(Text::coilTypeWouldChange, type.getValueText(0), type.getValueText(1)) + "\n\n" +
        localizedText(Text::injectorFlowWouldChange, 550, 440)));
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(DeviceCommandsTest, CommandsTellWhetherTheEcuTookThem) {
    mainMemoryMap().setRawValueByName("extPortDeviceID", 4);
    mainMemoryMap().setRawValueByName("oxygenSensorType", 1);
    // One row for each command: the letters the ECU receives, the message after success and after
    // refusal, and the answers to questions that come before it.
    struct Case {
        int command;
        const char* letters;
        Text done, refused;
        std::vector<int> questions;
    };
    for (const Case& each :
         {Case{Command::killEngine, "fkl", Text::engineKilled, Text::ecuDidNotConfirm, {}},
          Case{Command::setLoggerTime, "wcc", Text::loggerTimeSet, Text::loggerTimeNotSet, {}},
          Case{Command::calibrateWbo, "cwb", Text::wboCalibrated, Text::ecuDidNotConfirm, {wxYES}}}) {
        for (const bool works : {true, false}) {
            // The first pass gives "refuse=", which refuses nothing; the second gives, for
            // example, "refuse=fkl".
            ecu.setFault(std::string("refuse=") + (works ? "" : each.letters));
            for (const int answer : each.questions)
                user.answers(answer);
            user.answers(wxOK);
            // The logbook dialog opens only after a successful calibration, so nothing may be
            // queued for it in the refused pass.
            if (works && each.command == Command::calibrateWbo)
                user.works([](wxDialog& logbook) { press(logbook, wxID_OK); });
            const int before = ecu.count(each.letters);
            run(each.command);
            // The count must rise in the refused pass too: the command was sent, and the bad news
            // comes from the ECU.
            EXPECT_GT(ecu.count(each.letters), before);
            EXPECT_EQ(user.messages().back(), localizedText(works ? each.done : each.refused));
        }
    }
}

TEST_F(DeviceCommandsTest, APackageThatDidNotArriveIsNotForgotten) {
    const wxString path = folder.path("track.qorn3package");
    eMemoryMap packed(mainMemoryMap());
    packed.setRawValueByName("rpmLimit", 6100);
    packed.getTable("veTable")->setRawCell(0, 0, 1); // arrives
    ASSERT_TRUE(writeCryptedPackage(packed, path, "secret", "For the track"));
    // The tables go out before the variables, so the line breaks when the cell has arrived and the
    // limit has not.
    ecu.setFault("hangup=wvr");
    user.works([](wxDialog& description) { press(description, wxID_OK); });
    user.works(enter("secret"));
    user.answers(wxYES); // the defaults instead
    user.answers(wxOK);
    openPackageFile(frame(), path);
    EXPECT_EQ(user.messages().back(), localizedText(Text::ecuWriteFailed));

    const wxString whose = localizedText(Text::valuesDiffer, localizedText(Text::unnamedProject),
                                         mainMemoryMap().home.car().name);
    // The ECU now differs from the map because of that one cell, so reconnecting has to ask whose
    // values count.
    EXPECT_TRUE(answerLink(frame(), localizedText(Text::writeProjectToEcu)).StartsWith(whose))
        << "the car holds half a package";
    ASSERT_TRUE(connects());
    // Neither side may end up with the limit of the package that failed.
    EXPECT_NE(limit(), 6100);
    EXPECT_TRUE(ecuAgrees());
}

class RunningEngineTest : public ConnectedClient {
protected:
    RunningEngineTest() : ConnectedClient({"--engine=idle", "--speed=4"}) {}

    // Judges by a live frame it waits for. Without one value() throws, so call it only while the
    // ECU is sending.
    static bool engineStands() {
        return isEngineStopped(liveLogMap(), communication().awaitLiveFrame().value());
    }

    TestUser user;
};

TEST_F(RunningEngineTest, PressedTwiceTheKeyOpensOneBox) {
    // The second command runs while the box of the first is still open. Just one reaction is
    // queued, so a second box would find none, yet both commands must reach the ECU.
    user.works([&](wxDialog& box) {
        run(Command::killEngine);
        // The message box is a native GTK one, so the answer is given to GTK directly.
        gtk_dialog_response(GTK_DIALOG(box.GetHandle()), GTK_RESPONSE_OK);
    });
    run(Command::killEngine);
    EXPECT_EQ(ecu.count("fkl"), 2);
}

TEST_F(RunningEngineTest, NeedsItsLambdaSensor) {
    user.answers(wxOK);
    run(Command::calibrateWbo);
    // The refusal must be the one message shown, without the question that precedes a calibration.
    EXPECT_THAT(user.messages(), testing::ElementsAre(localizedText(Text::turnOffEngineFirst)));
    EXPECT_EQ(ecu.count("cwb"), 0);
}

TEST_F(RunningEngineTest, TheKeyThatKillsTheEngineWorksInDialogs) {
    user.works([&](wxDialog& comment) {
        // Queued before the key is pressed, because the box opens on top of the comment dialog.
        user.answers(wxOK);
        pressKey(WXK_F12);
        // The key is handled later, so the dialog must stay open until the message has come.
        EXPECT_TRUE(waitFor([&] { return !user.messages().empty(); }));
        press(comment, wxID_CANCEL);
    });
    run(Command::projectComment);
    EXPECT_EQ(ecu.count("fkl"), 1);
}

TEST_F(RunningEngineTest, AnEngineThatStartsUnderThePasswordDialogGetsNoPackage) {
    const wxString path = folder.path("track.qorn3package");
    ASSERT_TRUE(writeCryptedPackage(mainMemoryMap(), path, "secret", ""));
    // The engine has to stand first, or the command would refuse before it opens the password
    // dialog.
    ASSERT_TRUE(killEngine(communication()));
    ASSERT_TRUE(waitFor(engineStands));
    user.works([&](wxDialog& dialog) {
        ecu.setFault("reset=now"); // its driver then starts the engine again
        // The order matters: after the reset the ECU must answer again before engineStands() waits
        // for a frame, as that throws when none comes.
        EXPECT_TRUE(waitFor([] { return communication().receiveFirmware() && !engineStands(); }));
        enter("secret")(dialog);
    });
    user.answers(wxOK);
    openPackageFile(frame(), path);
    // The password was right, so the refusal shows that the engine is checked again after the
    // dialog has closed.
    EXPECT_EQ(user.messages().back(), localizedText(Text::turnOffEngineFirst));
    EXPECT_EQ(ecu.count("wtb"), 0);
}

TEST_F(DeviceCommandsTest, ACableThatIsPulledUnderTheQuestionIsReported) {
    const wxString path = folder.path("mine.qorn3");
    eMemoryMap mine(mainMemoryMap());
    mine.setRawValueByName("rpmLimit", 6100);
    ASSERT_TRUE(writeProjectFile(mine, path));
    user.works([&](wxDialog& question) {
        // Set before the hangup, so that the ECU cannot come back while the question is still
        // open.
        ecu.setFault("unplugged=1000000");
        ecu.setFault("hangup");
        EXPECT_TRUE(waitFor([] { return !communication().isConnected(); }));
        // Yes is given to a question whose ECU is already gone, so the command must notice this
        // when it sends.
        gtk_dialog_response(GTK_DIALOG(question.GetHandle()), GTK_RESPONSE_YES);
    });
    user.answers(wxOK);
    EXPECT_FALSE(openProjectFile(frame(), path));
    EXPECT_EQ(user.messages().back(), localizedText(Text::projectNotSent));
}

TEST_F(DeviceCommandsTest, TheVinIsStoredAsItIsTyped) {
    user.works([](wxDialog& dialog) {
        settle();
        // Typed keys go to the active window, so the dialog must be that before the first letter.
        waitFor([&] { return dialog.IsActive(); });
        typeText("wvwzzz1kzaw000001");
        press(dialog, wxID_OK);
    });
    run(Command::vehicleVin);
    const auto eeprom = ecu.memory().eeprom;
    // The VIN starts at page 57 and is stored in capitals. The comparison runs to the first zero
    // byte, so it also requires one right behind the 17 characters.
    EXPECT_STREQ(reinterpret_cast<const char*>(&eeprom[57 * eepromPageSize]), "WVWZZZ1KZAW000001");
}

/// By them a client that starts afresh knows that a reset would take these values away.
TEST_F(DeviceCommandsTest, TheEcusChecksumsFitOnlyWhatIsInItsFlash) {
    eMemoryMap& map = mainMemoryMap();
    // Checks first that both sides hold the same values, so that a false result can only mean that
    // the checksums belong to other ones.
    const auto looksPermanent = [&] {
        EXPECT_TRUE(ecuAgrees());
        return map.areChecksumsCurrent();
    };
    ASSERT_TRUE(editMap(map, "Limit", [&](EcuSender& sender) {
        map.setRawValueByName("rpmLimit", limit() + 100);
        sender.sendVariable(*map.getVariable("rpmLimit"));
    }));
    EXPECT_TRUE(makeMapsPermanent(communication(), map).stored);
    EXPECT_TRUE(looksPermanent());
    // With a limit L the flash holds L + 100 by now. Undo returns both sides to L, which the
    // checksums do not fit; redo brings back L + 100, and they fit again without another store.
    EXPECT_TRUE(map.undo.undo());
    EXPECT_FALSE(looksPermanent());
    EXPECT_TRUE(map.undo.redo());
    EXPECT_TRUE(looksPermanent());

    resetProject(frame(), true);
    EXPECT_FALSE(looksPermanent());
    ecu.setFault("refuse=mkp");
    // A refused store must leave the checksums as unfit as they were, or a fresh client would take
    // the reset values for permanent.
    EXPECT_FALSE(makeMapsPermanent(communication(), map).stored);
    EXPECT_FALSE(looksPermanent());

    ecu.setFault("hangup=gcr"); // between the checksums and "mkp"
    EXPECT_FALSE(makeMapsPermanent(communication(), map).stored);
    // A new connection reads what the ECU has to say, so the broken store must be recognisable
    // from the ECU's side alone.
    ASSERT_TRUE(connects());
    EXPECT_FALSE(looksPermanent());
}
