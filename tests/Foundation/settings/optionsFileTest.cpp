/*
 * Saves and loads the options file and checks its order, its round trip and the handling of values
 * it cannot use. saveConfig and loadConfig take no arguments: they work on the settings, shortcuts
 * and paths that are in force at the time, so a test chooses its client by the objects it puts in
 * force. Further tests let two clients change the same file and kill a client in the middle of a
 * save.
 */
#include "Foundation/settings/optionsFile.h"

#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

/// Fresh settings that have read this file.
struct Loaded : TestFoundation {
    // The base class has already put fresh settings in force when this body runs. The folder must
    // exist before the file can be written, and the file before it is loaded.
    explicit Loaded(const std::string& file) {
        ensureFolder(documents.configurationFolder());
        EXPECT_TRUE(writeWholeFile(documents.optionsFile(), file));
        loadConfig();
    }
};

TEST(OptionsFile, HoldsEverythingInItsOrder) {
    TestFoundation foundation;
    foundation.settings.addLogPreset({"Idle", {"RPM"}});
    ASSERT_TRUE(saveConfig());

    const auto document = loadXmlFile(foundation.documents.optionsFile());
    std::vector<wxString> elements;
    for (const wxXmlNode& element : XmlChildren(document->GetRoot()))
        elements.push_back(element.GetName() + ":" +
                           (element.GetAttributes() ? element.GetAttributes()->GetName() : ""));
    const size_t shortcuts = foundation.shortcuts.entries().size();
    const std::size_t options = optionList().size();
    // 14 fixed entries come first, then one for each option and each shortcut, and two groups at
    // the end. The options thus fill the places from 14 to 14 + options - 1, and the first
    // shortcut follows directly.
    ASSERT_EQ(elements.size(), 14 + options + shortcuts + 2);
    EXPECT_EQ(elements[0], "config:colorScheme");
    EXPECT_EQ(elements[13], "config:displayAFRGauge");
    EXPECT_EQ(elements[14], "config:autopositionWindows");
    EXPECT_EQ(elements[14 + options - 1], "config:" + wxString(optionList().back().key));
    EXPECT_EQ(elements[14 + options], "config:name");
    EXPECT_EQ(elements[elements.size() - 2], "userLogPresets:");
    EXPECT_EQ(elements.back(), "userQuickTuneSettings:");
    // The list above holds the direct children of the root alone. The other numbers count lines
    // outside or inside of them, so a changed layout is noticed even when the order is right.
    EXPECT_EQ(fileContent(foundation.documents.optionsFile()).Freq('\n'),
              int(1 + elements.size() + 2 + 18 + 1 + 26 + 1));
}

TEST(OptionsFile, BringsBackWhatWasSaved) {
    TestFoundation first;
    first.settings.setValue(Option::realTimeAutotuneDelay, 750);
    first.settings.applyColourScheme(1);
    first.settings.isDarkMode = false;
    first.settings.panelSize = 222;
    first.settings.quickTuneChannels[24] = 4100;
    first.settings.quickTuneGridWidth = 5;
    // The name needs escaping in XML. The empty channel in the middle has to keep its place, or
    // MAP would move from index 2 to 1.
    first.settings.addLogPreset({L"Żółty \"<&>\"", {"RPM", "", "MAP"}});
    first.shortcuts.set("Toggle log", {'L', true, false, true});
    ASSERT_TRUE(saveConfig());

    TestFoundation second;
    // The second foundation is now in force, and with the paths of the first it loads the file
    // that was just saved. The first one still owns the folder and has to outlive this.
    second.documents = first.documents;
    loadConfig();
    EXPECT_EQ(second.settings.getValue(Option::realTimeAutotuneDelay), 750);
    EXPECT_EQ(second.settings.ramp()[0], (Rgb{0, 100, 255}));
    // The test set isDarkMode alone, and loading has to carry it over to darkModeActive. As the
    // file holds the choice, no notice is pending.
    EXPECT_FALSE(second.settings.darkModeActive);
    EXPECT_FALSE(second.settings.darkModeNoticePending);
    EXPECT_EQ(second.settings.panelSize, 222);
    EXPECT_EQ(second.settings.quickTuneChannels, first.settings.quickTuneChannels);
    EXPECT_EQ(second.settings.quickTuneGridWidth, 5);
    ASSERT_EQ(second.settings.logPresets().size(), 1u);
    EXPECT_EQ(second.settings.logPresets()[0].name, L"Żółty \"<&>\"");
    EXPECT_EQ(second.settings.logPresets()[0].channels[2], "MAP");
    EXPECT_TRUE(second.shortcuts.matches(KeyFunction::toggleLog, {'L', true, false, true}));
    EXPECT_EQ(second.shortcuts.entries().size(), first.shortcuts.entries().size());
}

/// Another client over the same files.
struct OtherClient {
    eAppSettings settings;
    eShortcutTable shortcuts;
    StoredOptions stored;

    // Puts this client's objects in force for the length of the action; at its end the earlier
    // ones are in force again. The paths are not replaced, so both clients use the same file.
    template <typename Action>
    auto run(Action action) {
        const ProgramObject settingsInForce{settings};
        const ProgramObject shortcutsInForce{shortcuts};
        const ProgramObject storedInForce{stored};
        return action();
    }
};

TEST(OptionsFile, KeepsWhatAnotherClientHasChanged) {
    TestFoundation one;
    for (const char* name : {"Idle", "Boost", "Knock"})
        one.settings.addLogPreset({name, {"RPM"}});
    ASSERT_TRUE(saveConfig());
    OtherClient other;
    // Both clients now start from the same saved state, against which their later changes differ.
    other.run(loadConfig);

    other.settings.setValue(Option::usedUnits, 1);
    other.settings.panelSize = 333;
    other.settings.applyColourScheme(1);
    // The other client changes channel 3 and the first one channel 4, so the list has to be merged
    // channel by channel and not taken whole from either.
    other.settings.quickTuneChannels[3] = 4100;
    other.shortcuts.set("Toggle log", {'L'});
    other.settings.clearLogPresets();
    for (const char* name : {"Knock", "Idle", "Lambda"}) // moved, deleted, added
        other.settings.addLogPreset({name, {"RPM"}});
    ASSERT_TRUE(other.run(saveConfig));

    one.settings.setValue(Option::autosaveLog, 1);
    one.settings.quickTuneChannels[4] = 4200;
    one.shortcuts.set("Log Zoom In", {'I'});
    one.settings.addLogPreset({"Spool", {"MAP"}});
    // The first client has not loaded the file since the other one saved. Its save must keep the
    // other's changes, although its own settings still hold the old values.
    ASSERT_TRUE(saveConfig());
    // The same holds the other way round: this client has never loaded Spool, autosaveLog or
    // channel 4 as the first one saved them, and must not undo them.
    ASSERT_TRUE(other.run(saveConfig)); // it ends last

    loadConfig();
    EXPECT_EQ(one.settings.getValue(Option::usedUnits), 1);
    EXPECT_EQ(one.settings.getValue(Option::autosaveLog), 1);
    EXPECT_EQ(one.settings.panelSize, 333);
    EXPECT_EQ(one.settings.colourScheme(), 1);
    EXPECT_EQ(one.settings.quickTuneChannels[3], 4100);
    EXPECT_EQ(one.settings.quickTuneChannels[4], 4200);
    EXPECT_TRUE(one.shortcuts.matches(KeyFunction::toggleLog, {'L'}));
    EXPECT_TRUE(one.shortcuts.matches(KeyFunction::zoomIn, {'I'}));
    std::vector<wxString> presets;
    for (const eLogPreset& preset : one.settings.logPresets())
        presets.push_back(preset.name);
    // Boost stays deleted and both additions are kept. Idle stands before Knock as in the first
    // client's list, although the other client had swapped them, and Lambda comes last.
    EXPECT_EQ(presets, (std::vector<wxString>{"Idle", "Knock", "Spool", "Lambda"}));
}

TEST(OptionsFile, KeepsDefaultsForWhatItCannotUse) {
    const Loaded loaded(R"(<Configuration>
        <config language="5"/> <config colorScheme="abc"/> <config fromTheFuture="1"/> <other/>
        <config name="Toggle log" key="" isCtrl="1" isAlt="0" isShift="0"/>
        <userQuickTuneSettings> <gridSize w="6" h="5"/> <channel guid="12"/> <channel guid="x"/>
        </userQuickTuneSettings> </Configuration>)");
    EXPECT_EQ(loaded.settings.language, 0);
    EXPECT_EQ(loaded.settings.colourScheme(), 0);
    EXPECT_TRUE(loaded.settings.darkModeActive);
    EXPECT_TRUE(loaded.settings.darkModeNoticePending);
    // An entry without a key is dropped whole, with its Ctrl, so the default key still works.
    EXPECT_TRUE(loaded.shortcuts.matches(KeyFunction::toggleLog, {' '}));
    // A grid of 6 by 5 is refused as a pair: with either number taken over, the product could not
    // be 9.
    EXPECT_EQ(loaded.settings.quickTuneGridWidth * loaded.settings.quickTuneGridHeight, 9);
    EXPECT_EQ(loaded.settings.quickTuneChannels[0], 12);
    EXPECT_EQ(loaded.settings.quickTuneChannels[1], -1);
}

TEST(OptionsFile, BringsNumbersIntoTheirRange) {
    const Loaded loaded(R"(<Configuration> <config panelSize="2147483647"/> <config helpPanelWidth="-5"/>
        <config realTimeAutotuneDelay="0"/> <config table3dHistoryLineTime="11"/> <config usedUnits="77"/>
        </Configuration>)");
    // Numbers out of range move to a permitted value and not back to the default: 2147483647
    // becomes 32767, -5 becomes 200 and 11 becomes 10.
    EXPECT_EQ(loaded.settings.panelSize, 32767);
    EXPECT_EQ(loaded.settings.helpPanelWidth, 200);
    EXPECT_EQ(loaded.settings.getValue(Option::realTimeAutotuneDelay), 200);
    EXPECT_EQ(loaded.settings.getValue(Option::table3dHistoryLineTime), 10);
    EXPECT_TRUE(loaded.settings.imperialUnits());
}

TEST(OptionsFile, KeepsOldChannelIndexesUntilTheyCanBeTranslated) {
    // Such files name a channel by its index in "id" and not by "guid". The indexes have to
    // survive a save and a load before anything can translate them.
    Loaded loaded(R"(<Configuration> <userQuickTuneSettings> <channel id="0"/> <channel id="7"/>
        </userQuickTuneSettings> </Configuration>)");
    ASSERT_TRUE(saveConfig()); // a run that ends before any live channels are known
    loadConfig();
    loaded.settings.translateOldQuickTuneChannels([](int index) { return 100 + index; });
    // Index 0 stands for no channel and is not translated to 100, while 7 becomes 107.
    EXPECT_EQ(loaded.settings.quickTuneChannels[0], -1);
    EXPECT_EQ(loaded.settings.quickTuneChannels[1], 107);
}

TEST(OptionsFile, IsSetAsideWhenUnreadable) {
    const std::string broken = "<Configuration><config panelSize=";
    const Loaded loaded(broken);
    ASSERT_TRUE(saveConfig());
    // The save writes a new file, but the unreadable text must still be there, unchanged, under
    // the added ending.
    EXPECT_EQ(fileContent(loaded.documents.optionsFile() + ".bad"), broken);
}

/// The system ends the client as soon as its new file reaches a size: so it dies at a chosen point of a save.
TEST(OptionsFile, SurvivesAClientThatIsKilledWhileSaving) {
    TestFoundation foundation;
    ASSERT_TRUE(saveConfig());
    const wxString old = fileContent(foundation.documents.optionsFile());

    foundation.settings.panelSize = 599;
    // The limits run from 0 in steps of 500 and stay below the length of the old file, since a
    // save that fits its limit would not be killed.
    for (rlim_t size = 0; size < old.length(); size += 500) {
        const pid_t client = fork();
        if (client == 0) {
            const rlimit limit{size, size};
            // The limit holds for the child alone. A write beyond it raises SIGXFSZ, which ends a
            // process by default.
            setrlimit(RLIMIT_FSIZE, &limit);
            // _exit skips the destructors, which would otherwise clean up the folder that the
            // parent still uses.
            _exit(saveConfig() ? 0 : 1);
        }
        int status;
        waitpid(client, &status, 0);
        // This makes sure that the client was killed during its save; had it ended by itself, the
        // unchanged file would prove nothing.
        ASSERT_TRUE(WIFSIGNALED(status));
        ASSERT_EQ(fileContent(foundation.documents.optionsFile()), old);
    }
    // What the killed clients left behind must not hinder an ordinary save.
    ASSERT_TRUE(saveConfig());
    loadConfig();
    EXPECT_EQ(foundation.settings.panelSize, 599);
}

} // namespace
