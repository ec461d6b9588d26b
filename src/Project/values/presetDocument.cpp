#include "Project/values/presetDocument.h"

#include "Application/memoryMap/ecuWriter.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/memoryMapWatcher.h"
#include "Application/tables/axisSources.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/localizedTexts.h"
#include "Project/values/cellTokens.h"
#include "Project/values/variableText.h"

#include <wx/crt.h>
#include <wx/log.h>

#include <algorithm>

namespace {

/// Sends what a preset changed, as far as an ECU is connected.
class PresetSender {
public:
    explicit PresetSender(eMemoryMap& map) : m_ecu(map.ecu && map.ecu->isConnected() ? map.ecu : nullptr) {}

    void sendVariable(const eMemoryMapEntry& variable) {
        if (m_ecu) note(variable, m_ecu->writeVariables(variable.byteOffset, variable.getStorageSize()));
    }
    void sendTable(const eMemoryMapTblEntry& table) {
        if (m_ecu) note(table, m_ecu->writeTables(table.byteOffset, table.getByteSize()));
    }

    Result<void> result() const {
        if (m_sentAll) return {};
        return Failure{localizedText(345)};
    }

private:
    void note(const eMemoryMapEntry& entry, bool sent) {
        if (!sent) wxLogStatus("Preset: the ECU did not take %s.", entry.name);
        m_sentAll &= sent;
    }

    EcuWriter* m_ecu;
    bool m_sentAll = true;
};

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

Result<void> loadXmlVariables(eMemoryMap& map, const wxXmlDocument& document) {
    PresetSender sender(map);
    for (const wxXmlNode& symbol : XmlChildren(findXmlChild(document.GetRoot(), "variables"), "symbol")) {
        const wxString name = symbol.GetAttribute("name");
        eMemoryMapEntry* const variable = name == "comment" ? nullptr : map.getVariable(name);
        if (!variable) continue;
        if (!map.isScratch()) map.undo.addOperation("Change value of  " + variable->name);
        setVariableText(*variable, symbol.GetAttribute("value", "0"));
        sender.sendVariable(*variable);
    }
    return sender.result();
}

Result<void> loadXmlTables(eMemoryMap& map, const wxXmlDocument& document) {
    const wxXmlNode* const tables = findXmlChild(document.GetRoot(), "tables");
    if (!tables) return Failure{localizedText(177)};
    widenCustomAxes(map);
    PresetSender sender(map);
    for (const wxXmlNode& symbol : XmlChildren(tables, "symbol")) {
        eMemoryMapTblEntry* const table = map.getTable(symbol.GetAttribute("name"));
        const int width = wxAtoi(symbol.GetAttribute("width", "00"));
        const int height = wxAtoi(symbol.GetAttribute("height", "00"));
        if (!table || width < 1 || height < 1) continue;
        if (map.watcher) map.watcher->tableReplaced(*table);
        fillTable(*table, symbol.GetAttribute("data", "00"), width, height);
        sender.sendTable(*table);
    }
    return sender.result();
}
