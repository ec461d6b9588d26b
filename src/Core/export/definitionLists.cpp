#include "Core/export/definitionLists.h"

#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"

namespace {

enum Cell { name, storage, type, unit, size, divider, offset, rawValue, value, defaultValue, min, max };

wxString whole(int number) {
    return wxString::Format("%d", number);
}

wxString decimal(float number) {
    return wxString::Format("%.2f", number);
}

/// The other lists differ from this one in a few columns and cells.
std::vector<DefinitionList::Column> variableColumns() {
    return {{"name", 120},  {"storage", 65}, {"type", 60},    {"unit", 45},    {"size", 30}, {"divider", 30},
            {"offset", 45}, {"value i", 50}, {"value f", 50}, {"default", 50}, {"min", 50},  {"max", 50}};
}

std::vector<wxString> cellsOf(const eMemoryMapEntry& entry) {
    return {entry.name,
            entry.getStorageName(),
            entry.getType(),
            entry.getUnitText(),
            whole(entry.getStorageSize()),
            decimal(entry.divider),
            whole(entry.byteOffset),
            whole(entry.getRawValue()),
            decimal(entry.getValue()),
            whole(entry.defaultValue),
            whole(entry.min),
            whole(entry.max)};
}

} // namespace

DefinitionList listVariables(const eMemoryMap& map) {
    DefinitionList list{variableColumns()};
    for (const eMemoryMapEntry& variable : map.variables())
        list.rows.push_back({cellsOf(variable)});
    return list;
}

DefinitionList listTables(const eMemoryMap& map) {
    DefinitionList list{variableColumns()};
    list.columns[storage].width = 45;
    list.columns[size].width = list.columns[divider].width = 40;
    list.columns[type].width = list.columns[defaultValue].width = 0;
    list.columns[rawValue] = list.columns[value] = {"", 0};
    list.columns.insert(list.columns.end(), {{"width", 45}, {"height", 50}});
    for (const eMemoryMapTblEntry& table : map.tables()) {
        std::vector<wxString> cells = cellsOf(table);
        cells[type] = cells[rawValue] = cells[value] = "";
        cells[size] = whole(table.getByteSize());
        cells.insert(cells.end(), {whole(table.width), whole(table.height)});
        list.rows.push_back({cells});
    }
    return list;
}

DefinitionList listStructures(const eMemoryMap& map) {
    DefinitionList list{variableColumns()};
    list.columns[offset].width = list.columns[rawValue].width = list.columns[value].width = 0;
    for (const eMemoryMapStructure& structure : map.structures()) {
        list.rows.push_back(
            {.cells = {structure.name, "", "", "", whole(structure.size)}, .isHeading = true});
        for (const eMemoryMapEntry& member : structure.members) {
            std::vector<wxString> cells = cellsOf(member);
            cells[name].Prepend("  ");
            cells[offset] = cells[rawValue] = cells[value] = "-";
            list.rows.push_back({cells});
        }
    }
    return list;
}

DefinitionList listChannels(const eLogMap& map) {
    DefinitionList list{variableColumns()};
    list.columns[defaultValue].heading = "GUID";
    for (int index = 0; const eLogMapEntry& channel : map.channels()) {
        std::vector<wxString> cells = cellsOf(channel);
        cells[rawValue] = channel.groups.empty() ? wxString() : channel.groups.front().group;
        cells[value] = whole(index++);
        cells[defaultValue] = whole(channel.guid);
        cells.resize(min);
        list.rows.push_back({cells});
    }
    return list;
}
