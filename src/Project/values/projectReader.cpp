#include "Project/values/projectReader.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisSources.h"
#include "Application/userLogic/userFunctions.h"
#include "Application/userLogic/userFunctionsXml.h"
#include "Foundation/files/programPaths.h"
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

void readVariables(eMemoryMap& map, const wxXmlNode& list, int savedVersion, ProjectSymbols& project) {
    for (const wxXmlNode& symbol : XmlChildren(&list, "symbol")) {
        const wxString name = symbol.GetAttribute("name");
        const wxString value = symbol.GetAttribute("value", "0");
        eMemoryMapEntry* const variable = map.getVariable(name);
        bool* const retired = name == "dbwEnable"   ? &project.dbwEnable
                              : name == "dbwBMWITB" ? &project.dbwBMWITB
                                                    : nullptr;
        if (!variable && retired) {
            *retired = decimalInteger(value).value_or(0) != 0;
        } else if (!variable) {
            wxLogStatus("Cannot find symbol %s in current project. Skipped.", name);
        } else if (isDevicePassword(*variable)) {
            continue;
        } else if (setVariableText(*variable, value)) {
            project.variables.insert(variable->name);
            const NumberConversion convert(variable->name, savedVersion, map.firmwareVersion());
            if (convert.isNeeded()) variable->setRawValue(convert(decimalInteger(value).value_or(0)));
        } else {
            wxLogStatus("Cannot parse value for symbol %s. Default value will be assigned.", name);
            variable->setDefault();
        }
    }
}

void readTables(eMemoryMap& map, const wxXmlNode& list, int savedVersion, TableRefit& refit,
                ProjectSymbols& project) {
    for (const wxXmlNode& symbol : XmlChildren(&list, "symbol")) {
        const wxString name = symbol.GetAttribute("name");
        eMemoryMapTblEntry* const table = map.getTable(name);
        if (!table) {
            wxLogStatus("Cannot find table %s in current project. Skipped.", name);
            continue;
        }
        if (wxAtoi(symbol.GetAttribute("width", "8")) != table->width ||
            wxAtoi(symbol.GetAttribute("height", "1")) != table->height) {
            const bool isFitted = refit.convertTableLayouts(symbol);
            if (isFitted) project.tables.insert(table->name);
            if (!isFitted) wxLogStatus("Table %s has other dimensions. Default values will be used.", name);
            continue;
        }
        project.tables.insert(table->name);
        const NumberConversion convert(name, savedVersion, map.firmwareVersion());
        CellTokens tokens(symbol.GetAttribute("data", "00"));
        for (int y = 0; y < table->height; ++y)
            for (int x = 0; x < table->width; ++x)
                table->setRawCell(x, y, convert(tokens.next()));
    }
}

/// Whether the trigger angle that the project holds can be converted, tried out on a copy.
Result<bool> tryTriggerAngle(const eMemoryMap& map, const wxXmlNode& variables, int savedVersion) {
    const wxLogNull quiet;
    eMemoryMap trial(map);
    trial.setDefaults();
    ProjectSymbols unused;
    readVariables(trial, variables, savedVersion, unused);
    return convertTriggerAngle(trial, savedVersion);
}

} // namespace

Result<LoadedProject> loadProjectValues(eMemoryMap& map, const wxXmlDocument& document,
                                        const wxString& displayName) {
    // Everything that refuses the project comes before the first change.
    const wxXmlNode* const root = document.GetRoot();
    const wxXmlNode* const variables = findXmlChild(root, "variables");
    const wxXmlNode* const tables = findXmlChild(root, "tables");
    double version = 0;
    if (!variables || !tables ||
        (root->GetAttribute("version", "3.000").ToCDouble(&version) && !(version < 100)))
        return Failure{localizedText(Text::projectNotLoaded)};
    if (version < 3) return Failure{localizedText(Text::v2ProjectUnsupported)};
    const int savedVersion = int(std::lround(version * 1000));
    if (const auto angle = tryTriggerAngle(map, *variables, savedVersion); !angle)
        return Failure{angle.error()};

    map.setDefaults();
    map.projectVersion = float(version);
    map.projectFirmwareVersion = savedVersion;
    ProjectSymbols project;
    readVariables(map, *variables, savedVersion, project);
    widenCustomAxes(map);
    TableRefit refit(map, savedVersion);
    readTables(map, *tables, savedVersion, refit, project);
    map.loadUserNames(*root);
    refit.fitDeferred();
    if (eUserFunctions functions(map); functions.isBound()) loadUserFunctions(functions, *root);

    convertProjectValues(map, savedVersion, project);
    const auto raised = convertTriggerAngle(map, savedVersion);
    for (eMemoryMapEntry& variable : map.variables())
        variable.checkValueInRange();
    if (!displayName.empty()) map.projectTitle = projectTitleFor(displayName, version);
    return LoadedProject{.triggerAngleRaised = raised && *raised};
}

Result<void> tryProjectValues(const wxXmlDocument& document, int firmwareVersion) {
    eMemoryMap trial(eMemoryMap::Use::scratch);
    const auto definition =
        trial.parseXMLFile(programPaths().projectDefinition(firmwareVersion), firmwareVersion);
    if (!definition) {
        wxLogStatus("%s", definition.error());
        return Failure{localizedText(Text::definitionUnavailable)};
    }
    if (const auto loaded = loadProjectValues(trial, document); !loaded) return Failure{loaded.error()};
    return {};
}

wxString projectTitleFor(const wxString& name, double version) {
    return wxString::Format("%s  FV: %.3f", name, version);
}
