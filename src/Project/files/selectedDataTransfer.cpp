/*
 * Brings chosen variables, tables and user functions from a project file into an open map.
 * readImportSource loads the file into a map of its own and lists what it offers. With that,
 * functionsLeftBehind and settingsOfReplacedFunctions find the links that a selection would cut or
 * redirect. applySelectedData tries the variables on a copy of the map and makes its checks there;
 * the open map changes after they have passed, within one edit.
 */
#include "Project/files/selectedDataTransfer.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/parameters/channelCatalogue.h"
#include "Application/tables/axisSources.h"
#include "Application/tables/axisUsers.h"
#include "Application/tables/tableSnapshot.h"
#include "Application/userLogic/operatorFields.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "Project/values/projectReader.h"
#include "Project/values/versionConversions.h"

#include <wx/log.h>

#include <algorithm>

namespace {

std::set<wxString> readNames(const wxXmlNode& list) {
    std::set<wxString> names;
    for (const wxXmlNode& symbol : XmlChildren(&list, "symbol"))
        names.insert(symbol.GetAttribute("name"));
    return names;
}

// The list is null when the file has no user functions. An id that is missing falls back to −1 and
// is skipped like one beyond the last function.
std::set<int> readFunctions(const wxXmlNode* list) {
    std::set<int> functions;
    for (const wxXmlNode& function : XmlChildren(list, "function")) {
        const long id = attributeAsLong(&function, "id", -1);
        if (id >= 0 && id < eUserFunctionsTable::functionCount) functions.insert(static_cast<int>(id));
    }
    return functions;
}

// Operators are counted over the whole selection, since the functions draw on one stock. With 2
// free, a function that grows from 3 to 7 operators lacks 2, but passes if another chosen one
// shrinks from 4 to 2: 2 − 4 + 2 = 0.
bool haveOperatorsRoom(const eUserFunctions& target, const eUserFunctions& source,
                       const std::set<int>& functions) {
    int room = target.freeOperatorCount();
    for (const int n : functions)
        room += target.operatorCount(n) - source.operatorCount(n);
    return room >= 0;
}

// Replaces these functions; haveOperatorsRoom must have agreed before, because the result of each
// insertion is ignored.
void copyFunctions(eUserFunctions& target, const eUserFunctions& source, const std::set<int>& functions) {
    // The old operators of all chosen functions go before the first new one comes. With none free,
    // a function growing from 1 to 3 could not be filled until another one, shrinking from 3 to 1,
    // has given up its own.
    for (const int n : functions)
        target.removeAllOperators(n);
    for (const int n : functions) {
        eUserFunctionRecord& function = target.function(n);
        const eUserFunctionRecord& taken = source.function(n);
        function.name = taken.name;
        function.output = taken.output;
        function.invert = taken.invert;
        function.value = taken.value;
        function.action = taken.action;
        for (int i = 0; i < source.operatorCount(n); ++i)
            (void)target.insertOperator(n, source.orGroupOf(n, i), source.operatorAt(n, i)); // there is room
    }
}

/// The user function whose result a setting picks as its input; -1 for none.
int functionHeardBy(const eMemoryMapEntry& setting) {
    const int input = selectsInput(setting) ? findSelectedChannel(ecuInputs(), setting) : -1;
    wxString number;
    // Channel names count from one, indexes from zero: "Fn 3" gives 2. Text without a number gives
    // 0 − 1, which is again the −1 for none.
    return input >= 0 && ecuInputs()[input].name.StartsWith("Fn ", &number) ? wxAtoi(number) - 1 : -1;
}

// A name that one of the two maps does not know is passed over, so a file may list more than this
// firmware has.
void copyVariables(eMemoryMap& map, const eMemoryMap& source, const std::set<wxString>& names) {
    for (const wxString& name : names) {
        eMemoryMapEntry* const target = map.getVariable(ifDefined(name));
        const eMemoryMapEntry* const value = source.getVariable(ifDefined(name));
        if (target && value) target->copyValue(*value);
    }
}

/// The number of cylinders also stands on the page of the fuel, but means nothing without a firing order.
std::set<wxString> takenVariables(const ProjectSelection& selection) {
    std::set<wxString> names = selection.variables;
    if (!names.contains("firingOrder1")) names.erase("numCylinders");
    return names;
}

/// What the numbers of a table and of its axes are.
std::vector<wxString> meaningOf(const eParamBlock& node, eMemoryMap& map) {
    // The axes follow from variables, so they are selected anew from this map's own values before
    // they are read. This changes the map that is passed in.
    selectAxesFromVariables(node, map);
    std::vector<wxString> meaning{map.getTable(node.variable)->unit()};
    const TableAxes axes = axesOf(node, map);
    // Axes enter by name and description, not by their cells: the same axis with other breakpoints
    // still means the same.
    for (const eMemoryMapTblEntry* axis : {axes.x, axes.y})
        if (axis) meaning.insert(meaning.end(), {axis->name, axis->desc});
    return meaning;
}

/// A file that does not tell may still show by its axis tables that it has the table over other ones.
bool comesWithOtherAxes(const eParamBlock& node, eMemoryMap& map, const std::set<wxString>& offered) {
    const auto isOffered = [&](const wxString& table) { return offered.contains(table); };
    const auto isOther = [&](const eMemoryMapTblEntry* axis, const std::vector<wxString>& possible) {
        // Suspicious is an axis that the map uses but the file does not offer, while it offers
        // another one that this table could have. A file without any of the possible axis tables
        // proves nothing.
        return axis && !isOffered(axis->name) && std::ranges::any_of(possible, isOffered);
    };
    const TableAxes axes = axesOf(node, map);
    return isOther(axes.x, tableClassAxes(node, map)) || isOther(axes.y, tableClassAxesForLoad(node, map));
}

/// The settings for which the cells of these tables mean one thing in the file and another one in the map.
std::set<wxString> settingsBetween(eMemoryMap& map, ImportSource& source, const eConfigTreeStructure& tree,
                                   const std::set<wxString>& tables) {
    std::set<wxString> settings;
    for (const eParamBlock* node : tree.collectTableNodes()) {
        if (!tables.contains(node->variable) || !map.getTable(node->variable)) continue;
        const bool isUnknown = comesWithOtherAxes(*node, map, source.content.tables);
        if (!isUnknown && meaningOf(*node, map) == meaningOf(*node, source.map)) continue;
        // Names the settings to bring into line: those whose raw values differ, or, when the file
        // merely hints at other axes, each one that the axes depend on.
        for (const wxString& variable : axisVariables(*node))
            if (isUnknown || map.getRawValueByName(variable) != source.map.getRawValueByName(variable))
                settings.insert(tree.variablePathText(variable));
    }
    return settings;
}

} // namespace

Result<std::unique_ptr<ImportSource>> readImportSource(const wxString& path, const eMemoryMap& project) {
    wxXmlDocument document;
    const auto read = readCryptedProject(path, document);
    const wxXmlNode* const variables = read ? findXmlChild(document.GetRoot(), "variables") : nullptr;
    const wxXmlNode* const tables = read ? findXmlChild(document.GetRoot(), "tables") : nullptr;
    // A file that could not be read and one that lacks either list end in the same message.
    if (!variables || !tables) return Failure{localizedText(Text::notAProjectOrPartialProject)};

    // The source starts from the open project, and the file is then loaded over it. What the file
    // does not hold can therefore not be told from the map; the lists in `content` tell what it
    // really offers.
    auto source = std::make_unique<ImportSource>(project);
    source->content = {.variables = readNames(*variables),
                       .tables = readNames(*tables),
                       .functions = readFunctions(findXmlChild(document.GetRoot(), "userFunctions"))};
    const auto loaded = loadPartialProject(source->map, document);
    if (!loaded) {
        wxLogStatus("%s", loaded.error());
        return Failure{localizedText(Text::importSourceNotLoaded)};
    }
    source->loaded = *loaded;
    // Their defaults stand in the map, and nobody wants those in place of his own values.
    std::erase_if(source->content.variables, [&](const wxString& name) {
        const eMemoryMapEntry* const variable = source->map.getVariable(ifDefined(name));
        // A name that the map does not know stays in the list; copyVariables skips it later.
        return variable &&
               (loaded->damaged.contains(variable->name) || loaded->lacking.contains(variable->name));
    });
    std::erase_if(source->content.tables,
                  [&](const wxString& name) { return loaded->damaged.contains(name); });
    return source;
}

// Returns the functions, counted from zero, that the selection reads without taking them along. It
// looks one step far: if chosen function 2 reads 5, and 5 reads 7, then 5 is reported, but 7 is
// not unless something chosen reads it, too.
std::set<int> functionsLeftBehind(ImportSource& source, const ProjectSelection& selection,
                                  const eLogMap& channels) {
    const eUserFunctions functions(source.map);
    std::set<int> others;
    if (!functions.isBound()) return others;
    for (int read = 0; read < eUserFunctionsTable::functionCount; ++read) {
        // Channel names count from one, so function 0 is looked up as "fn1". Operators hold
        // channel ids, which are turned into indexes below before the two are compared.
        const int channel = channels.findChannelIndex(wxString::Format("fn%d", read + 1));
        if (channel == noChannel) continue;
        for (const int n : selection.functions)
            for (int i = 0; i < functions.operatorCount(n); ++i)
                for (const int id : channelsOf(functions.operatorAt(n, i)))
                    if (channels.getChannelIndex(id) == channel) others.insert(read);
    }
    for (const wxString& name : selection.variables)
        if (const eMemoryMapEntry* const setting = source.map.getVariable(ifDefined(name)))
            if (const int read = functionHeardBy(*setting); read >= 0) others.insert(read);
    // Chosen functions are removed at the end, so they may read each other without being reported.
    std::erase_if(others, [&](int read) { return selection.functions.contains(read); });
    return others;
}

// The reverse question: settings that keep their values in the open map, but pick the result of a
// function that the import replaces. They would then follow another function under the same
// number.
std::set<wxString> settingsOfReplacedFunctions(const eMemoryMap& map, const ProjectSelection& selection) {
    std::set<wxString> names;
    for (const eMemoryMapEntry& setting : map.variables())
        if (!selection.variables.contains(setting.name) &&
            selection.functions.contains(functionHeardBy(setting)))
            names.insert(setting.name);
    return names;
}

Result<wxString> applySelectedData(eMemoryMap& map, const eConfigTreeStructure& tree, ImportSource& source,
                                   const ProjectSelection& selection) {
    eUserFunctions functions(map);
    const eUserFunctions sourceFunctions(source.map);
    // When the open map has no usable function table, chosen functions are passed over and the
    // rest is still imported.
    const bool takesFunctions = !selection.functions.empty() && functions.isBound();
    if (takesFunctions && !haveOperatorsRoom(functions, sourceFunctions, selection.functions))
        return Failure{localizedText(Text::selectedFunctionsNeedMoreOperators)};

    // A trial copy: the variables are taken and the trigger angle is converted here first, so a
    // refusal returns with the open map as it was.
    eMemoryMap planned(map);
    const std::set<wxString> variables = takenVariables(selection);
    copyVariables(planned, source.map, variables);
    const int savedVersion = source.map.projectFirmwareVersion;
    const bool takesAngle = selection.variables.contains("triggerAngle");
    // The conversion needs the version that the file was saved with. Its value tells whether the
    // user gets a notice at the end; an error stops the import.
    const Result<bool> angle = takesAngle ? convertTriggerAngle(planned, savedVersion) : false;
    if (!angle) return Failure{angle.error()};
    // Compared with the planned map, not the open one: a table passes when the settings that
    // decide its axes are imported together with it.
    const auto settings = settingsBetween(planned, source, tree, selection.tables);
    if (!settings.empty()) return Failure{localizedText(Text::tablesMeanOther, listOfEntries(settings))};

    (void)editMap(map, "Import selected data", [&](EcuSender& ecu) { // sends nothing, so nothing can fail
        ecu.leaveToCaller();
        // Copied from the plan instead of the source, since the plan holds the converted trigger
        // angle.
        copyVariables(map, planned, variables);
        for (const wxString& name : variables)
            if (const eMemoryMapEntry* const variable = map.getVariable(ifDefined(name)))
                ecu.sendVariable(*variable);

        // A copy of its own, because axis tables are added to what the user has chosen.
        std::set<wxString> tables = selection.tables;
        addAxisTables(map, tree, tables, source.content.tables);
        // Has to follow the copying of the variables, from which the axes are selected, and
        // precede the filling below, which asks for these axes.
        for (const eParamBlock* node : tree.collectTableNodes())
            if (tables.contains(node->variable)) selectAxesFromVariables(*node, map); // as in the source
        const FileLimits limits(map);
        // Axis tables are filled in a first round. The other tables are filled over the axes of
        // the open map, which must hold their new values by then.
        for (const bool areAxes : {true, false})
            for (const wxString& name : tables) {
                eMemoryMapTblEntry* const table = map.getTable(ifDefined(name));
                if (!table || table->isAxis != areAxes) continue;
                fillTable(*table, axesOf(name, map, tree),
                          takeSnapshot(*source.map.getTable(name), axesOf(name, source.map, tree)), tree);
                ecu.sendTable(*table);
            }
        if (takesFunctions) copyFunctions(functions, sourceFunctions, selection.functions);
    });
    // An empty text means success with nothing to tell.
    return *angle ? triggerAngleNotice(map, savedVersion) : wxString();
}
