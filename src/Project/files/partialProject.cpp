#include "Project/files/partialProject.h"

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "Project/files/projectXml.h"

#include <wx/mstream.h>

bool writePartialProject(const eMemoryMap& map, const ProjectSelection& selection, wxOutputStream& stream) {
    std::set<int> variables, tables;
    for (const wxString& name : selection.variables)
        variables.insert(map.findVariableIndex(name));
    for (const wxString& name : selection.tables)
        tables.insert(map.findTableIndex(name));
    tables.erase(map.findTableIndex("userFunctions")); // the functions stand in an element of their own

    wxXmlDocument document;
    wxXmlNode& root = startProjectDocument(map, document, variables, tables);
    writeUserFunctionsXml(map, root, selection.functions);
    return writeXml(document, stream);
}

Result<void> writePartialProjectFile(const eMemoryMap& map, const ProjectSelection& selection,
                                     const wxString& path) {
    wxMemoryOutputStream text;
    if (writePartialProject(map, selection, text)) {
        const void* const bytes = text.GetOutputStreamBuffer()->GetBufferStart();
        if (writePackageFile(path, {static_cast<const std::uint8_t*>(bytes), std::size_t(text.GetLength())}))
            return {};
    }
    return Failure{localizedText(Text::selectedDataNotExported, path)};
}

void addAxisTables(const eMemoryMap& map, std::set<wxString>& tables, const std::set<wxString>& offered) {
    std::vector<wxString> unseen(tables.begin(), tables.end());
    while (!unseen.empty()) {
        const eMemoryMapTblEntry* const table = map.getTable(unseen.back());
        unseen.pop_back();
        if (!table) continue;
        for (const wxString& axis : {table->xBins, table->yBins})
            if (offered.contains(axis) && tables.insert(axis).second) unseen.push_back(axis);
    }
}
