/*
 * Works the preferences and shortcut dialogs as a user would and checks what they leave in the
 * settings, the stored values and a restarted client. The dialogs are modal, so run() comes back
 * only after they are closed: a test first gives the TestUser a function that handles the dialog,
 * then runs the command, and checks the outcome afterwards. Controls are found by window names
 * made of page and label, such as "general.Show toolbar". Two tests stop and start the client to
 * see what lasts.
 */
#include "UI/preferences/preferencesWindow.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/shell/commandLine.h"
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "UI/commands/fileOpening.h"
#include "UI/framework/noticeLine.h"
#include "UI/mainFrame/clientRestart.h"
#include "UI/settings/settingsButtons.h"
#include "UI/settings/settingsChoice.h"
#include "support/windows/controls.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

namespace {

// The cast to a reference throws std::bad_cast if the control of that name has another type, which
// ends the test at that point.
template <typename Control>
Control& control(wxDialog& dialog, const char* name) {
    return dynamic_cast<Control&>(*dialog.FindWindow(name));
}

// The name belongs to a compound control, whose first child is the text box itself.
wxTextCtrl& field(wxDialog& dialog, const char* name) {
    return dynamic_cast<wxTextCtrl&>(*dialog.FindWindow(name)->GetChildren().front());
}

struct PreferencesWindow : testing::Test, TestClient {
    PreferencesWindow() { start(); }
    // One test switches to Japanese, and the language is shared by the whole process. Resetting it
    // keeps the texts of later tests as they expect them.
    ~PreferencesWindow() override { initLanguage(nullptr); }
    TestUser user;
};

TEST_F(PreferencesWindow, ANumberOutOfRangeKeepsItOpenAndCancelChangesNothing) {
    user.works([](wxDialog& dialog) {
        control<SettingsCheckBox>(dialog, "general.Show toolbar").press();
        wxTextCtrl& delay = field(dialog, "autotune.RTA delay (ms)");
        // 100 lies outside the range of this option, so OK has to refuse it, bring its page to the
        // front, colour the field and show the range.
        delay.SetValue("100");
        press(dialog, wxID_OK);
        EXPECT_TRUE(dialog.IsModal());
        EXPECT_TRUE(dialog.FindWindow("settings.page.autotune")->IsShown());
        EXPECT_EQ(delay.GetBackgroundColour(), wxColour(255, 210, 210));
        const SettingRange range = rangeOf(Option::realTimeAutotuneDelay);
        EXPECT_EQ(findAll<NoticeLine>(dialog).back()->text(),
                  wxString::Format(L"%d … %d", range.lowest, range.highest));
        // Cancel has to drop the toolbar box as well, although that change was valid and made
        // before the refused OK.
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
    // The missing folder is reported after OK, so this answer is for that message and not for the
    // dialog.
    user.answers(wxOK);
    run(Command::generalOptions);
    EXPECT_EQ(user.messages().back(), localizedText(Text::documentsFolderMissing));
    EXPECT_FALSE(frame().GetToolBar()->IsShown());
    EXPECT_EQ(appSettings().panelSize, 300);

    // The client is started again so that the values below come from storage and not from memory.
    stop();
    start();
    // The gauge style is stored counting from 1, so entry 2 of the list becomes 3. The startup
    // device below is stored as the index itself.
    EXPECT_EQ(appSettings().getValue(Option::gaugesStyle), 3);
    EXPECT_EQ(userRegistry().number(StoredValue::startupDeviceType), 2);
    // The missing folder was not taken over: the client still uses the one the test provides.
    EXPECT_EQ(deviceManager().documentsFolder(), folder.path());
}

TEST_F(PreferencesWindow, ARestartOpensTheProjectAgainWithWhatNoFileHeld) {
    std::vector<wxString> words;
    // Puts in a starter that only records the arguments and reports success, so no second process
    // is launched. The usual one is put back once the command is done.
    const ProgramStarter usual = std::exchange(programStarter(), [&](const std::vector<wxString>& arguments) {
        words = arguments;
        return true;
    });
    eMemoryMap& map = mainMemoryMap();
    const wxString project = folder.path("mine.qorn3");
    ASSERT_TRUE(writeProjectFile(map, project));
    // Edited after the file was written, so the 77 exists only in memory and has to be carried
    // over the restart.
    ASSERT_TRUE(editMap(map, "Edit", [&](EcuSender&) { map.getTable("veTable")->setRawCell(3, 3, 77); }));
    user.works([](wxDialog& dialog) {
        control<SettingsChoice>(dialog, "general.Language").SetSelection(6);
        press(dialog, wxID_OK);
    });
    user.answers(wxYES);
    run(Command::generalOptions);
    programStarter() = usual;
    stop();

    // Reads the recorded words as the new process would, then starts and opens the file they name.
    const CommandLine commandLine = parseCommandLine(words);
    EXPECT_EQ(commandLine.edition, Edition::nerox);
    ASSERT_EQ(commandLine.files.size(), 1u);
    start();
    openFile(frame(), commandLine.files.front());
    EXPECT_EQ(localizedText(Text::cancel), L"キャンセル");
    // The map is asked for anew, since the reference above was taken before the restart. The 77
    // has come back, yet the project still counts as the file it was first saved to.
    EXPECT_EQ(mainMemoryMap().getTable("veTable")->getRawCell(3, 3), 77);
    EXPECT_TRUE(mainMemoryMap().home.isOwnFile(project));
    EXPECT_TRUE(frame().GetTitle().Contains("[" + project)) << frame().GetTitle();
}

TEST_F(PreferencesWindow, ShortcutsChangeAtOkOnly) {
    // Cancel goes first, since after OK the shortcut would already be Ctrl+K and Cancel could no
    // longer be judged.
    for (const int button : {wxID_CANCEL, wxID_OK}) {
        user.works([=](wxDialog& dialog) {
            press(dialog, wxWindow::FindWindowByLabel("&Assign", &dialog)->GetId());
            // The key is handed to the dialog as an event, and only after Assign was pressed,
            // which makes the dialog take the next key as a shortcut.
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
