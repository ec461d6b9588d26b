/*
 * Loads project XML into a memory map and collects what the user should hear of. A full load
 * examines the document and tries the trigger angle on a copy, then sets defaults, reads variables
 * before tables, converts the values, and finally replaces what the map does not allow. A partial
 * load shares these steps but for the trial, the defaults and the angle. The dry run does a full
 * load on a scratch map and adds the faults found there. Names are turned into places through the
 * newest firmware's definition.
 */
#include "Project/values/projectReader.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/functionNeeds.h"
#include "Application/parameters/missingChannels.h"
#include "Application/tables/axisSources.h"
#include "Application/tables/axisUsers.h"
#include "Application/userLogic/userFunctions.h"
#include "Application/userLogic/userFunctionsXml.h"
#include "Application/wizards/throttleBench.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/helpers/textHelpers.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/values/cellTokens.h"
#include "Project/values/tableRefit.h"
#include "Project/values/variableText.h"
#include "Project/values/versionConversions.h"

#include <wx/crt.h>
#include <wx/log.h>

#include <cmath>

namespace {

// Without a conversion the text goes to `setVariableText` as it is; with one it has to be a
// decimal integer, which is converted in raw form. False leaves it to the caller to set the
// default.
bool readVariable(eMemoryMapEntry& variable, const wxString& text, const NumberConversion& convert) {
    if (!convert.isNeeded()) return setVariableText(variable, text);
    const auto raw = decimalInteger(text);
    if (raw) variable.setRawValue(convert(*raw));
    return raw.has_value();
}

void readVariables(eMemoryMap& map, const wxXmlNode& list, int savedVersion, ProjectSymbols& project,
                   std::set<wxString>& damaged) {
    for (const wxXmlNode& symbol : XmlChildren(&list, "symbol")) {
        const wxString name = symbol.GetAttribute("name");
        const wxString value = symbol.GetAttribute("value", "0");
        eMemoryMapEntry* const variable = map.getVariable(ifDefined(name));
        // These two count as retired only where the map no longer has them. Their values then go
        // into `project`, which `convertProjectValues` receives: 2 gives true, 0 or unreadable
        // text gives false.
        bool* const retired = name == "dbwEnable"   ? &project.dbwEnable
                              : name == "dbwBMWITB" ? &project.dbwBMWITB
                                                    : nullptr;
        if (!variable && retired) {
            *retired = decimalInteger(value).value_or(0) != 0;
        } else if (!variable) {
            wxLogStatus("Cannot find symbol %s in current project. Skipped.", name);
        } else if (isDevicePassword(*variable)) {
            continue;
        } else if (readVariable(*variable, value, {variable->name, savedVersion, map.firmwareVersion()})) {
            project.variables.insert(variable->name);
        } else {
            damaged.insert(variable->name);
            wxLogStatus("Cannot parse value for symbol %s. Default value will be assigned.", name);
            // Needed for a partial load, which sets no defaults beforehand: the map's earlier
            // value would stay otherwise.
            variable->setDefault();
        }
    }
}

bool readTable(eMemoryMapTblEntry& table, const wxXmlNode& symbol, const NumberConversion& convert,
               TableRefit& refit) {
    const int width = wxAtoi(symbol.GetAttribute("width", "8")),
              height = wxAtoi(symbol.GetAttribute("height", "1"));
    const wxString data = symbol.GetAttribute("data", "00");
    if (!holdsCells(data, std::int64_t{width} * height, table, convert.isNeeded())) return false;
    // True from here means accepted, not filled: an axis is fitted at once, another table only in
    // `fitDeferred`.
    if (width != table.width || height != table.height) return refit.convertTableLayouts(symbol);
    CellTokens tokens(data);
    for (int y = 0; y < table.height; ++y)
        for (int x = 0; x < table.width; ++x)
            table.setRawCell(x, y, convert(tokens.next()));
    return true;
}

void readTables(eMemoryMap& map, const wxXmlNode& list, int savedVersion, TableRefit& refit,
                ProjectSymbols& project, std::set<wxString>& damaged) {
    for (const wxXmlNode& symbol : XmlChildren(&list, "symbol")) {
        const wxString name = symbol.GetAttribute("name");
        eMemoryMapTblEntry* const table = map.getTable(ifDefined(name));
        if (!table) {
            wxLogStatus("Cannot find table %s in current project. Skipped.", name);
            continue;
        }
        if (readTable(*table, symbol, {name, savedVersion, map.firmwareVersion()}, refit)) {
            project.tables.insert(table->name);
        } else {
            damaged.insert(table->name);
            wxLogStatus("Table %s is damaged or has other dimensions. Default values will be used.", name);
        }
    }
}

/// A document that holds a project of this generation, or a part of one.
struct ProjectDocument {
    // These refer to nodes inside the document, which must outlive this object.
    const wxXmlNode& root;
    const wxXmlNode& variables;
    const wxXmlNode& tables;
    double version;

    // Rounded, since the product of a decimal fraction can land just below the whole number:
    // 3101.9999 would be cut to 3101 where 3102 is meant.
    int savedVersion() const { return int(std::lround(version * 1000)); }
};

Result<ProjectDocument> examine(const wxXmlDocument& document) {
    const wxXmlNode* const root = document.GetRoot();
    const wxXmlNode* const variables = findXmlChild(root, "variables");
    const wxXmlNode* const tables = findXmlChild(root, "tables");
    double version = 0;
    // The bound keeps the version times 1000 well within an int. Written as a negation, it also
    // refuses NaN, for which every comparison with `<` is false. A missing version counts as
    // 3.000.
    if (!variables || !tables ||
        (root->GetAttribute("version", "3.000").ToCDouble(&version) && !(version < 100)))
        return Failure{localizedText(Text::projectNotLoaded)};
    if (version < 3) return Failure{localizedText(Text::v2ProjectUnsupported)};
    return ProjectDocument{*root, *variables, *tables, version};
}

/// Whether the trigger angle that the project holds can be converted, tried out on a copy.
Result<bool> tryTriggerAngle(const eMemoryMap& map, const ProjectDocument& document) {
    // Mutes the messages about skipped or unreadable symbols, which the real load logs again.
    const wxLogNull quiet;
    eMemoryMap trial(map);
    // Starts from defaults as the real load does, so that a variable missing from the file has the
    // same value in both.
    trial.setDefaults();
    ProjectSymbols symbols;
    std::set<wxString> damaged;
    readVariables(trial, document.variables, document.savedVersion(), symbols, damaged);
    return convertTriggerAngle(trial, document.savedVersion());
}

/// Takes all that the document holds, converted but for the trigger angle.
LoadedProject readProject(eMemoryMap& map, const ProjectDocument& document) {
    const int savedVersion = document.savedVersion();
    map.projectVersion = float(document.version);
    map.projectFirmwareVersion = savedVersion;
    ProjectSymbols project;
    LoadedProject loaded;
    // Variables come before tables because the refit of the lambda tables reads `fuelingType` and
    // `alphaNUseMAPForAFR` from the map to choose its axes.
    readVariables(map, document.variables, savedVersion, project, loaded.damaged);
    const FileLimits limits(map);
    TableRefit refit(map, savedVersion);
    readTables(map, document.tables, savedVersion, refit, project, loaded.damaged);
    map.loadUserNames(document.root);
    // Has to wait until the whole list is read: a table may precede its axes in the file, and
    // fitting needs both their saved and their new breakpoints.
    refit.fitDeferred();
    if (eUserFunctions functions(map); functions.isBound()) loadUserFunctions(functions, document.root);
    convertProjectValues(map, savedVersion, project);
    // Asked before the overrides are cleared below, while the map still holds what the file
    // brought.
    if (isThrottleCalibrationUnderWay(map)) loaded.notice = localizedText(Text::dbwCalibrationAbandoned);
    clearThrottleOverrides(map); // whoever has saved them, no file moves the throttle
    return loaded;
}

/// Puts defaults in place of the values that the map does not allow or this edition does not show, switches
/// off what has lost its input by that, and returns the names of all.
std::set<wxString> replaceForbiddenValues(eMemoryMap& map) {
    eConfigTreeStructure tree;
    (void)tree.parseXMLFile(programPaths().projectDefinition(map.firmwareVersion()), map);
    std::set<wxString> names;
    for (eMemoryMapEntry& variable : map.variables()) {
        // Kept from before the check, so that the comparison at the end catches a change by either
        // step. With default 2, a forbidden 7 that becomes 2 is named; a 2 from the start is not,
        // even if this edition hides the setting.
        const int raw = variable.getRawValue();
        variable.checkValueInRange();
        if (raw != variable.defaultValue && tree.isOfOtherEdition(variable.name)) variable.setDefault();
        if (variable.getRawValue() != raw) names.insert(variable.name);
    }
    return switchOffWithout(map, std::move(names));
}

bool holdsCellsOf(const eMemoryMapTblEntry& table, const wxString& data) {
    CellTokens tokens(data);
    for (int y = 0; y < table.height; ++y)
        for (int x = 0; x < table.width; ++x)
            if (tokens.nextCell() != table.getRawCell(x, y)) return false;
    // A surplus cell counts as a difference: 5, 5, 5 does not match a 2 × 1 table that holds 5 and
    // 5.
    return tokens.atEnd();
}

/// The settings that only the project's newer firmware has, but for those with their defaults.
std::set<wxString> newerSettings(const eMemoryMap& map, const ProjectDocument& document) {
    const int savedVersion = document.savedVersion();
    std::vector<std::pair<wxString, wxString>> unknown;
    if (savedVersion <= map.firmwareVersion()) return {};
    for (const wxXmlNode& symbol : XmlChildren(&document.variables, "symbol"))
        if (const wxString name = symbol.GetAttribute("name"); !map.getVariable(ifDefined(name)))
            unknown.emplace_back(name, symbol.GetAttribute("value"));
    for (const wxXmlNode& symbol : XmlChildren(&document.tables, "symbol"))
        if (const wxString name = symbol.GetAttribute("name"); !map.getTable(ifDefined(name)))
            unknown.emplace_back(name, symbol.GetAttribute("data"));
    // Spares the parsing of a second definition when the map knows every symbol.
    if (unknown.empty()) return {};

    eMemoryMap newer(eMemoryMap::Use::scratch);
    const bool isKnown(newer.parseXMLFile(programPaths().projectDefinition(savedVersion), savedVersion));
    const auto isDefault = [&](const wxString& name, const wxString& value) {
        const eMemoryMapEntry* const variable = newer.getVariable(ifDefined(name));
        const eMemoryMapTblEntry* const table = newer.getTable(ifDefined(name));
        // A name that even the newer definition lacks is passed over if that definition could be
        // read. If it could not, `isKnown` is false and each unknown name is reported.
        return variable ? variableText(*variable) == value : table ? holdsCellsOf(*table, value) : isKnown;
    };
    std::set<wxString> names;
    for (const auto& [name, value] : unknown)
        if (!isDefault(name, value)) names.insert(name);
    return names;
}

} // namespace

Result<LoadedProject> loadProjectValues(eMemoryMap& map, const wxXmlDocument& document) {
    // Everything that refuses the project comes before the first change.
    const auto project = examine(document);
    if (!project) return Failure{project.error()};
    if (const auto angle = tryTriggerAngle(map, *project); !angle) return Failure{angle.error()};

    map.setDefaults();
    LoadedProject loaded = readProject(map, *project);
    // Done on the real map only now, as `readProject` leaves the angle as saved. The notice is
    // added behind one about the throttle, with a blank line between.
    if (const auto converted = convertTriggerAngle(map, project->savedVersion()); converted && *converted)
        loaded.notice +=
            (loaded.notice.empty() ? "" : "\n\n") + triggerAngleNotice(map, project->savedVersion());
    // Runs after the angle's conversion, so that the converted value is checked against the map's
    // limits as well.
    loaded.lacking = replaceForbiddenValues(map);
    loaded.lacking.merge(newerSettings(map, *project));
    if (project->savedVersion() > map.firmwareVersion())
        if (eLogMap channels; channels.parseXMLFile(programPaths().liveDefinition(map.firmwareVersion())))
            loaded.lacking.merge(missingChannels(map, channels));
    return loaded;
}

Result<LoadedProject> loadPartialProject(eMemoryMap& map, const wxXmlDocument& document) {
    const auto part = examine(document);
    if (!part) return Failure{part.error()};
    if (const wxXmlNode* const context = findXmlChild(&part->root, "context")) {
        // Thrown away afterwards: context settings count neither as symbols of the part nor as
        // damaged entries. They are read first, so the part's own variables win where both name
        // one.
        ProjectSymbols symbols;
        std::set<wxString> damaged;
        readVariables(map, *context, part->savedVersion(), symbols, damaged);
    }
    LoadedProject loaded = readProject(map, *part);
    loaded.lacking = replaceForbiddenValues(map);
    loaded.lacking.merge(newerSettings(map, *part));
    return loaded;
}

wxString triggerAngleNotice(const eMemoryMap& map, int savedVersion) {
    // A file saved as 3100 on a map of 3200 gets the first text, one saved as 3300 the second.
    return localizedText(savedVersion < map.firmwareVersion() ? Text::renixTriggerAngleRaised
                                                              : Text::renixTriggerAngleLowered);
}

Result<LoadedProject> tryProjectValues(const wxXmlDocument& document, int firmwareVersion,
                                       eMemoryMap& trial) {
    const wxString path = programPaths().projectDefinition(firmwareVersion);
    const auto definition = trial.parseXMLFile(path, firmwareVersion);
    if (!definition) {
        // The precise reason goes to the log before `quiet` mutes it; the caller gets the general
        // message.
        wxLogStatus("%s", definition.error());
        return Failure{localizedText(Text::definitionUnavailable)};
    }
    const wxLogNull quiet;
    auto loaded = loadProjectValues(trial, document);
    eConfigTreeStructure tree;
    // Faults stay empty too when the tree cannot be parsed, so an empty list does not prove that
    // there are none.
    if (loaded && tree.parseXMLFile(path, trial)) loaded->faults = findFaults(trial, tree);
    return loaded;
}

std::vector<wxString> placesOfEntries(const std::set<wxString>& names) {
    eMemoryMap newest(eMemoryMap::Use::scratch); // has the settings of all firmware
    eConfigTreeStructure tree;
    const wxString definition = programPaths().projectDefinition(newestFirmwareVersion);
    // If the definition cannot be read, the scratch map offers no tables and names fall back to
    // themselves below.
    if (newest.parseXMLFile(definition, newestFirmwareVersion)) (void)tree.parseXMLFile(definition, newest);
    std::vector<wxString> places;
    for (const wxString& name : names) {
        const eMemoryMapTblEntry* const table = newest.getTable(ifDefined(name));
        // One place for each name, in the set's order, so results can be matched to names by
        // position.
        places.push_back(table ? tablePath(*table, newest, tree, "/")
                               : tree.findVariablePath(name).value_or(name));
    }
    return places;
}

wxString listOfEntries(const std::set<wxString>& names) {
    return listOfNames(placesOfEntries(names));
}
