#include "Core/export/sourceExport.h"

#include "Application/memoryMap/memoryMap.h"
#include "Core/export/sourceText.h"

#include <tuple>

namespace {

std::size_t longestName(const auto& entries) {
    std::size_t longest = 0;
    for (const eMemoryMapEntry& entry : entries)
        longest = std::max(longest, entry.name.length());
    return longest;
}

int wholeDivider(const eMemoryMapEntry& entry) {
    return static_cast<int>(entry.divider);
}

wxString listConstants(const ValueList& list) {
    std::vector<ListConstant> constants;
    for (const ValueListItem& item : list.items)
        constants.push_back({identifierForName(list.name, item.text(), false), item.value});
    std::ranges::stable_sort(constants, {}, &ListConstant::value);
    return defineLines(constants, "%-5d") + '\n';
}

wxString structureTypedef(const eMemoryMapStructure& structure) {
    wxString text = "\ntypedef struct\n{\n";
    for (const eMemoryMapEntry& member : structure.members)
        text += wxString::Format("\t %s \t %s; // div=%d default=%d min=%d max=%d \n", cTypeOf(member),
                                 asIdentifier(member.name), wholeDivider(member), member.defaultValue,
                                 member.min, member.max);
    return text + "} " + asIdentifier(structure.name) + ";\n\n";
}

std::vector<const eMemoryMapEntry*> inLayoutOrder(std::span<const eMemoryMapEntry> variables) {
    std::vector<const eMemoryMapEntry*> ordered;
    for (const eMemoryMapEntry& variable : variables)
        ordered.push_back(&variable);
    std::ranges::stable_sort(ordered, {}, [](const eMemoryMapEntry* variable) {
        return std::tuple(variable->byteOffset, variable->bitPosition);
    });
    return ordered;
}

wxString variableLines(const eMemoryMapEntry& variable, std::size_t commentColumn) {
    const wxString type = variable.bitWidth() == 1 ? "bool" : cTypeOf(variable);
    wxString text = padded(memberDeclaration(variable, type, variable.name), commentColumn);
    text += wxString::Format("// div=%-3d  default=%-5d  min=%-5d  max=%-5d", wholeDivider(variable),
                             variable.defaultValue, variable.min, variable.max);
    if (!variable.isString()) text += "  " + inComment(variable.listName());
    return text + '\n' + fillerLine(variable);
}

wxString variablesHeader(const eMemoryMap& map) {
    wxString text = "#ifndef __VARIABLESSTRUCTS__H__\n#define __VARIABLESSTRUCTS__H__\n\n";
    text << "#define EXPORTED_FILE_VERSION  " << exportedVersion << "\n\n";
    for (const ValueList* list : exportedLists(map.variables()))
        text += listConstants(*list);
    for (const eMemoryMapStructure& structure : map.structures())
        text += structureTypedef(structure);

    text += "\ntypedef struct\n{\n";
    const std::size_t commentColumn = longestName(map.variables()) + 30;
    for (const eMemoryMapEntry* variable : inLayoutOrder(map.variables()))
        text += variableLines(*variable, commentColumn);
    text << "    ubyte  reserved[" << map.variableSize() - map.usedVariableBytes() << "]; \n"
         << "} eVariables;\n\n"
         << "_Static_assert(sizeof(eVariables) == " << map.variableSize() << ", \"WRONG\");\n"
         << "_Static_assert((sizeof(eVariables) % 16) == 0, "
            "\"WRONG eVariables size.Must be multiplication of 16\");\n"
         << "\n#endif\t//__VARIABLESSTRUCTS__H__";
    return text;
}

wxString tableLine(const eMemoryMapTblEntry& table, std::size_t commentColumn) {
    const int elements = table.storage() == Storage::u12 ? table.getByteSize() : table.cellCount();
    const bool hasRows = table.height >= 2;
    wxString text =
        padded(wxString::Format("\t %-10s \t %s[%2d]; ", cTypeOf(table), asIdentifier(table.name), elements),
               commentColumn);
    text += wxString::Format("%-10s//[%02d]", " ", table.width);
    text += hasRows ? wxString::Format("x[%02d]\t", table.height) : wxString(" \t\t");
    text += wxString::Format(" min=%-5d    max=%-5d   logDep = %-20s ", table.min, table.max,
                             inComment(table.logdep));
    if (!table.isAxis) {
        text += wxString::Format("  xBins = %-16s", inComment(table.xBins));
        if (table.storage() == Storage::sword && elements > 32) text += " check if there is a need for OPT";
        if (hasRows) text += wxString::Format("  yBins = %-16s", inComment(table.yBins));
    }
    return text + '\n';
}

wxString tablesHeader(const eMemoryMap& map) {
    wxString text = "#ifndef __TABLESSTRUCTS__H__\n#define __TABLESSTRUCTS__H__\n\n\ntypedef struct\n{\n";
    const std::size_t commentColumn = longestName(map.tables()) + 20;
    for (const eMemoryMapTblEntry& table : map.tables())
        text += tableLine(table, commentColumn);
    text << "\t ubyte  reserved[" << map.tablesSize() - map.getTablesUsedSize() << "];\n"
         << "} eTables;\n\n"
         << "_Static_assert((sizeof(eTables) % 16) == 0, \"WRONG Tables size!\");\n"
         << "#endif\t//__TABLESSTRUCTS__H__";
    return text;
}

} // namespace

GeneratedFiles buildCMemoryMap(const eMemoryMap& map) {
    return {{.folder = ExportFolder::firmwareInclude,
             .name = "variablesStructs.h",
             .text = variablesHeader(map),
             .step = "eMemoryMap::buildCMemoryMap",
             .nameInLog = "variables.h"},
            {.folder = ExportFolder::firmwareInclude,
             .name = "tablesStructs.h",
             .text = tablesHeader(map),
             .step = "eMemoryMap::buildCMemoryMap",
             .nameInLog = "tables.h",
             .needs = "variablesStructs.h"}};
}

GeneratedFiles exportLanguageData() {
    return {{ExportFolder::firmwareInclude, "languageData.cvs", "English text \n",
             "eMemoryMap::exportLanguageData"}};
}
