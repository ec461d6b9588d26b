#include "Project/values/presetDocument.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/memoryMapWatcher.h"
#include "Application/tables/axisSources.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/values/cellTokens.h"
#include "Project/values/variableText.h"

#include <wx/crt.h>

#include <algorithm>

namespace {

/// Continues the saved cells to the right and downwards, and passes over those that the table lacks.
void fillTable(eMemoryMapTblEntry& table, const wxString& data, int savedWidth, int savedHeight) {
    CellTokens tokens(data);
    for (int y = 0; y < table.height; ++y) {
        for (int x = 0; x < table.width; ++x) {
            if (y >= savedHeight)
                table.setRawCell(x, y, table.getRawCell(x, savedHeight - 1));
            else if (x >= savedWidth)
                table.setRawCell(x, y, table.getRawCell(x - 1, y) + table.isAxis);
            else
                table.setRawCell(x, y, tokens.next());
        }
        for (int x = table.width; x < savedWidth && !tokens.atEnd(); ++x)
            tokens.next();
    }
}

} // namespace

std::unique_ptr<wxXmlDocument> openPresetDocument(const wxString& path) {
    for (const wxString& file : {path, path + "b"})
        if (auto document = loadXmlFile(file); document && findXmlChild(document->GetRoot(), "variables"))
            return document;
    return nullptr;
}

Result<void> loadXmlVariables(eMemoryMap& map, const wxXmlDocument& document) {
    Result<void> sent;
    for (const wxXmlNode& symbol : XmlChildren(findXmlChild(document.GetRoot(), "variables"), "symbol")) {
        const wxString name = symbol.GetAttribute("name");
        eMemoryMapEntry* const variable = name == "comment" ? nullptr : map.getVariable(name);
        if (!variable) continue;
        sent &= editMap(map, noUndoStep, [&](EcuSender& ecu) {
            setVariableText(*variable, symbol.GetAttribute("value", "0"));
            ecu.sendVariable(*variable);
        });
    }
    return sent;
}

Result<void> loadXmlTables(eMemoryMap& map, const wxXmlDocument& document) {
    const wxXmlNode* const tables = findXmlChild(document.GetRoot(), "tables");
    if (!tables) return Failure{localizedText(Text::projectNotLoaded)};
    widenCustomAxes(map);
    return editMap(map, noUndoStep, [&](EcuSender& ecu) {
        for (const wxXmlNode& symbol : XmlChildren(tables, "symbol")) {
            eMemoryMapTblEntry* const table = map.getTable(symbol.GetAttribute("name"));
            const int width = wxAtoi(symbol.GetAttribute("width", "00"));
            const int height = wxAtoi(symbol.GetAttribute("height", "00"));
            if (!table || width < 1 || height < 1) continue;
            if (map.watcher) map.watcher->tableReplaced(*table);
            fillTable(*table, symbol.GetAttribute("data", "00"), width, height);
            ecu.sendTable(*table);
        }
    });
}
