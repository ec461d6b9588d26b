/*
 * Runs firmware changes in both directions against a simulated ECU and checks what becomes of the
 * project, its backup and the ECU. Named faults break the work at a chosen command, and dialogs
 * are answered from a queue that must be filled, in the order of the questions, before the command
 * that asks. FirmwareUpgrade prepares an edited project for the cases that follow, and the
 * fixtures derived from it add a fault or a password. expectUpgradedEcu is the common proof of
 * success, seen through a newly started client.
 */
#include "Application/memoryMap/mapEdit.h"
#include "Application/shell/commandTable.h"
#include "Core/link/commThread.h"
#include "Core/link/ecuLine.h"
#include "Core/link/firmwareFile.h"
#include "Core/link/upgradeBackup.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/encryptedPackage.h"
#include "Project/files/projectFile.h"
#include "Simulator/firmwareFiles.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/mainFrame/statusBar.h"
#include "support/common/memoryMaps.h"
#include "support/common/paths.h"
#include "support/endToEnd/connectedClient.h"
#include "support/endToEnd/linkQuestions.h"
#include "support/windows/passwordEntry.h"

#include <gtk/gtk.h>
#include <wx/dir.h>
#include <wx/filename.h>

namespace {

/// An ECU of 3.070 with an edited project that was never made permanent.
class FirmwareUpgrade : public ConnectedClient {
protected:
    FirmwareUpgrade() : ConnectedClient({"--firmware=3070", "--engine=off"}) {
        // Makes the firmware files from the delivered definitions, in the folder where the member
        // firmware expects them.
        EXPECT_TRUE(writeFirmwareFiles(sourceFolder() + "/data/XML", folder.path()));
        // Sets how long a cut link stays away. Tests that need the ECU gone for good raise it to
        // 60000 or 1000000.
        ecu.setFault("unplugged=300");
        eMemoryMap& map = mainMemoryMap();
        EXPECT_TRUE(editMap(map, "Edit", [&](EcuSender& sender) {
            // Must differ from the default, or a project that was lost would look like one carried
            // over. OfferedUpgrade finds 4 there after the defaults are restored.
            map.setRawValueByName("numCylinders", 7);
            sender.sendVariable(*map.getVariable("numCylinders"));
            map.userNames.setUserName(3, "Pump");
        }));
    }

    void setPassword() {
        user.answers(wxYES); // it makes the project permanent
        user.works(enter("secret"));
        run(Command::devicePassword);
        // Setting the password cuts the link. Without this wait, connects could be content with
        // the old connection.
        ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
        ASSERT_TRUE(connects());
        ASSERT_TRUE(communication().firmware().has(eFirmwareInfo::passwordSet));
    }

    void choosesFirmware() {
        user.chooses(firmware);
        user.answers(wxYES);
    }

    /// As a new client finds it after the ECU was switched off and on.
    void expectUpgradedEcu() {
        // Waits for the link first, because the message and the backup are looked at as they stand
        // after the reconnection.
        ASSERT_TRUE(connects());
        EXPECT_EQ(user.messages().back(), localizedText(Text::upgradeDone, "3.075"));
        EXPECT_FALSE(hasUpgradeBackup());
        stop();
        // The reset drops what was not made permanent, and the old client is stopped already. The
        // values read below can therefore come neither from its memory nor from the working memory
        // of the ECU.
        ecu.setFault("reset=now");
        start(ecu.port());
        ASSERT_TRUE(connects());
        EXPECT_EQ(mainMemoryMap().firmwareVersion(), 3075);
        EXPECT_EQ(mainMemoryMap().getRawValueByName("numCylinders"), 7);
        EXPECT_EQ(mainMemoryMap().userNames.getUserName(3), "Pump");
    }

    TestUser user;
    const wxString firmware = folder.path(firmwareFileName(3075));
};

TEST_F(FirmwareUpgrade, CarriesTheProjectOver) {
    choosesFirmware();
    // Closes the message at the end, after the file and the consent.
    user.answers(wxOK);
    run(Command::upgradeFirmware);
    EXPECT_TRUE(mainMemoryMap().home.isInFile()) << "in the quick save that the backup has become";
    expectUpgradedEcu();
}

TEST_F(FirmwareUpgrade, RefusesAChangedFileBeforeAnythingIsErased) {
    auto bytes = readWholeFile(firmware);
    (*bytes)[1000] ^= 0x10;
    ASSERT_TRUE(writeWholeFile(firmware, *bytes));
    // No consent is queued here: the file must be refused before the client asks for one.
    user.chooses(firmware);
    user.answers(wxOK);
    run(Command::upgradeFirmware);
    EXPECT_EQ(user.messages().back(), localizedText(Text::notAFirmwareFile));
    EXPECT_EQ(ecu.count("ebl"), 0);
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(FirmwareUpgrade, AnEngineStartedAtTheLastMomentLeavesAllAsItWas) {
    // The ECU turns down the ebl command with 4, and the client has to report that as a running
    // engine.
    ecu.setFault("refuse=ebl:4");
    choosesFirmware();
    user.answers(wxOK);
    run(Command::upgradeFirmware);
    EXPECT_EQ(user.messages().back(), localizedText(Text::turnOffEngineFirst));
    EXPECT_FALSE(hasUpgradeBackup());
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(FirmwareUpgrade, LeavesNoCopyOfWhatAPasswordProtects) {
    // Uses up its own answers and reconnects before those for the upgrade are queued.
    setPassword();
    choosesFirmware();
    user.works(enter("secret")); // the new firmware starts locked
    user.answers(wxOK);
    run(Command::upgradeFirmware);
    EXPECT_EQ(user.messages().back(), localizedText(Text::upgradeDone, "3.075"));
    EXPECT_TRUE(mainMemoryMap().home.isOnlyInSecretCar()) << "already before it is back";
    ASSERT_TRUE(connects());
    EXPECT_TRUE(mainMemoryMap().home.isOnlyInSecretCar()) << "a package asks by this";
    EXPECT_EQ(mainMemoryMap().getRawValueByName("numCylinders"), 7);
    EXPECT_FALSE(hasUpgradeBackup());
    // FindFirst gives an empty string when nothing matches, so no project file may be left for
    // this device.
    EXPECT_EQ(wxDir::FindFirst(documentPaths().deviceFolder(), "*.qorn3"), "");
}

TEST_F(FirmwareUpgrade, IsOfferedForAPackageOfAnotherVersion) {
    // Put where the client looks by itself, so no file dialog for the firmware is answered below.
    ASSERT_TRUE(writeFirmwareFiles(sourceFolder() + "/data/XML", documentPaths().firmwareFolder()));
    // A scratch map leaves the main map, with the project of the ECU, as it is.
    eMemoryMap other(eMemoryMap::Use::scratch);
    loadDelivered(other, 3075);
    ASSERT_TRUE(writeCryptedPackage(other, folder.path("a.qorn3package"), "secret", ""));
    user.chooses(folder.path("a.qorn3package"));
    user.works(enter("secret"));
    // The first yes agrees to the change of firmware for the package, and the OK closes the last
    // message.
    for (const int answer : {wxYES, wxYES, wxOK})
        user.answers(answer);
    run(Command::openPackage);
    EXPECT_EQ(user.messages().front(), localizedText(Text::askChangeFirmwareForPackage, "3.075", "3.070"));
    // Looks for the 7 cylinders and the name again, so it is the project of the ECU that must be
    // carried over.
    expectUpgradedEcu();
}

TEST(OfferedUpgrade, GivesAnOldEcuItsDefaultsAndLeavesTheOpenProjectOnThePc) {
    TestClient client;
    for (const wxString kind : {"project", "log"}) {
        ensureFolder(client.folder.path(kind));
        // Both versions get the same definition, so the layout of the variables does not differ
        // between them.
        for (const wxString name : {"/version3_020.xml", "/version3_075.xml"})
            wxCopyFile(sourceFolder() + "/data/XML/" + kind + "/version3_075.xml",
                       client.folder.path(kind + name));
    }
    ASSERT_TRUE(writeFirmwareFiles(client.folder.path(), client.folder.path()));
    SimulatedEcu ecu({"--xml=" + client.folder.path().utf8_string(), "--firmware=3020", "--engine=off"});
    // With gfv refused, the client has to get along without that answer when it first connects.
    // The refusal is lifted further down, before the upgrade.
    ecu.setFault("refuse=gfv");
    client.start(ecu.port());
    eMemoryMap& map = mainMemoryMap();
    // The sender is not used, so the 7 exists in the open project alone.
    ASSERT_TRUE(editMap(map, "Edit", [&](EcuSender&) { map.setRawValueByName("numCylinders", 7); }));

    TestUser user;
    user.chooses(client.folder.path(firmwareFileName(3075)));
    for (const int answer : {wxYES, wxYES, wxOK})
        user.answers(answer);
    ecu.setFault("refuse=");
    // Cuts the link, so that the client connects anew and asks with the answers already queued.
    ecu.setFault("hangup");
    EXPECT_EQ(answerLink(client.frame(), localizedText(Text::upgradeNow)),
              localizedText(Text::askUpgradeOldFirmware, "3.020"));
    // Both questions and the closing message count, the file dialog does not.
    ASSERT_TRUE(waitFor([&] { return user.messages().size() == 3; }));
    EXPECT_EQ(user.messages()[1], localizedText(Text::askRestoreDefaults));
    ASSERT_FALSE(answerLink(client.frame(), localizedText(Text::onlyWatch)).empty());
    EXPECT_EQ(map.getRawValueByName("numCylinders"), 7);
    // Reads the memory of the ECU directly: it holds the default of 4 while the map still has 7.
    EXPECT_EQ(map.getVariable("numCylinders")->rawValueIn(ecu.memory().variables), 4);
}

TEST(ResumedUpgrade, TakesTheWindowsOfAFreshClientToAnotherFirmware) {
    TestClient client;
    client.startsWithDeliveredWindows = true;
    ASSERT_TRUE(writeFirmwareFiles(sourceFolder() + "/data/XML", client.folder.path()));
    // Starts in the bootloader, so the client finds an upgrade to finish though it never began
    // one.
    const SimulatedEcu ecu({"--bootloader", "--engine=off"});
    client.start(ecu.port());
    TestUser user;
    // A version other than the newest, so the delivered windows have to follow to another
    // definition.
    user.chooses(client.folder.path(firmwareFileName(3070)));
    user.answers(wxYES);
    user.answers(wxOK);
    EXPECT_EQ(answerLink(client.frame(), localizedText(Text::upgradeNow)),
              localizedText(Text::askFinishUpgrade));
    ASSERT_TRUE(waitFor([&] { return user.messages().size() == 2; }));
    EXPECT_EQ(user.messages().back(), localizedText(Text::upgradeDone, "3.070"));
    EXPECT_FALSE(client.frame().area().children().empty());
}

class Downgrade : public ConnectedClient {
protected:
    Downgrade() : ConnectedClient({"--engine=off"}) {}
};

TEST_F(Downgrade, CarriesTheEngineOverThoughLiveFramesAreShorter) {
    ASSERT_TRUE(writeFirmwareFiles(sourceFolder() + "/data/XML", folder.path()));
    ASSERT_TRUE(editMap(mainMemoryMap(), "Edit", [](EcuSender& sender) {
        mainMemoryMap().setRawValueByName("numCylinders", 7);
        sender.sendVariable(*mainMemoryMap().getVariable("numCylinders"));
    }));
    TestUser user;
    user.chooses(folder.path(firmwareFileName(3070)));
    user.answers(wxYES);
    user.answers(wxOK);
    run(Command::upgradeFirmware);
    EXPECT_EQ(user.messages().back(), localizedText(Text::upgradeDone, "3.070"));
    ASSERT_TRUE(connects());
    EXPECT_EQ(mainMemoryMap().getRawValueByName("numCylinders"), 7);
}

TEST_F(Downgrade, EndsWhenTheCableGoesWhileItAsks) {
    ASSERT_TRUE(writeFirmwareFiles(sourceFolder() + "/data/XML", folder.path()));
    // Brings up a further question about what would be lost. The test cuts the link while that
    // question is open.
    mainMemoryMap().setRawValueByName("protFuelEnable", 1); // which 3.070 lacks
    TestUser user;
    user.chooses(folder.path(firmwareFileName(3070)));
    user.answers(wxYES);
    user.works([&](wxDialog& question) {
        ecu.setFault("unplugged=60000");
        ecu.setFault("hangup");
        // The consent must come after the link has ended, otherwise the downgrade could begin
        // before the loss is noticed.
        EXPECT_TRUE(waitFor([] { return communication().line()->worker().isGone(); }));
        settle();
        // Answers the native dialog through GTK itself, as its handle is a GtkDialog.
        gtk_dialog_response(GTK_DIALOG(question.GetHandle()), GTK_RESPONSE_YES);
    });
    user.answers(wxOK);
    run(Command::upgradeFirmware);
    EXPECT_EQ(user.messages().back(), localizedText(Text::ecuNotConnected));
    EXPECT_FALSE(hasUpgradeBackup());
}

class RunningEngine : public ConnectedClient {
protected:
    RunningEngine() : ConnectedClient({"--engine=drive"}) {}
};

TEST_F(RunningEngine, GetsNoProjectOfAnUnfinishedUpgrade) {
    eMemoryMap old(eMemoryMap::Use::scratch);
    ASSERT_TRUE(old.parseXMLFile(programPaths().projectDefinition(3070), 3070));
    // Puts a backup on the disk as an unfinished upgrade would leave it. The hangup then makes the
    // client connect anew and find it.
    ASSERT_TRUE(writeProjectFile(old, upgradeBackupFile(), false));
    ecu.setFault("hangup");
    EXPECT_TRUE(waitFor([&] {
        return frame().statusBar().field(StatusField::link).hint == localizedText(Text::turnOffEngineFirst);
    }));
    EXPECT_EQ(communication().state(), LinkState::logging);

    // Nor may it be agreed to while the engine runs, for the moment when the ignition goes off.
    const auto isAsking = [this] { return linkQuestions(frame()).isAsking(); };
    EXPECT_FALSE(isAsking());
    // The question has to appear, go away when the engine runs again, and come back. Comparing
    // with a std::string compares the letters, not the pointers.
    for (const char* engine : {"off", "idle", "off"}) {
        ecu.setEngine(engine);
        EXPECT_TRUE(waitFor([&] { return isAsking() == (engine == std::string("off")); }));
    }
    // No wtb command may have reached the ECU, and the backup must still be there for later.
    EXPECT_EQ(ecu.count("wtb"), 0);
    EXPECT_TRUE(hasUpgradeBackup());
}

struct Interruption {
    const char* fault;
    bool needsFile;     ///< the new firmware is not there yet
    bool endsTheClient; ///< only the disk tells the next one
};

class InterruptedUpgrade : public FirmwareUpgrade, public testing::WithParamInterface<Interruption> {};

// Lets the first attempt fail at the given fault, then accepts the offer to finish and expects the
// same result as from an undisturbed upgrade.
TEST_P(InterruptedUpgrade, IsFinishedByTheNextConnection) {
    ecu.setFault(GetParam().fault);
    choosesFirmware();
    user.answers(wxOK);
    wxCommandEvent command(wxEVT_MENU, Command::upgradeFirmware);
    frame().ProcessWindowEvent(command);
    ASSERT_EQ(user.messages().back(), localizedText(Text::upgradeFailed));
    ecu.setFault("refuse=");

    // No second consent is queued, just the file if the ECU still needs it.
    if (GetParam().needsFile) user.chooses(firmware); // he has agreed already
    user.answers(wxOK);
    if (GetParam().endsTheClient) {
        stop();
        // The simulated ECU stands still while it is unplugged, and has yet to finish its command.
        ASSERT_TRUE(waitFor([&] { return wxFileName::Exists(ecu.port()); }));
        // Working memory is lost as well, so the new client has nothing but the backup on the disk
        // to go by.
        ecu.setFault("reset=now");
        start(ecu.port());
    }
    EXPECT_EQ(answerLink(frame(), localizedText(Text::upgradeNow)), localizedText(Text::askFinishUpgrade));
    // The last message is still the failure until the second attempt is done, so the text is
    // waited for.
    ASSERT_TRUE(waitFor([&] { return user.messages().back() == localizedText(Text::upgradeDone, "3.075"); }));
    expectUpgradedEcu();
}

// With "refuse=efw" the firmware is not complete, so the file is chosen again, and the same client
// goes on. With "hangup=wtb" the firmware is in place, so no file is asked for and just the
// project is brought back.
INSTANTIATE_TEST_SUITE_P(
    , InterruptedUpgrade,
    testing::Values(Interruption{"hangup=ebl", true, true}, Interruption{"hangup=wfh", true, false},
                    Interruption{"hangup=wfb", true, true}, Interruption{"refuse=efw", true, false},
                    Interruption{"hangup=efw", false, true}, Interruption{"hangup=wtb", false, false},
                    Interruption{"refuse=mkp", false, true}, Interruption{"refuse=wep", false, true},
                    Interruption{"reset=wfh", true, false}, Interruption{"resetbefore=mkp", false, false}));

/// With and without a device password.
class UpgradeBeforeAnotherCar : public FirmwareUpgrade, public testing::WithParamInterface<bool> {};

TEST_P(UpgradeBeforeAnotherCar, LeavesTheProjectToItsOwn) {
    if (GetParam()) setPassword();
    ecu.setFault("hangup=wtb"); // the project is on its way back
    choosesFirmware();
    // The password is asked for between the consent and the closing message, so it is queued
    // there.
    if (GetParam()) user.works(enter("secret"));
    user.answers(wxOK);
    run(Command::upgradeFirmware);
    ASSERT_EQ(user.messages().back(), localizedText(Text::upgradeFailed));
    // Keeps the first ECU away for the rest of the test, as the next one takes over its port.
    ecu.setFault("unplugged=1000000");
    ecu.setFault("hangup");
    // Another device id at the same path: the client must take it for a different car and not
    // offer it the waiting project.
    const SimulatedEcu next(
        {"--engine=off", "--device-id=515253494d00000000000002", "--link=" + ecu.port().utf8_string()});
    ASSERT_TRUE(waitFor([&] { return linkQuestions(frame()).isAsking(); }));
    findAll<TextField>(linkQuestions(frame())).back()->ChangeValue("Civic");
    answerLink(frame(), localizedText(Text::ok));
    ASSERT_TRUE(connects()) << "a file holds it, so nobody is asked";
    EXPECT_TRUE(wxFileExists(file("Test car/beforeUpgrade.qorn3")));
    EXPECT_EQ(wxFindFirstFile(file("Default/QuickSave/*")), "");
    // With a password the quick save folder must be empty, without one it must hold a file.
    EXPECT_EQ(wxFindFirstFile(file("Test car/QuickSave/*")).empty(), GetParam());
}

INSTANTIATE_TEST_SUITE_P(, UpgradeBeforeAnotherCar, testing::Bool());

/// Resets after which the same run can go on.
class ResetDuringUpgrade : public FirmwareUpgrade, public testing::WithParamInterface<const char*> {};

// Nothing is queued for a second attempt, so the upgrade has to get over the reset within the one
// command.
TEST_P(ResetDuringUpgrade, CostsNothingOfTheProject) {
    ecu.setFault(GetParam());
    choosesFirmware();
    user.answers(wxOK);
    run(Command::upgradeFirmware);
    expectUpgradedEcu();
}

// "reset=wfh" is not among these. It stands in the list of InterruptedUpgrade, where the first
// attempt fails and the file is needed again.
INSTANTIATE_TEST_SUITE_P(, ResetDuringUpgrade,
                         testing::Values("reset=ebl", "reset=wfb", "reset=efw", "reset=wtb"));

} // namespace
