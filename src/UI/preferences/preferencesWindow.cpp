#include "UI/preferences/preferencesWindow.h"

#include "Application/liveData/liveData.h"
#include "Application/math/mathChannelStore.h"
#include "Application/math/mathReferences.h"
#include "Core/link/deviceManager.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/helpers/textHelpers.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/settings/preferences.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/typedEntry.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/runState.h"
#include "UI/settings/settingsDialog.h"

#include <wx/clipbrd.h>

namespace {

/// What the start-up needs before it knows the edition and finds the options file.
struct StartupChoices {
    wxString folder = deviceManager().documentsFolder();
    int mode = static_cast<int>(deviceManager().configurationMode());
    int edition = static_cast<int>(userRegistry().number(StoredValue::startupDeviceType));
};

constexpr bool stacked = true;

void addNumber(eSettingsCategory& page, const wxString& label, Option option, int* value, int step = 1) {
    const SettingRange range = rangeOf(option);
    page.addNumber(label, value, range.lowest, range.highest, step);
}

ePropertyEnumList numbered(std::initializer_list<wxString> labels, int first = 0) {
    ePropertyEnumList items;
    for (const wxString& label : labels)
        items.push_back({label, first++});
    return items;
}

ePropertyEnumList sizes() {
    return numbered({"Small", "Medium", "Big"});
}

void addGeneral(eSettingsCategory& page, Preferences& values) {
    ePropertyEnumList languages;
    for (int language = 0; language < languageCount; ++language)
        languages.push_back({languageName(language), language});
    page.addChoice(localizedText(Text::language), languages, &values.language);
    page.addChoice("Appearance", numbered({"Standard", "Dark mode"}), &values.appearance);
    page.addChoice("Units", numbered({"Metric", "Imperial (experimental)"}), &values.units);
    page.addCheckBox("Windows snap", &values.windowsSnap);
    // A width to which the user has dragged the panel is never refused.
    page.addNumber("Parameters panel size", &values.panelSize, std::min(150, values.panelSize),
                   std::max(600, values.panelSize));
    page.addCheckBox("Show toolbar", &values.showToolbar);
    page.addCheckBox("Mark modified cells", &values.markModifiedCells);
    page.addCheckBox("Load ECU desktops", &values.loadEcuDesktops);
}

void addTables2d(eSettingsCategory& page, Preferences& values) {
    page.addChoice("New 2D table size", sizes(), &values.table2dSize);
    page.addColour("Tables colour", &values.table2dColour);
    page.addCheckBox("Filled tables", &values.filledTables);
}

void addTables3d(eSettingsCategory& page, Preferences& values) {
    page.addChoice(
        "Colour scheme",
        numbered({"Standard", "Blue-violet", "Blue-green-red", "Engineering green (Dark mode only)"}),
        &values.colourScheme);
    page.addChoice(
        "Axes position",
        numbered({"Axes description on the right and bottom", "Axes description on the left and bottom",
                  "Axes description on the left and top"}),
        &values.axesPosition, stacked);
    page.addCheckBox("Load on Y axis", &values.loadOnYAxis);
    page.addCheckBox("Display square tables", &values.squareTables);
    page.addChoice("New 3D table appearance", numbered({"Table and graph", "Only table"}),
                   &values.table3dAppearance);
    page.addChoice("New 3D table size", sizes(), &values.table3dSize);
    page.addCheckBox("Cubic 3D graph", &values.cubicGraph);
    addNumber(page, "History line time (s)", Option::table3dHistoryLineTime, &values.historyTime);
}

void addLogging(eSettingsCategory& page, Preferences& values) {
    page.addCheckBox("Stop logging when paused", &values.stopLoggingWhenPaused);
    page.addCheckBox("Auto save logs", &values.autosaveLogs);
    page.addCheckBox("Display system time", &values.systemTime);
    page.addCheckBox("Display min values marks", &values.minMarks);
    page.addCheckBox("Display max values marks", &values.maxMarks);
    page.addCheckBox("Display channel frequency", &values.channelFrequency);
}

void addGauges(eSettingsCategory& page, Preferences& values) {
    page.addChoice("Default gauge size", sizes(), &values.gaugeSize);
    page.addChoice("Default gauge type", numbered({"Round gauge", "Value", "Bar"}), &values.gaugeType);
    page.addChoice("Round gauge style",
                   numbered({"eVistarn", "eVistarn - Deep ocean", "eVistarn - Amber gold"}, 1),
                   &values.gaugeStyle);
}

void addAutotune(eSettingsCategory& page, Preferences& values) {
    page.addChoice(localizedText(Text::rtaAlgorithm),
                   numbered({localizedText(Text::rtaNearestCell), localizedText(Text::rtaAllNeighbours)}),
                   &values.autotuneAlgorithm);
    addNumber(page, localizedText(Text::rtaDelay), Option::realTimeAutotuneDelay, &values.autotuneDelay, 40);
    addNumber(page, localizedText(Text::rtaPowerFactor), Option::realTimeKpower, &values.autotunePower);
    addNumber(page, localizedText(Text::rtaCellLockTime), Option::realTimeAutotuneLockTime,
              &values.autotuneLockTime, 40);
}

void addStartup(eSettingsCategory& page, Preferences& values, StartupChoices& startup) {
    page.addCheckBox("Don't ask at app exit", &values.dontAskOnExit);
    page.addDirectory("Data directory", &startup.folder);
    page.addChoice("Configuration files",
                   numbered({"Config and devices: DATA directory", "Config and devices: DEFAULT directory",
                             "Config: DEFAULT / devices: DATA directory"}),
                   &startup.mode, stacked);
    page.addChoice("Default startup ECU",
                   numbered({"Ask at startup", "Start with NEROX project", "Start with VETRANO project"}),
                   &startup.edition);
}

bool edit(QorFrame& frame, Preferences& values, StartupChoices& startup) {
    eSettingsDialog dialog(&frame, localizedText(Text::menuGeneralOptions).Strip(wxString::both),
                           appSettings().darkModeActive);
    const auto page = [&](const char* id, Text title, Text description) -> eSettingsCategory& {
        return dialog.addCategory(id, localizedText(title), localizedText(description));
    };
    addGeneral(page("general", Text::generalPage, Text::generalPageHint), values);
    addTables2d(page("tables2d", Text::tables2dPage, Text::tables2dPageHint), values);
    addTables3d(page("tables3d", Text::tables3dPage, Text::tables3dPageHint), values);
    addLogging(page("logging", Text::loggingPage, Text::loggingPageHint), values);
    addGauges(page("gauges", Text::gaugesPage, Text::gaugesPageHint), values);
    addAutotune(page("autotune", Text::liveAutotunePage, Text::liveAutotunePageHint), values);
    addStartup(page("other", Text::startupPage, Text::startupPageHint), values, startup);
    return dialog.execute();
}

void store(QorFrame& frame, const StartupChoices& startup) {
    const auto moved =
        deviceManager().setDocumentsLocation(startup.folder, static_cast<DocumentsMode>(startup.mode));
    if (!showFailure(&frame, moved, Text::importantInformation) && *moved)
        showInformation(&frame, localizedText(Text::dataDirectoryChanged, documentPaths().productFolder()),
                        Text::importantInformation);
    showFailure(&frame, userRegistry().setNumber(StoredValue::startupDeviceType, startup.edition));
}

/// Numbers that are half typed, or were copied here, count in the units from before.
void forgetNumbers(QorFrame& frame) {
    cancelTypedEntries(frame.area());
    const wxClipboardLocker clipboard;
    if (!!clipboard) wxTheClipboard->Clear(); // keeps what other programs have put there
}

void warnOfFormulas(QorFrame& frame) {
    const auto names = channelsInUserUnits(mathChannelStore().definitions(), liveLogMap());
    if (!names.empty())
        showWarning(&frame, localizedText(Text::mathChannelsInNewUnits, listOfNames(names)), Text::important);
}

} // namespace

void showPreferencesWindow(QorFrame& frame) {
    Preferences values(appSettings());
    StartupChoices startup;
    if (!edit(frame, values, startup)) return;

    store(frame, startup);
    const bool wasImperial = appSettings().imperialUnits();
    const bool needsRestart = values.storeIn(appSettings());
    const bool hasOtherUnits = appSettings().imperialUnits() != wasImperial;
    if (hasOtherUnits) forgetNumbers(frame);
    showFailure(&frame, saveConfig());
    frame.settingsChanged();
    if (hasOtherUnits) warnOfFormulas(frame);
    if (!needsRestart) return;
    if (confirm(&frame, {.text = Text::askRestartForSettings, .caption = Text::restartApplication}))
        restartClient(frame);
    else
        showWarning(&frame, Text::restartRequired, Text::information);
}
