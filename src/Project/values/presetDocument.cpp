/*
 * Finds a preset's XML under either of two names and writes its variables and tables into a map.
 * Both loads go through `editMap` without an undo step, and hand what they change to the ECU
 * sender. Variables are edited one by one, while tables are collected and checked first and then
 * written in a single edit.
 */
#include "Project/values/presetDocument.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisSources.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/values/cellTokens.h"
#include "Project/values/projectReader.h"
#include "Project/values/variableText.h"

#include <wx/crt.h>

#include <algorithm>

namespace {

/// Continues the saved cells to the right and downwards, and passes over those that the table lacks.
void fillTable(eMemoryMapTblEntry& table, const wxString& data, int savedWidth, int savedHeight) {
    // Tokens come row by row in the saved width. Saved rows 1 2 and 3 4 fill a 3 × 3 table as 1 2
    // 2, 3 4 4, 3 4 4; an axis saved as 10 20 becomes 10 20 21.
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
        // Drops the saved cells to the right of the table, or the next row would start with them.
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
        if (!variable || isDevicePassword(*variable)) continue;
        // One edit for each variable: a failed one does not keep the loop from the rest.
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
    const FileLimits limits(map);
    struct Entry {
        eMemoryMapTblEntry* table;
        int width, height;
        wxString data;
    };
    std::vector<Entry> entries;
    std::set<wxString> damaged;
    for (const wxXmlNode& symbol : XmlChildren(tables, "symbol")) {
        const Entry entry{map.getTable(symbol.GetAttribute("name")),
                          wxAtoi(symbol.GetAttribute("width", "00")),
                          wxAtoi(symbol.GetAttribute("height", "00")), symbol.GetAttribute("data", "00")};
        if (!entry.table || entry.width < 1 || entry.height < 1) continue;
        // Multiplied in 64 bits, as two large dimensions from the file could overflow an int.
        if (!holdsCells(entry.data, std::int64_t{entry.width} * entry.height, *entry.table))
            damaged.insert(entry.table->name);
        entries.push_back(entry);
    }
    // Nothing is written yet, so one damaged table leaves the others untouched too.
    if (!damaged.empty()) return Failure{localizedText(Text::damagedEntriesNotTaken, listOfEntries(damaged))};

    return editMap(map, noUndoStep, [&](EcuSender& ecu) {
        for (const auto& [table, width, height, data] : entries) {
            fillTable(*table, data, width, height);
            ecu.sendTable(*table);
        }
    });
}
