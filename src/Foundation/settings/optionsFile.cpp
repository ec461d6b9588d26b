/*
 * Keeps settings and shortcuts in an XML file that several running clients may share. Loading
 * reads the file over the current values and remembers the result in storedOptions. Saving is a
 * merge of three states: what this client last knew, what it has now, and what the file holds at
 * this moment. Only differences between the first two go into the third, so loadConfig has to run
 * before the first saveConfig. Plain fields and options are handled through tables, which reading,
 * writing and merging share.
 */
#include "Foundation/settings/optionsFile.h"

#include "Foundation/files/documentPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <algorithm>
#include <variant>

namespace {

// Lets int and bool members be handled alike, as integers: a bool is written as 0 or 1, and any
// number but 0 sets it to true. The range is not applied by set; readSetting does that before the
// call.
struct PlainField {
    const char* key;
    std::variant<int eAppSettings::*, bool eAppSettings::*> member;
    SettingRange range{};

    int value(const eAppSettings& settings) const {
        return std::visit([&](auto field) { return static_cast<int>(settings.*field); }, member);
    }
    void set(eAppSettings& settings, int value) const {
        std::visit([&](auto field) { settings.*field = value; }, member);
    }
};

constexpr char colourSchemeKey[] = "colorScheme";
constexpr SettingRange screenWidths{0, 32767};
constexpr SettingRange readableWidths{200, 32767};

/// In the order of the file, behind the colour scheme.
constexpr PlainField plainFields[] = {
    {"loadOnYAxis", &eAppSettings::loadOnYAxis},
    {"onlyTableOnOpen", &eAppSettings::onlyTableOnOpen},
    {"squareTables", &eAppSettings::squareTables},
    {"language", &eAppSettings::language},
    {"windowsSnap", &eAppSettings::windowsSnap},
    {"panelAutohide", &eAppSettings::panelAutohide},
    {"panelSize", &eAppSettings::panelSize, screenWidths},
    {"tablesApperance", &eAppSettings::tablesApperance, {0, 1}},
    {"tablesDefaultSize", &eAppSettings::tablesDefaultSize, {0, 2}},
    {"helpPanelWidth", &eAppSettings::helpPanelWidth, readableWidths},
    {"helpPanelShow", &eAppSettings::helpPanelShow},
    {"isDarkMode", &eAppSettings::isDarkMode},
    {"displayAFRGauge", &eAppSettings::displayAFRGauge},
};

void addConfig(wxXmlNode* root, const wxString& key, int value) {
    addNumber(addXmlChild(root, "config"), key, value);
}

void writeShortcut(wxXmlNode* root, const eShortcut& shortcut) {
    wxXmlNode* element = addXmlChild(root, "config");
    element->AddAttribute("name", shortcut.functionName);
    addNumber(element, "key", shortcut.keys.keyCode);
    addNumber(element, "isCtrl", shortcut.keys.ctrl);
    addNumber(element, "isAlt", shortcut.keys.alt);
    addNumber(element, "isShift", shortcut.keys.shift);
}

/// A shortcut with a part that is missing or no number keeps its keys.
void readShortcut(const wxXmlNode& element, eShortcutTable& shortcuts) {
    // A missing attribute reads as empty text, which is no number, so the shortcut is left alone.
    // Key code 0 is a number and is taken: the function then has no key, as findByKey matches
    // nothing to 0.
    const wxString name = element.GetAttribute("name");
    int keyCode, ctrl, alt, shift;
    if (!name.empty() && element.GetAttribute("key").ToInt(&keyCode) &&
        element.GetAttribute("isCtrl").ToInt(&ctrl) && element.GetAttribute("isAlt").ToInt(&alt) &&
        element.GetAttribute("isShift").ToInt(&shift))
        shortcuts.set(name, {keyCode, ctrl != 0, alt != 0, shift != 0});
}

// A key that matches nothing has no effect, which lets files with unknown settings load. The
// limits are applied here, so a panelSize of -5 becomes 0.
void readSetting(const wxString& key, int value, eAppSettings& settings) {
    if (key == colourSchemeKey) settings.applyColourScheme(value);
    for (const PlainField& field : plainFields)
        if (key == field.key) field.set(settings, field.range.nearest(value));
    for (const OptionRow& option : optionList())
        if (key == option.key) settings.setValue(option.id, option.range.nearest(value));
}

void readConfig(const wxXmlNode& element, StoredOptions& options) {
    eAppSettings& settings = options.settings;
    // The notice flag was raised before the elements were read; one element with this key is
    // enough to take it back.
    if (element.HasAttribute("isDarkMode")) settings.darkModeNoticePending = false;
    // Each attribute is tried as a setting, and the same element is then tried as a shortcut. The
    // two do not get in each other's way: the attribute names of a shortcut are no setting's key,
    // and a setting's element has no name attribute.
    for (const wxXmlAttribute* attribute = element.GetAttributes(); attribute;
         attribute = attribute->GetNext())
        if (int value; attribute->GetValue().ToInt(&value))
            readSetting(attribute->GetName(), value, settings);
    readShortcut(element, options.shortcuts);
}

void writeLogPresets(wxXmlNode* root, const eAppSettings& settings) {
    wxXmlNode* presets = addXmlChild(root, "userLogPresets");
    for (const eLogPreset& preset : settings.logPresets()) {
        wxXmlNode* element = addXmlChild(presets, "preset");
        element->AddAttribute("name", preset.name);
        // Free places are written too, as empty names. The reader counts symbols to find the
        // place, so leaving one out would move all later channels to other strips.
        for (const wxString& channel : preset.channels)
            addXmlChild(element, "symbol")->AddAttribute("name", channel);
    }
}

void readLogPresets(const wxXmlNode& element, eAppSettings& settings) {
    // The list in the file replaces the present one, even if it is empty. A file without this
    // element leaves the presets as they are.
    settings.clearLogPresets();
    for (const wxXmlNode& preset : XmlChildren(&element, "preset"))
        settings.addLogPreset(readLogPreset(preset));
}

void writeQuickTune(wxXmlNode* root, const eAppSettings& settings) {
    wxXmlNode* quickTune = addXmlChild(root, "userQuickTuneSettings");
    wxXmlNode* gridSize = addXmlChild(quickTune, "gridSize");
    addNumber(gridSize, "w", settings.quickTuneGridWidth);
    addNumber(gridSize, "h", settings.quickTuneGridHeight);
    for (int cell = 0; cell < eAppSettings::quickTuneCells; ++cell) {
        wxXmlNode* channel = addXmlChild(quickTune, "channel");
        addNumber(channel, "guid", settings.quickTuneChannels[cell]);
        // An index that still waits for its translation is written back; otherwise saving before
        // the live channels are known would lose the user's choice.
        if (settings.oldQuickTuneIndexes[cell] > 0)
            addNumber(channel, "id", settings.oldQuickTuneIndexes[cell]);
    }
}

void readQuickTune(const wxXmlNode& element, eAppSettings& settings) {
    int cell = 0;
    for (const wxXmlNode& channel : XmlChildren(&element, "channel")) {
        if (cell == eAppSettings::quickTuneCells) break;
        int& id = settings.quickTuneChannels[cell];
        // Three cases: a readable guid is taken, an unreadable one keeps the present id, and a
        // missing one gives -1. Only with -1 does the old index count, so a channel with just
        // id="7" ends as id -1 with index 7 waiting.
        id = attributeAsLong(&channel, "guid", channel.HasAttribute("guid") ? id : -1);
        settings.oldQuickTuneIndexes[cell] = id == -1 ? attributeAsLong(&channel, "id", 0) : 0;
        ++cell;
    }
    const wxXmlNode* gridSize = findXmlChild(&element, "gridSize");
    if (!gridSize) return;
    const long width = attributeAsLong(gridSize, "w", 3), height = attributeAsLong(gridSize, "h", 3);
    const long cells = eAppSettings::quickTuneCells;
    // Both sides are checked before they are multiplied and stored, and one bad side rejects the
    // pair. 5 by 5 fits the 25 cells; 6 by 5 would need 30 and leaves the former grid in place.
    if (width < 1 || height < 1 || width > cells || height > cells || width * height > cells) return;
    settings.quickTuneGridWidth = width;
    settings.quickTuneGridHeight = height;
}

void readFile(StoredOptions& options) {
    const wxString path = documentPaths().optionsFile();
    const auto document = loadXmlFile(path);
    // The options stay as they were passed in, so a load keeps the defaults and a save goes on
    // from what this client last knew.
    if (!document) return setAsideUnreadableFile(path);

    eAppSettings& settings = options.settings;
    settings.darkModeNoticePending = true;
    for (const wxXmlNode& element : XmlChildren(document->GetRoot())) {
        if (element.GetName() == "config") readConfig(element, options);
        if (element.GetName() == "userLogPresets") readLogPresets(element, settings);
        if (element.GetName() == "userQuickTuneSettings") readQuickTune(element, settings);
    }
    // This has no range in the table because the nearest value would be wrong: an unknown language
    // 5 should fall back to English, not become Polish.
    if (settings.language > 1) settings.language = 0;
}

Result<void> writeFile(const StoredOptions& options) {
    const eAppSettings& settings = options.settings;
    wxXmlDocument document;
    wxXmlNode* const root = addXmlRoot(document, "Configuration");
    root->AddAttribute("version", "1.0");

    addConfig(root, colourSchemeKey, settings.colourScheme());
    for (const PlainField& field : plainFields)
        addConfig(root, field.key, field.value(settings));
    for (const OptionRow& option : optionList())
        addConfig(root, option.key, settings.getValue(option.id));
    for (const eShortcut& shortcut : options.shortcuts.entries())
        writeShortcut(root, shortcut);
    writeLogPresets(root, settings);
    writeQuickTune(root, settings);
    return writeXmlFile(documentPaths().optionsFile(), document);
}

template <typename T>
bool contains(const std::vector<T>& all, const T& one) {
    return std::ranges::find(all, one) != all.end();
}

/// The user's order stays, and what another client has added follows.
void takePresetChanges(eAppSettings& stored, const eAppSettings& before, const eAppSettings& now) {
    if (now.logPresets() == before.logPresets()) return;
    // This has to be a copy, as the next line empties the list it comes from.
    const std::vector<eLogPreset> others = stored.logPresets();
    stored.clearLogPresets();
    // A preset of ours that was there before but is gone from the file was deleted or changed by
    // another client, so it is not put back. Example: before A, B; now B, C; in the file A, B, D.
    // This loop gives B, C, and the next adds D but not A, which the user deleted here. If both
    // clients added the same name, ours stays, since it is added first.
    for (const eLogPreset& preset : now.logPresets())
        if (contains(others, preset) || !contains(before.logPresets(), preset)) stored.addLogPreset(preset);
    for (const eLogPreset& preset : others)
        if (!contains(before.logPresets(), preset)) stored.addLogPreset(preset);
}

void takeQuickTuneChanges(eAppSettings& stored, const eAppSettings& before, const eAppSettings& now) {
    const auto take = [&](auto member) {
        if (now.*member != before.*member) stored.*member = now.*member;
    };
    take(&eAppSettings::quickTuneGridWidth);
    take(&eAppSettings::quickTuneGridHeight);
    for (int cell = 0; cell < eAppSettings::quickTuneCells; ++cell) {
        if (now.quickTuneChannels[cell] == before.quickTuneChannels[cell]) continue;
        stored.quickTuneChannels[cell] = now.quickTuneChannels[cell];
        // The waiting index belongs to its channel: left behind, it could later be translated over
        // the user's new choice.
        stored.oldQuickTuneIndexes[cell] = now.oldQuickTuneIndexes[cell];
    }
}

/// Puts into `stored` what differs between the two others.
void takeChanges(StoredOptions& stored, const StoredOptions& before, const StoredOptions& now) {
    if (now.settings.colourScheme() != before.settings.colourScheme())
        stored.settings.applyColourScheme(now.settings.colourScheme());
    for (const PlainField& field : plainFields)
        if (const int value = field.value(now.settings); value != field.value(before.settings))
            field.set(stored.settings, value);
    for (const OptionRow& option : optionList())
        if (const int value = now.settings.getValue(option.id); value != before.settings.getValue(option.id))
            stored.settings.setValue(option.id, value);
    for (const eShortcut& shortcut : now.shortcuts.entries())
        if (!contains(before.shortcuts.entries(), shortcut))
            stored.shortcuts.set(shortcut.functionName, shortcut.keys);
    takePresetChanges(stored.settings, before.settings, now.settings);
    takeQuickTuneChanges(stored.settings, before.settings, now.settings);
}

} // namespace

void loadConfig() {
    StoredOptions& options = storedOptions();
    // Starting from the current values gives everything that the file does not mention a sensible
    // value.
    options = {appSettings(), shortcutTable()};
    readFile(options);
    appSettings() = options.settings;
    // The file holds only the appearance for the next run, and at the start that run is this one.
    appSettings().darkModeActive = options.settings.isDarkMode;
    shortcutTable() = options.shortcuts;
}

Result<void> saveConfig() {
    ensureFolder(documentPaths().configurationFolder());
    // The lock lives until the function returns and so spans reading, merging and writing. A save
    // by another client between these steps would otherwise be overwritten.
    const SharedFileLock lock(documentPaths().optionsFile());
    const StoredOptions now{appSettings(), shortcutTable()};
    // A copy, because readFile writes into it while the merge still needs the former state
    // untouched.
    StoredOptions options = storedOptions();
    readFile(options);
    takeChanges(options, storedOptions(), now);
    const Result<void> saved = writeFile(options);
    // The client's own state is remembered, not the merged one. If another client had set
    // panelSize to 300 and this one still has 220, remembering 300 would make 220 look like a
    // change at the next save and undo the other's setting. After a failure the old state stays,
    // so the next save tries the same changes again.
    if (saved) storedOptions() = now;
    return saved;
}
