#include "Application/memoryMap/memoryMapReader.h"

#include "Application/memoryMap/variableLayout.h"
#include "Foundation/helpers/numberParsing.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/localizedTexts.h"

#include <wx/log.h>

#include <algorithm>
#include <limits>

namespace {

constexpr int smallestInt = std::numeric_limits<int>::min();
constexpr int largestInt = std::numeric_limits<int>::max();

struct Range {
    int min;
    int max;
};

/// The limits of a variable whose definition gives none. They go by the text as written, so a bit field has
/// no limits but its width. Words end at 32767: larger ones need an explicit maximum.
Range naturalRange(const wxString& storage) {
    if (storage == "ubyte") return {0, 255};
    if (storage == "sbyte") return {-128, 127};
    if (storage == "word") return {0, 32767};
    if (storage == "sword") return {-32768, 32767};
    if (storage == "u12") return {0, 4095};
    return {smallestInt, largestInt};
}

int integer(const wxXmlNode& node, const wxString& attribute, int fallback) {
    const long value = attributeAsLong(&node, attribute, fallback);
    return value < smallestInt || value > largestInt ? fallback : static_cast<int>(value);
}

/// A negative divider multiplies by its amount.
float readDivider(const wxXmlNode& node) {
    const int divider = integer(node, "divider", 1);
    if (divider == 0) return 1;
    return divider < 0 ? -1.0f / static_cast<float>(divider) : static_cast<float>(divider);
}

class Reader {
public:
    Reader(const wxString& fileName, int firmwareVersion) : m_fileName(fileName) {
        m_definition.firmwareVersion = firmwareVersion;
        m_definition.tablesSize = 6144;
    }

    Result<MemoryMapDefinition> read(const wxXmlNode& root) {
        for (const wxXmlNode& memoryMap : XmlChildren(&root, "memorymap"))
            if (!readStructures(findXmlChild(&memoryMap, "structures")) ||
                !readVariables(findXmlChild(&memoryMap, "variables")) ||
                !readSize(findXmlChild(&memoryMap, "tablesSize"), m_definition.tablesSize,
                          MemoryMapDefinition::tablesCapacity) ||
                !readSize(findXmlChild(&memoryMap, "variableSize"), m_definition.variableSize,
                          MemoryMapDefinition::variablesCapacity) ||
                !readTables(findXmlChild(&memoryMap, "tables")))
                return m_failure;
        if (!layOut()) return m_failure;
        return std::move(m_definition);
    }

private:
    /// Remembers what is wrong with an element and returns false, for the callers to stop.
    bool fail(const wxXmlNode& element, const wxString& problem) {
        m_failure.text = wxString::Format("%s, line %d, %s \"%s\": %s", m_fileName, element.GetLineNumber(),
                                          element.GetName(), element.GetAttribute("name"), problem);
        return false;
    }

    bool readSize(const wxXmlNode* element, int& size, int capacity) {
        if (!element) return true;
        size = integer(*element, "value", size);
        // Both checksums stand in the first four bytes.
        return (size >= 4 && size <= capacity) ||
               fail(*element, wxString::Format("%d bytes are not possible, the ECU has %d", size, capacity));
    }

    bool readStructures(const wxXmlNode* element) {
        for (const wxXmlNode& node : XmlChildren(element, "struct")) {
            eMemoryMapStructure structure;
            structure.name = node.GetAttribute("name", "undefined structure");
            for (const wxXmlNode& memberNode : XmlChildren(&node)) {
                eMemoryMapEntry member;
                if (!readEntry(memberNode, member)) return false;
                structure.size += member.getStorageSize();
                structure.members.push_back(std::move(member));
            }
            if (structure.size > MemoryMapDefinition::variablesCapacity)
                return fail(node, wxString::Format("%d bytes are more than the ECU has", structure.size));
            m_definition.structures.push_back(std::move(structure));
        }
        return true;
    }

    bool readVariables(const wxXmlNode* element) {
        if (!element) return true;
        for (const wxXmlNode& node : XmlChildren(element)) {
            if (node.GetName() == "symbol") {
                if (!readEntry(node, m_definition.variables.emplace_back())) return false;
            } else if (node.GetName() == "paramlist") {
                applyValueList(node);
            }
        }
        wxLogStatus("%d variable(s) found", static_cast<int>(m_definition.variables.size()));
        return true;
    }

    bool readTables(const wxXmlNode* element) {
        if (!element) return true;
        for (const wxXmlNode& node : XmlChildren(element, "symbol"))
            if (!readTable(node, m_definition.tables.emplace_back())) return false;

        const auto& tables = m_definition.tables;
        const auto axes = std::ranges::count_if(tables, &eMemoryMapTblEntry::isAxis);
        const auto flat =
            std::ranges::count_if(tables, [](const auto& t) { return !t.isAxis && t.height < 2; });
        wxLogStatus("%d 3d tables, %d 2d tables, %d bins found",
                    static_cast<int>(std::ssize(tables) - axes - flat), static_cast<int>(flat),
                    static_cast<int>(axes));
        return true;
    }

    /// The attributes that variables, tables and members of structures share.
    bool readEntry(const wxXmlNode& node, eMemoryMapEntry& entry) {
        entry.name = node.GetAttribute("name", "undefined variable");
        entry.temperatureDifference = entry.name == "coolantFanHyst";
        if (const auto type = entry.setType(node.GetAttribute("type", "value")); !type)
            return fail(node, type.error());

        const wxString storage = node.GetAttribute("storage", "unknown storage");
        if (!readStorage(node, storage, entry)) return false;

        const wxString unit = node.GetAttribute("unit");
        entry.setUnit(unit == "C" ? wxString(L"°C") : unit);

        const Range range = naturalRange(storage);
        entry.min = integer(node, "min", range.min);
        entry.max = integer(node, "max", range.max);
        entry.divider = readDivider(node);
        entry.defaultValue = integer(node, "default", 0);
        entry.offset = integer(node, "offset", 0);
        entry.radix = integer(node, "radix", 10);
        entry.movable = parseBoolText(node.GetAttribute("movable"), true);
        entry.cylindersDependent = parseBoolText(node.GetAttribute("cylindersDependent"), false);
        return true;
    }

    bool readStorage(const wxXmlNode& node, const wxString& storage, eMemoryMapEntry& entry) {
        if (entry.getType() != "struct") {
            const auto known = entry.setStorage(storage);
            return known || fail(node, known.error());
        }
        const auto structure =
            std::ranges::find(m_definition.structures, storage, &eMemoryMapStructure::name);
        if (structure == m_definition.structures.end())
            return fail(node, wxString::Format(localizedText(206), storage));
        entry.setStructure(storage, structure->size);
        return true;
    }

    bool readTable(const wxXmlNode& node, eMemoryMapTblEntry& table) {
        if (!readEntry(node, table)) return false;
        table.width = integer(node, "width", 1);
        table.height = integer(node, "height", 1);
        const auto isPossible = [](int side) {
            return side >= 1 && side <= MemoryMapDefinition::tablesCapacity;
        };
        if (!isPossible(table.width) || !isPossible(table.height))
            return fail(node, wxString::Format("%d x %d cells are not possible", table.width, table.height));

        table.isAxis = integer(node, "bins", 0) > 0;
        table.xBins = node.GetAttribute("xBins");
        table.yBins = node.GetAttribute("yBins");
        table.logdep = node.GetAttribute("logdep");
        table.desc = node.GetAttribute("desc");
        table.prec = integer(node, "prec", 1);
        table.step = integer(node, "step", 5);
        table.stepFine = integer(node, "stepFine", 1);
        table.stepCoarse = integer(node, "stepCoarse", 10);
        table.defHex = integer(node, "defHex", 0) != 0;
        if (table.isAxis || table.defHex) table.cellDefaults = node.GetAttribute("default", "0");
        table.isReadOnly = integer(node, "isReadOnly", 0) > 0;
        table.reinterpolationType = integer(node, "reinterpolationType", 0);
        return true;
    }

    void applyValueList(const wxXmlNode& node) {
        const wxString name = node.GetAttribute("name", "undefined variable");
        const std::vector<ValueListItem> items = readItems(node);
        for (eMemoryMapEntry& variable : m_definition.variables) {
            if (variable.getType() != "paramList" || variable.listName() != name) continue;
            variable.values.name = name;
            variable.values.exported = integer(node, "export", 1) > 0;
            for (const ValueListItem& item : items) {
                warnOfDuplicates(variable, item.value);
                variable.values.items.push_back(item);
            }
        }
    }

    static std::vector<ValueListItem> readItems(const wxXmlNode& list) {
        std::vector<ValueListItem> items;
        for (const wxXmlNode& node : XmlChildren(&list, "list"))
            items.push_back({.value = integer(node, "value", 0),
                             .name = node.GetAttribute("name", "undefined param"),
                             .vetranoOnly = integer(node, "vetranoOnly", 0) != 0,
                             .neroxOnly = integer(node, "neroxOnly", 0) != 0,
                             .is8HP = parseBoolText(node.GetAttribute("is8HP"), false)});
        return items;
    }

    void warnOfDuplicates(const eMemoryMapEntry& variable, int value) {
        for (const ValueListItem& earlier : variable.values.items)
            if (earlier.value == value)
                m_definition.warnings.push_back(wxString::Format(localizedText(196), value) + earlier.text() +
                                                localizedText(197) + variable.name);
    }

    bool layOut() {
        m_definition.usedVariableBytes =
            layoutVariables(m_definition.variables, m_definition.firmwareVersion);
        for (const eMemoryMapEntry& variable : m_definition.variables)
            if (!fits(variable, variable.getStorageSize(), m_definition.variableSize)) return false;

        int end = 0;
        for (eMemoryMapTblEntry& table : m_definition.tables) {
            table.byteOffset = end;
            if (!fits(table, table.getByteSize(), m_definition.tablesSize)) return false;
            end += table.getByteSize();
        }
        return true;
    }

    bool fits(const eMemoryMapEntry& entry, int size, int imageSize) {
        if (entry.byteOffset + size <= imageSize) return true;
        m_failure.text = wxString::Format("%s, symbol \"%s\": it ends behind the %d bytes of its image",
                                          m_fileName, entry.name, imageSize);
        return false;
    }

    wxString m_fileName;
    MemoryMapDefinition m_definition;
    Failure m_failure;
};

} // namespace

Result<MemoryMapDefinition> readMemoryMap(const wxXmlNode& root, const wxString& fileName,
                                          int firmwareVersion) {
    return Reader(fileName, firmwareVersion).read(root);
}
