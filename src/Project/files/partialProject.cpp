/*
 * Writes a selection of variables, tables and user functions as project XML, and widens a
 * selection by the axes its tables need. Names are turned into definition indexes before the
 * shared XML writers get them. For an export with axes, addAxes has to run on the selection before
 * it is written.
 */
#include "Project/files/partialProject.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisUsers.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "Project/files/projectXml.h"

#include <wx/mstream.h>

namespace {

// The set sorts the indexes, which gives the definition order whatever the order of the names.
std::set<int> indexesOf(const std::set<wxString>& variables, const eMemoryMap& map) {
    std::set<int> indexes;
    for (const wxString& name : variables)
        indexes.insert(map.findVariableIndex(ifDefined(name)));
    return indexes;
}

} // namespace

bool writePartialProject(const eMemoryMap& map, const ProjectSelection& selection, wxOutputStream& stream) {
    std::set<int> tables;
    for (const wxString& name : selection.tables)
        tables.insert(map.findTableIndex(name));
    tables.erase(map.findTableIndex("userFunctions")); // the functions stand in an element of their own

    wxXmlDocument document;
    wxXmlNode& root = startProjectDocument(map, document, indexesOf(selection.variables, map), tables);
    if (!selection.context.empty())
        writeVariablesXml(map, *addXmlChild(&root, "context"), indexesOf(selection.context, map));
    writeUserFunctionsXml(map, root, selection.functions);
    return writeXml(document, stream);
}

Result<void> writePartialProjectFile(const eMemoryMap& map, const ProjectSelection& selection,
                                     const wxString& path) {
    // The text is completed in memory first, so a failure while writing the XML leaves the file at
    // the path untouched.
    wxMemoryOutputStream text;
    if (writePartialProject(map, selection, text)) {
        const void* const bytes = text.GetOutputStreamBuffer()->GetBufferStart();
        if (writePackageFile(path, {static_cast<const std::uint8_t*>(bytes), std::size_t(text.GetLength())}))
            return {};
    }
    return Failure{localizedText(Text::selectedDataNotExported, path)};
}

void addAxisTables(eMemoryMap& map, const eConfigTreeStructure& tree, std::set<wxString>& tables,
                   const std::set<wxString>& offered) {
    // A work list that starts with all the tables given. If a table lies over X and X over Y, the
    // table brings in X, and X then brings in Y. A table is queued again only when the insertion
    // was new, so shared or circular axes end the loop, too.
    std::vector<wxString> unseen(tables.begin(), tables.end());
    while (!unseen.empty()) {
        const TableAxes axes = axesOf(unseen.back(), map, tree);
        unseen.pop_back();
        for (const eMemoryMapTblEntry* axis : {axes.x, axes.y})
            if (axis && offered.contains(axis->name) && tables.insert(axis->name).second)
                unseen.push_back(axis->name);
    }
}

void addAxes(eMemoryMap& map, const eConfigTreeStructure& tree, ProjectSelection& selection) {
    std::set<wxString> all;
    for (const eMemoryMapTblEntry& table : map.tables())
        all.insert(table.name);
    // The axis tables come first, so that the loop below also collects the context of the tables
    // just added.
    addAxisTables(map, tree, selection.tables, all);
    for (const eParamBlock* node : tree.collectTableNodes())
        if (selection.tables.contains(node->variable)) selection.context.merge(axisVariables(*node));
}
