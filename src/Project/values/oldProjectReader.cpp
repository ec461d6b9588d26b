/*
 * Loads project files of the first and second generation into a memory map, which is set to
 * defaults and then overwritten by what the file names. The first-generation loader is strict and
 * gives a message for each failure. The second-generation loader skips unknown names, accepts
 * table cells that had to be limited, and returns the names of the tables that the file lacks.
 * Both check the version before they touch the map, but a later failure leaves it partly loaded,
 * so the caller must not go on with it.
 */
#include "Project/values/oldProjectReader.h"

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/localizedTexts.h"
#include "Foundation/texts/textNames.h"
#include "Project/values/variableText.h"

#include <wx/tokenzr.h>

#include <set>

namespace {

void beginProject(eMemoryMap& map, double version) {
    map.setDefaults();
    // The version is kept in thousandths. The small addition makes up for fractions stored
    // slightly too low, which the cast would cut down: 1.227 gives 1227.5 and so 1227, not 1226.
    map.projectFirmwareVersion = static_cast<int>((version + 0.0005) * 1000);
}

Result<void> readVariable(eMemoryMapEntry& variable, const wxXmlNode& symbol) {
    const wxString text = symbol.GetAttribute("value");
    if (variable.isString()) {
        variable.setStringValue(text);
        return {};
    }
    const std::optional<int> raw = decimalInteger(text);
    if (raw) variable.setRawValue(*raw);
    // Reading the number back shows whether the variable could hold it. This applies to both
    // generations, so a variable, unlike a second-generation table cell, is not silently limited.
    if (!raw || variable.getRawValue() != *raw || (variable.name == "numCylinders" && (*raw < 2 || *raw > 8)))
        return Failure{localizedText(Text::v1ParameterInvalid, symbol.GetAttribute("name"), text)};
    return {};
}

enum class CellsOutOfRange { refused, limited };

Result<void> readTable(eMemoryMapTblEntry& table, const wxXmlNode& symbol, CellsOutOfRange outOfRange) {
    const long width = attributeAsLong(&symbol, "width", 0), height = attributeAsLong(&symbol, "height", 0);
    if (width != table.width || height != table.height)
        return Failure{localizedText(Text::v1TableDimensionsWrong, table.name, width, height, table.width,
                                     table.height)};

    wxStringTokenizer words(symbol.GetAttribute("data"), " \t\r\n", wxTOKEN_STRTOK);
    for (int y = 0; y < table.height; ++y) {
        for (int x = 0; x < table.width; ++x) {
            long raw = 0;
            // Behind the last word the token is empty and no number, so a text that is too short
            // fails at the first cell without a value. The range test keeps the cast to int from
            // changing the number.
            const bool isNumber = words.GetNextToken().ToCLong(&raw, 16) && std::in_range<int>(raw);
            if (isNumber) table.setRawCell(x, y, static_cast<int>(raw));
            // The cell is compared after it has been set: a difference means that the table could
            // not store the number. It is an error only under `refused`; otherwise the stored
            // number stands.
            if (!isNumber || (outOfRange == CellsOutOfRange::refused && table.getRawCell(x, y) != raw))
                return Failure{localizedText(Text::v1TableCellInvalid, table.name, x + 1, y + 1)};
        }
    }
    if (words.HasMoreTokens()) return Failure{localizedText(Text::v1TableTooManyValues, table.name)};
    return {};
}

/// The variables or the tables of a first-generation project: each at most once, and those that it needs.
template <typename Entry>
struct V1Symbols {
    std::span<Entry> defined;
    Entry* (*find)(eMemoryMap&, const wxString& name);
    Result<void> (*read)(Entry&, const wxXmlNode& symbol);
    std::vector<const char*> required;

    // A file with version 0 must name every entry except device passwords, and no unknown one. In
    // a file with another version, unknown names are skipped and lacking entries keep their
    // defaults, apart from the required ones.
    Result<void> load(eMemoryMap& map, const wxXmlNode* list, bool isVersioned) const {
        std::set<const Entry*> seen;
        for (const wxXmlNode& symbol : XmlChildren(list, "symbol")) {
            const wxString name = symbol.GetAttribute("name");
            Entry* const entry = find(map, name);
            if (!entry && isVersioned) continue;
            if (!entry) return Failure{localizedText(Text::v1EntryUnrecognized, name)};
            // Entries are told apart by address, so two symbols that lead to the same entry are
            // duplicates however they are spelled.
            if (!seen.insert(entry).second) return Failure{localizedText(Text::v1EntryDuplicated, name)};
            if (const auto result = read(*entry, symbol); !result) return result;
        }
        // A required name that the map itself does not know is also reported here, since `seen`
        // never holds a null pointer.
        for (const char* name : required)
            if (!seen.contains(find(map, name))) return Failure{localizedText(Text::v1EntryMissing, name)};
        for (const Entry& entry : defined)
            if (!isVersioned && !seen.contains(&entry) && !isDevicePassword(entry))
                return Failure{localizedText(Text::v1EntryMissing, entry.name)};
        return {};
    }
};

} // namespace

Result<void> loadV1Project(eMemoryMap& map, const wxString& path) {
    const auto document = loadXmlFile(path);
    if (!document) return Failure{localizedText(Text::v1FileNotRead, path)};
    const wxXmlNode* const root = document->GetRoot();
    const wxXmlNode* const variableList = findXmlChild(root, "variables");
    const wxXmlNode* const tableList = findXmlChild(root, "tables");
    if (!variableList || !tableList || root->GetName() != "project")
        return Failure{localizedText(Text::v1StructureInvalid)};
    const wxString versionText = root->GetAttribute("version");
    double version = 0;
    // Written as a negated condition so that a NaN, for which every comparison is false, is
    // refused too. The upper bound lies just above 1.227, so rounding cannot shut that version
    // out.
    if (!versionText.ToCDouble(&version) || !(version == 0 || (version >= 1 && version <= 1.227001)))
        return Failure{localizedText(Text::v1VersionUnsupported, versionText)};

    const V1Symbols<eMemoryMapEntry> variables{
        .defined = map.variables(),
        .find = [](eMemoryMap& in, const wxString& name) { return in.getVariable(name); },
        .read = readVariable,
        .required = {"numCylinders", "engineDisplacement", "injectorsSize", "fuelStrategy", "fuelingType"}};
    const V1Symbols<eMemoryMapTblEntry> tables{
        .defined = map.tables(),
        .find = [](eMemoryMap& in, const wxString& name) { return in.getTable(name); },
        .read = [](auto& table, auto& symbol) { return readTable(table, symbol, CellsOutOfRange::refused); },
        .required = {"veTable", "ignTable", "afrTable", "rpmBins", "mapBins", "tpsBins"}};

    // Clears the map, so it waits until the structure and the version have been accepted.
    beginProject(map, version);
    if (const auto result = variables.load(map, variableList, version != 0); !result) return result;
    if (const auto result = tables.load(map, tableList, version != 0); !result) return result;
    map.loadUserNames(*root);
    return {};
}

// Nothing is returned for a file that cannot be used; an empty set means that every table was
// found.
std::optional<std::set<wxString>> loadV2Project(eMemoryMap& map, const wxString& path) {
    const auto document = loadXmlFile(path);
    const wxXmlNode* const root = document ? document->GetRoot() : nullptr;
    double version = 0;
    // The order of the tests matters: `root` is null when the file could not be loaded.
    if (!root || !root->GetAttribute("version").ToCDouble(&version) || !(version >= 2 && version < 3))
        return std::nullopt;

    beginProject(map, version);
    bool hasCylinders = false;
    for (const wxXmlNode& symbol : XmlChildren(findXmlChild(root, "variables"), "symbol")) {
        eMemoryMapEntry* const variable = map.getVariable(symbol.GetAttribute("name"));
        if (!variable) continue;
        if (!readVariable(*variable, symbol)) return std::nullopt;
        hasCylinders |= variable->name == "numCylinders";
    }
    // Starts with every table of the map and drops each one that is read: of 60 tables with 58 in
    // the file, two names remain.
    std::set<wxString> lacking;
    for (const eMemoryMapTblEntry& table : map.tables())
        lacking.insert(table.name);
    for (const wxXmlNode& symbol : XmlChildren(findXmlChild(root, "tables"), "symbol")) {
        eMemoryMapTblEntry* const table = map.getTable(symbol.GetAttribute("name"));
        if (!table) continue;
        if (!readTable(*table, symbol, CellsOutOfRange::limited)) return std::nullopt;
        lacking.erase(table->name);
    }
    map.loadUserNames(*root);
    // If no name has been dropped, the file held no known table. Such a file, or one without a
    // cylinder count, is rejected, because the result would be little more than defaults.
    if (!hasCylinders || lacking.size() == map.tables().size()) return std::nullopt;
    return lacking;
}
