#include "UI/preferences/preferencesWindow.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/shell/commandLine.h"
#include "Application/shell/commandTable.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/noticeLine.h"
#include "UI/framework/programRestart.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/settings/settingsButtons.h"
#include "UI/settings/settingsChoice.h"
#include "support/windows/controls.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>
#include <wx/dir.h>

namespace {

template <typename Control>
Control& control(wxDialog& dialog, const char* name) {
    return dynamic_cast<Control&>(*dialog.FindWindow(name));
}

wxTextCtrl& field(wxDialog& dialog, const char* name) {
    return dynamic_cast<wxTextCtrl&>(*dialog.FindWindow(name)->GetChildren().front());
}

struct PreferencesWindow : testing::Test, TestClient {
    PreferencesWindow() { start(); }
    ~PreferencesWindow() override { initLanguage(nullptr); }
    TestUser user;
};

TEST_F(PreferencesWindow, ANumberOutOfRangeKeepsItOpenAndCancelChangesNothing) {
    user.works([](wxDialog& dialog) {
        control<SettingsCheckBox>(dialog, "general.Show toolbar").press();
        wxTextCtrl& delay = field(dialog, "autotune.RTA delay (ms)");
        delay.SetValue("100");
        press(dialog, wxID_OK);
        EXPECT_TRUE(dialog.IsModal());
        EXPECT_TRUE(dialog.FindWindow("settings.page.autotune")->IsShown());
        EXPECT_EQ(delay.GetBackgroundColour(), wxColour(255, 210, 210));
        const SettingRange range = rangeOf(Option::realTimeAutotuneDelay);
        EXPECT_EQ(findAll<NoticeLine>(dialog).back()->text(),
                  wxString::Format(L"%d … %d", range.lowest, range.highest));
        press(dialog, wxID_CANCEL);
    });
    run(Command::generalOptions);
    EXPECT_EQ(appSettings().getValue(Option::enableToolbar), 1);
    EXPECT_NE(appSettings().getValue(Option::realTimeAutotuneDelay), 100);
}

TEST_F(PreferencesWindow, OkShowsAtOnceAndLastsToTheNextStart) {
    user.works([](wxDialog& dialog) {
        control<SettingsCheckBox>(dialog, "general.Show toolbar").press();
        field(dialog, "general.Parameters panel size").SetValue("300");
        control<SettingsChoice>(dialog, "gauges.Round gauge style").SetSelection(2);
        control<SettingsChoice>(dialog, "other.Default startup ECU").SetSelection(2);
        field(dialog, "other.Data directory").SetValue("/no/such/folder");
        press(dialog, wxID_OK);
    });
    user.answers(wxOK);
    run(Command::generalOptions);
    EXPECT_EQ(user.messages().back(), localizedText(Text::documentsFolderMissing));
    EXPECT_FALSE(frame().GetToolBar()->IsShown());
    EXPECT_EQ(appSettings().panelSize, 300);

    stop();
    start();
    EXPECT_EQ(appSettings().getValue(Option::gaugesStyle), 3);
    EXPECT_EQ(userRegistry().number(StoredValue::startupDeviceType), 2);
    EXPECT_EQ(deviceManager().documentsFolder(), folder.path());
}

TEST_F(PreferencesWindow, ARestartIsTheSameRunAgain) {
    std::vector<wxString> words;
    std::string handedOn;
    const ProgramStarter usual =
        std::exchange(programStarter(), [&](const std::vector<wxString>& switches, const std::string& state) {
            words = switches;
            handedOn = state;
            return true;
        });
    eMemoryMap& old = mainMemoryMap();
    ASSERT_TRUE(frame().definitions().switchTo(3070));
    ASSERT_TRUE(writeProjectFile(old, folder.path("mine.qorn3")));
    old.home.copied("copy.qorn3");
    const wxString title = old.home.title();
    ASSERT_TRUE(editMap(old, "Edit", [&](EcuSender&) { old.getTable("veTable")->setRawCell(3, 3, 77); }));
    old.setPasswordSettings({{'s', 'e', 'c', 'r', 'e', 't', 0}, 1}); // it came from an ECU
    deviceManager().resumeDevice(deviceManager().devices().at(0).id);
    frameRecorder().beginLiveLog(documentPaths().logsFolder());
    frameRecorder().add(std::vector<eLogFrame>(40));
    const wxString log = frameStore().logName;
    run(Command::selectDesktop + 3);

    user.works([](wxDialog& dialog) {
        control<SettingsChoice>(dialog, "general.Language").SetSelection(6);
        press(dialog, wxID_OK);
    });
    user.answers(wxYES);
    run(Command::generalOptions);
    programStarter() = usual;
    stop();

    ASSERT_TRUE(parseCommandLine(words).restarted);
    start({}, RunState::fromBytes(handedOn));
    eMemoryMap& map = mainMemoryMap();
    EXPECT_EQ(localizedText(Text::cancel), L"キャンセル");
    EXPECT_EQ(frame().definitions().loadedVersion(), 3070);
    EXPECT_NE(map.getTable("veTable")->compareCellWithEcu(3, 3), 0);
    EXPECT_EQ(map.home.title(), title);
    EXPECT_EQ(map.getPasswordSettings().enabled, 1);
    EXPECT_FALSE(map.home.isSafe());
    EXPECT_TRUE(map.undo.undo());
    EXPECT_TRUE(map.home.isSafe());
    EXPECT_EQ(deviceManager().getCurrentDeviceName(), "Test car");
    EXPECT_EQ(frame().desktopBar().activeTab(), 3);
    EXPECT_EQ(frameStore().recordedFrameCount(), 40);
    EXPECT_GT(frameStore().unsavedFrames, 0);
    EXPECT_EQ(frameStore().logName, log);
    EXPECT_EQ(frameRecorder().liveLogsFolder(), documentPaths().logsFolder())
        << "another car begins a new log";
    wxArrayString logs;
    EXPECT_EQ(wxDir::GetAllFiles(documentPaths().logsFolder(), &logs), 0u) << "it is in memory again";

    EXPECT_FALSE(RunState::fromBytes(handedOn.substr(1)));
    EXPECT_FALSE(RunState::fromBytes(""));
}

TEST_F(PreferencesWindow, ShortcutsChangeAtOkOnly) {
    for (const int button : {wxID_CANCEL, wxID_OK}) {
        user.works([=](wxDialog& dialog) {
            press(dialog, wxWindow::FindWindowByLabel("&Assign", &dialog)->GetId());
            wxKeyEvent key(wxEVT_CHAR_HOOK);
            key.m_keyCode = 'K';
            key.SetControlDown(true);
            dialog.ProcessWindowEvent(key);
            press(dialog, button);
        });
        run(Command::customizeKeys);
        EXPECT_EQ(shortcutTable().entries()[0].keys.text() == "Ctrl+K", button == wxID_OK);
    }
}

} // namespace
