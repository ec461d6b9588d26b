/*
 * Builds the project XML from a memory map and recognises such a document by its root and version.
 * writeProjectXml asks startProjectDocument for the root with variables and tables, appends user
 * names and user functions, and then writes the document to the stream. The writers take sets of
 * indexes, so a partial document runs through the same code as a whole one.
 */
#include "Project/files/projectXml.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/userLogic/userFunctions.h"
#include "Application/userLogic/userFunctionsXml.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Project/values/cellTokens.h"
#include "Project/values/variableText.h"

#include <cmath>

namespace {

// The slot number goes into each element, since empty slots are skipped: names in slots 0 and 5
// give the ids 0 and 5. Without a single name the list element is still there.
void writeUserNames(const eUserNames& names, wxXmlNode& root) {
    wxXmlNode* const list = addXmlChild(&root, "userNames");
    for (int slot = 0; slot < eUserNames::slotCount(); ++slot) {
        const wxString name = names.getUserName(slot);
        if (name.empty()) continue;
        wxXmlNode* const element = addXmlChild(list, "userName");
        addNumber(element, "id", slot);
        element->AddAttribute("name", name);
    }
}

std::set<int> allIndexes(std::size_t count) {
    std::set<int> indexes;
    for (std::size_t i = 0; i < count; ++i)
        indexes.insert(indexes.end(), int(i));
    return indexes;
}

} // namespace

bool writeProjectXml(const eMemoryMap& map, wxOutputStream& stream) {
    wxXmlDocument document;
    wxXmlNode& root = startProjectDocument(map, document, allIndexes(map.variables().size()),
                                           allIndexes(map.tables().size()));
    writeUserNames(map.userNames, root);
    writeUserFunctionsXml(map, root, allIndexes(eUserFunctionsTable::functionCount));
    return writeXml(document, stream);
}

int projectDocumentVersion(const wxXmlDocument& document) {
    const wxXmlNode* const root = document.GetRoot();
    double version = 0;
    // The version is parsed with a decimal point whatever the user's locale. The range is tested
    // in its positive form and then negated, so that a NaN is refused, too.
    if (!root || root->GetName() != "project" || !findXmlChild(root, "variables") ||
        !findXmlChild(root, "tables") || !root->GetAttribute("version").ToCDouble(&version) ||
        !(version >= 3 && version < 100))
        return -1;
    // Rounded, not cut off: "3.075" times 1000 may come out just below 3075 in binary floating
    // point.
    return int(std::lround(version * 1000));
}

wxXmlNode& startProjectDocument(const eMemoryMap& map, wxXmlDocument& document,
                                const std::set<int>& variables, const std::set<int>& tables) {
    wxXmlNode* const root = addXmlRoot(document, "project");
    root->AddAttribute("version", firmwareVersionText(map.firmwareVersion()));
    writeVariablesXml(map, *addXmlChild(root, "variables"), variables);
    wxXmlNode* const tableList = addXmlChild(root, "tables");
    // The set runs in ascending order, which gives the definition order; a −1 comes first and adds
    // nothing.
    for (const int index : tables)
        writeTablesXml(map, *tableList, index);
    return *root;
}

void writeVariablesXml(const eMemoryMap& map, wxXmlNode& parent, const std::set<int>& variables) {
    for (const int index : variables) {
        // The negative index has to be tested before it is used. There is no test against the
        // upper end, so callers pass indexes of this map.
        if (index < 0 || isDevicePassword(map.variables()[index])) continue;
        wxXmlNode* const symbol = addXmlChild(&parent, "symbol");
        symbol->AddAttribute("name", map.variables()[index].name);
        symbol->AddAttribute("value", variableText(map.variables()[index]));
    }
}

void writeTablesXml(const eMemoryMap& map, wxXmlNode& parent, int tableIndex) {
    if (tableIndex < 0) return;
    const eMemoryMapTblEntry& table = map.tables()[tableIndex];
    wxXmlNode* const symbol = addXmlChild(&parent, "symbol");
    symbol->AddAttribute("name", table.name);
    symbol->AddAttribute("storage", table.getStorageName());
    addNumber(symbol, "width", table.width);
    addNumber(symbol, "height", table.height);
    symbol->AddAttribute("data", cellsText(table));
}

void writeUserFunctionsXml(const eMemoryMap& map, wxXmlNode& root, const std::set<int>& functions) {
    const eMemoryMapTblEntry* const table = map.getTable("userFunctions");
    if (!table) return;
    // The model gets a copy of the table's bytes, so the map, which is const here, stays out of
    // its reach.
    std::vector<std::uint8_t> bytes(table->bytes().begin(), table->bytes().end());
    const eUserFunctions model(bytes);
    if (model.isBound()) saveUserFunctions(model, root, functions);
}
