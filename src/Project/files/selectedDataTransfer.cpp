#include "Project/files/selectedDataTransfer.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/tables/axisSources.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/helpers/numberParsing.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "Project/values/projectReader.h"

#include <wx/log.h>

#include <algorithm>

namespace {

std::set<wxString> readNames(const wxXmlNode& list) {
    std::set<wxString> names;
    for (const wxXmlNode& symbol : XmlChildren(&list, "symbol"))
        names.insert(symbol.GetAttribute("name"));
    return names;
}

std::set<int> readFunctions(const wxXmlNode* list) {
    std::set<int> functions;
    for (const wxXmlNode& function : XmlChildren(list, "function")) {
        const long id = attributeAsLong(&function, "id", -1);
        if (id >= 0 && id < eUserFunctionsTable::functionCount) functions.insert(static_cast<int>(id));
    }
    return functions;
}

void copyVariable(eMemoryMapEntry& target, const eMemoryMapEntry& source) {
    if (target.isString() || target.isStructure())
        target.setElementBytes(source.elementBytes());
    else
        target.setRawValue(source.getRawValue());
}

bool haveOperatorsRoom(const eUserFunctions& target, const eUserFunctions& source,
                       const std::set<int>& functions) {
    int room = target.freeOperatorCount();
    for (const int n : functions)
        room += target.operatorCount(n) - source.operatorCount(n);
    return room >= 0;
}

void copyFunctions(eUserFunctions& target, const eUserFunctions& source, const std::set<int>& functions) {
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

} // namespace

Result<std::unique_ptr<ImportSource>> readImportSource(const wxString& path, int firmwareVersion) {
    wxXmlDocument document;
    const auto read = readCryptedProject(path, document);
    const wxXmlNode* const variables = read ? findXmlChild(document.GetRoot(), "variables") : nullptr;
    const wxXmlNode* const tables = read ? findXmlChild(document.GetRoot(), "tables") : nullptr;
    if (!variables || !tables) return Failure{localizedText(Text::notAProjectOrPartialProject)};

    auto source = std::make_unique<ImportSource>();
    source->content = {.variables = readNames(*variables),
                       .tables = readNames(*tables),
                       .functions = readFunctions(findXmlChild(document.GetRoot(), "userFunctions"))};
    const auto definition =
        source->map.parseXMLFile(programPaths().projectDefinition(firmwareVersion), firmwareVersion);
    const auto loaded = definition ? loadProjectValues(source->map, document) : Failure{definition.error()};
    if (!loaded) {
        wxLogStatus("%s", loaded.error());
        return Failure{localizedText(Text::importSourceNotLoaded)};
    }
    source->loaded = *loaded;
    // Their defaults stand in the map, and nobody wants those in place of his own values.
    std::erase_if(source->content.variables, [&](const wxString& name) {
        const eMemoryMapEntry* const variable = source->map.getVariable(name);
        return variable &&
               (loaded->damaged.contains(variable->name) || loaded->outOfRange.contains(variable->name));
    });
    std::erase_if(source->content.tables,
                  [&](const wxString& name) { return loaded->damaged.contains(name); });
    return source;
}

Result<void> applySelectedData(eMemoryMap& map, ImportSource& source, const ProjectSelection& selection) {
    eUserFunctions functions(map);
    const eUserFunctions sourceFunctions(source.map);
    const bool takesFunctions = !selection.functions.empty() && functions.isBound();
    if (takesFunctions && !haveOperatorsRoom(functions, sourceFunctions, selection.functions))
        return Failure{localizedText(Text::selectedFunctionsNeedMoreOperators)};

    return editMap(map, "Import selected data", [&](EcuSender&) {
        for (const wxString& name : selection.variables) {
            eMemoryMapEntry* const target = map.getVariable(name);
            const eMemoryMapEntry* const value = source.map.getVariable(name);
            if (target && value) copyVariable(*target, *value);
        }
        selectFuelTrimAxes(map);

        std::set<wxString> tables = selection.tables;
        addAxisTables(map, tables, source.content.tables);
        for (const wxString& name : tables) {
            eMemoryMapTblEntry* const target = map.getTable(name);
            const eMemoryMapTblEntry* const values = source.map.getTable(name);
            if (target && values && target->width == values->width && target->height == values->height)
                std::ranges::copy(values->bytes(), target->bytes().begin());
        }
        if (takesFunctions) copyFunctions(functions, sourceFunctions, selection.functions);
    });
}
