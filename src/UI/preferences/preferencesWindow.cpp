/*
 * Builds the preferences dialog and carries out what follows from OK. Many rows point straight at
 * the application settings, while values that are shown in another form or kept elsewhere pass
 * through `Looks` and `StartupChoices`, which are stored after the dialog has been confirmed.
 * `showPreferencesWindow` keeps a copy of the settings from before and compares it with the new
 * ones to find out whether the units changed and whether a restart is needed. The order of its
 * steps matters, because saving, the comparison and the refresh of the windows all read the
 * settings already stored.
 */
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
#include "UI/mainFrame/clientRestart.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/unsavedWork.h"
#include "UI/settings/settingsDialog.h"

#include <wx/clipbrd.h>

namespace {

/// What the start-up needs before it knows the edition and finds the options file.
struct StartupChoices {
    wxString folder = deviceManager().documentsFolder();
    // Held as a plain number because the choice row writes through an `int` pointer; `store` casts
    // it back to the enumeration.
    int mode = static_cast<int>(deviceManager().configurationMode());
    int edition = static_cast<int>(userRegistry().number(StoredValue::startupDeviceType));
};

/// What the rows show in other forms than it is stored in.
struct Looks {
    // 0 is Standard and 1 is Dark mode, the positions in the list in `addGeneral`; `store` turns
    // the number back into a flag.
    int appearance = appSettings().isDarkMode;
    int colourScheme = appSettings().colourScheme();
    // The setting holds the colour packed into one number. It is unpacked for the colour row and
    // packed again in `store`.
    Rgb table2dColour = Rgb::fromPacked(appSettings().getValue(Option::table2dColour));

    void store() const {
        appSettings().isDarkMode = appearance != 0;
        appSettings().applyColourScheme(colourScheme);
        appSettings().setValue(Option::table2dColour, table2dColour.packed());
    }
};

// Gives the bare flag a name at the calls; it is passed for the choices with long labels.
constexpr bool stacked = true;

// Returns the address of the stored value, not of a copy, so a row built on it works on the
// setting itself.
int* valueOf(Option option) {
    return &appSettings().option(option);
}

void addNumber(eSettingsCategory& page, const wxString& label, Option option, int step = 1) {
    // The limits come from the option's own definition, so the dialog needs no second set of them.
    const SettingRange range = rangeOf(option);
    page.addNumber(label, valueOf(option), range.lowest, range.highest, step);
}

// Gives the labels consecutive values from `first` on: three labels from 1 get 1, 2 and 3. These
// values are what the settings store, so inserting or reordering labels changes the meaning of
// choices already saved.
ePropertyEnumList numbered(std::initializer_list<wxString> labels, int first = 0) {
    ePropertyEnumList items;
    for (const wxString& label : labels)
        items.push_back({label, first++});
    return items;
}

// Shared by the 2D tables, the 3D tables and the gauges, so 0, 1 and 2 carry the same label in
// each.
ePropertyEnumList sizes() {
    return numbered({"Small", "Medium", "Big"});
}

// The limits of the panel size stretch to take in the present width: 700 gives a range of 150 to
// 700, and 120 gives 120 to 600.
void addGeneral(eSettingsCategory& page, Looks& looks) {
    ePropertyEnumList languages;
    for (int language = 0; language < languageCount; ++language)
        languages.push_back({languageName(language), language});
    page.addChoice(localizedText(Text::language), languages, valueOf(Option::uiLanguage));
    page.addChoice("Appearance", numbered({"Standard", "Dark mode"}), &looks.appearance);
    page.addChoice("Units", numbered({"Metric", "Imperial (experimental)"}), valueOf(Option::usedUnits));
    page.addCheckBox("Windows snap", &appSettings().windowsSnap);
    // A width to which the user has dragged the panel is never refused.
    page.addNumber("Parameters panel size", &appSettings().panelSize, std::min(150, appSettings().panelSize),
                   std::max(600, appSettings().panelSize));
    page.addCheckBox("Show toolbar", valueOf(Option::enableToolbar));
    page.addCheckBox("Mark modified cells", valueOf(Option::markModifiedCells));
    page.addCheckBox("Load ECU desktops", valueOf(Option::loadECUDesktops));
}

void addTables2d(eSettingsCategory& page, Looks& looks) {
    page.addChoice("New 2D table size", sizes(), valueOf(Option::table2dDefaultSize));
    page.addColour("Tables colour", &looks.table2dColour);
    page.addCheckBox("Filled tables", valueOf(Option::filled2DTables));
}

void addTables3d(eSettingsCategory& page, Looks& looks) {
    page.addChoice(
        "Colour scheme",
        numbered({"Standard", "Blue-violet", "Blue-green-red", "Engineering green (Dark mode only)"}),
        &looks.colourScheme);
    page.addChoice(
        "Axes position",
        numbered({"Axes description on the right and bottom", "Axes description on the left and bottom",
                  "Axes description on the left and top"}),
        valueOf(Option::table3dAxesPosition), stacked);
    page.addCheckBox("Load on Y axis", &appSettings().loadOnYAxis);
    page.addCheckBox("Display square tables", &appSettings().squareTables);
    page.addChoice("New 3D table appearance", numbered({"Table and graph", "Only table"}),
                   &appSettings().tablesApperance);
    page.addChoice("New 3D table size", sizes(), &appSettings().tablesDefaultSize);
    page.addCheckBox("Cubic 3D graph", valueOf(Option::qubic3DGraph));
    addNumber(page, "History line time (s)", Option::table3dHistoryLineTime);
}

void addLogging(eSettingsCategory& page) {
    page.addCheckBox("Stop logging when paused", valueOf(Option::stopLoggingWhenPaused));
    page.addCheckBox("Auto save logs", valueOf(Option::autosaveLog));
    page.addCheckBox("Display system time", valueOf(Option::displaySystemTime));
    page.addCheckBox("Display min values marks", valueOf(Option::logDisplayMinMark));
    page.addCheckBox("Display max values marks", valueOf(Option::logDisplayMaxMark));
    page.addCheckBox("Display channel frequency", valueOf(Option::logDisplayFrequency));
}

void addGauges(eSettingsCategory& page) {
    page.addChoice("Default gauge size", sizes(), valueOf(Option::gaugesSize));
    page.addChoice("Default gauge type", numbered({"Round gauge", "Value", "Bar"}),
                   valueOf(Option::defaultGaugeType));
    // Unlike the other lists this one counts from 1, so the first style is stored as 1, not 0.
    page.addChoice("Round gauge style",
                   numbered({"eVistarn", "eVistarn - Deep ocean", "eVistarn - Amber gold"}, 1),
                   valueOf(Option::gaugesStyle));
}

void addAutotune(eSettingsCategory& page) {
    page.addChoice(localizedText(Text::rtaAlgorithm),
                   numbered({localizedText(Text::rtaNearestCell), localizedText(Text::rtaAllNeighbours)}),
                   valueOf(Option::realTimeAutotuneAlgorithm));
    // The step of 40 applies to the two times; the power factor between them moves by 1.
    addNumber(page, localizedText(Text::rtaDelay), Option::realTimeAutotuneDelay, 40);
    addNumber(page, localizedText(Text::rtaPowerFactor), Option::realTimeKpower);
    addNumber(page, localizedText(Text::rtaCellLockTime), Option::realTimeAutotuneLockTime, 40);
}

// The first row edits a setting directly, the others fill `startup`, which `store` hands on after
// OK. The positions of the labels are the stored values, so the three modes must stay in the order
// of `DocumentsMode`.
void addStartup(eSettingsCategory& page, StartupChoices& startup) {
    page.addCheckBox("Don't ask at app exit", valueOf(Option::dontAskOnExit));
    page.addDirectory("Data directory", &startup.folder);
    page.addChoice("Configuration files",
                   numbered({"Config and devices: DATA directory", "Config and devices: DEFAULT directory",
                             "Config: DEFAULT / devices: DATA directory"}),
                   &startup.mode, stacked);
    page.addChoice("Default startup ECU",
                   numbered({"Ask at startup", "Start with NEROX project", "Start with VETRANO project"}),
                   &startup.edition);
}

// The rows keep pointers into `looks` and `startup`, so both must outlive the dialog; the caller
// holds them as locals.
bool edit(QorFrame& frame, Looks& looks, StartupChoices& startup) {
    eSettingsDialog dialog(&frame, localizedText(Text::menuGeneralOptions).Strip(wxString::both),
                           appSettings().darkModeActive);
    // Returns a reference to a category of the dialog, which the `add` functions fill before the
    // dialog is run.
    const auto page = [&](const char* id, Text title, Text description) -> eSettingsCategory& {
        return dialog.addCategory(id, localizedText(title), localizedText(description));
    };
    addGeneral(page("general", Text::generalPage, Text::generalPageHint), looks);
    addTables2d(page("tables2d", Text::tables2dPage, Text::tables2dPageHint), looks);
    addTables3d(page("tables3d", Text::tables3dPage, Text::tables3dPageHint), looks);
    addLogging(page("logging", Text::loggingPage, Text::loggingPageHint));
    addGauges(page("gauges", Text::gaugesPage, Text::gaugesPageHint));
    addAutotune(page("autotune", Text::liveAutotunePage, Text::liveAutotunePageHint));
    addStartup(page("other", Text::startupPage, Text::startupPageHint), startup);
    return dialog.execute();
}

void store(QorFrame& frame, const StartupChoices& startup) {
    // The result holds either a failure or whether the folder has changed. `showFailure` has to
    // come first, since `*moved` may be read only when there was no failure.
    const auto moved =
        deviceManager().setDocumentsLocation(startup.folder, static_cast<DocumentsMode>(startup.mode));
    if (!showFailure(&frame, moved, Text::importantInformation) && *moved)
        showInformation(&frame, localizedText(Text::dataDirectoryChanged, documentPaths().productFolder()),
                        Text::importantInformation);
    // Stored even when the move of the folder has failed, as the two do not depend on each other.
    showFailure(&frame, userRegistry().setNumber(StoredValue::startupDeviceType, startup.edition));
}

/// Numbers that are half typed, or were copied here, count in the units from before.
void forgetNumbers(QorFrame& frame) {
    cancelTypedEntries(frame.area());
    // The locker opens the clipboard and closes it again at the end of the scope. If it could not
    // be opened, clearing is left out.
    const wxClipboardLocker clipboard;
    if (!!clipboard) wxTheClipboard->Clear(); // keeps what other programs have put there
}

void warnOfFormulas(QorFrame& frame) {
    // Only names the channels concerned to the user; their formulas are left as they are.
    const auto names = channelsInUserUnits(mathChannelStore().definitions(), liveLogMap());
    if (!names.empty())
        showWarning(&frame, localizedText(Text::mathChannelsInNewUnits, listOfNames(names)), Text::important);
}

} // namespace

void showPreferencesWindow(QorFrame& frame) {
    // Comes before the copy is taken, so that mended values do not count as changes made by the
    // user.
    mendPreferences(appSettings());
    // A full copy, taken before the dialog opens because the rows point into the live settings.
    const eAppSettings before = appSettings();
    Looks looks;
    StartupChoices startup;
    if (!edit(frame, looks, startup)) return;

    // Must precede `needsRestart` and `saveConfig`: until then a new appearance or colour scheme
    // exists only in `looks`.
    looks.store();
    const bool hasOtherUnits = appSettings().imperialUnits() != before.imperialUnits();
    // Comes before `settingsChanged`, so that entries typed in the old units are gone when the
    // windows take up the new ones.
    if (hasOtherUnits) forgetNumbers(frame);
    // The folder and mode are handed over before `saveConfig`, so the options are saved with the
    // new choice already made.
    store(frame, startup);
    const bool isForNextStart = needsRestart(appSettings(), before);
    showFailure(&frame, saveConfig());
    frame.settingsChanged();
    if (hasOtherUnits) warnOfFormulas(frame);
    if (!isForNextStart) return;
    // By now everything has been stored, so declining loses nothing: the user is merely told that
    // a restart is still required.
    if (confirm(&frame, {.text = lossAtExit() + localizedText(Text::askRestartForSettings),
                         .caption = Text::restartApplication,
                         .isHarmless = true}))
        restartClient(frame, runMode().edition);
    else
        showWarning(&frame, Text::restartRequired, Text::information);
}
