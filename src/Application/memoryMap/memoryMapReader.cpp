#include "Application/memoryMap/memoryMapReader.h"

#include "Application/memoryMap/bitFieldPacker.h"
#include "Application/memoryMap/symbolAttributes.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"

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
    if (storage == L"ubyte") return {0, 255};
    if (storage == L"sbyte") return {-128, 127};
    if (storage == L"word") return {0, 32767};
    if (storage == L"sword") return {-32768, 32767};
    if (storage == L"u12") return {0, 4095};
    return {smallestInt, largestInt};
}

/// A negative divider multiplies by its amount.
float readDivider(const SymbolAttributes& attributes) {
    const int divider = attributes.integer("divider", 1);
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
        const wxString name = element.GetAttribute("name");
        const wxString label = name.empty() ? element.GetName() : element.GetName() + " \"" + name + "\"";
        m_failure.text =
            wxString::Format("%s, line %d, %s: %s", m_fileName, element.GetLineNumber(), label, problem);
        return false;
    }

    bool readSize(const wxXmlNode* element, int& size, int capacity) {
        if (!element) return true;
        size = SymbolAttributes(*element).integer("value", size);
        // Both checksums stand in the first four bytes.
        return (size >= 4 && size <= capacity) ||
               fail(*element, wxString::Format("%d bytes are not possible, the ECU has %d", size, capacity));
    }

    bool readStructures(const wxXmlNode* element) {
        for (const wxXmlNode& node : XmlChildren(element, "struct")) {
            eMemoryMapStructure structure;
            structure.name = SymbolAttributes(node).text("name", "undefined structure");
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
            if (node.GetName() == L"symbol") {
                if (!readEntry(node, m_definition.variables.emplace_back())) return false;
            } else if (node.GetName() == L"paramlist") {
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
        const SymbolAttributes attributes(node);
        entry.name = attributes.text("name", "undefined variable");
        entry.temperatureDifference = entry.name == L"coolantFanHyst";
        if (const auto type = entry.setType(attributes.text("type", "value")); !type)
            return fail(node, type.error());

        const wxString storage = attributes.text("storage", "unknown storage");
        if (!readStorage(node, storage, entry)) return false;

        const wxString unit = attributes.text("unit");
        entry.setUnit(unit == L"C" ? wxString(L"°C") : unit);

        const Range range = naturalRange(storage);
        entry.min = attributes.integer("min", range.min);
        entry.max = attributes.integer("max", range.max);
        entry.divider = readDivider(attributes);
        entry.defaultValue = attributes.integer("default", 0);
        entry.offset = attributes.integer("offset", 0);
        entry.radix = attributes.integer("radix", 10);
        entry.movable = attributes.flag("movable", true);
        entry.cylindersDependent = attributes.flag("cylindersDependent", false);
        return true;
    }

    bool readStorage(const wxXmlNode& node, const wxString& storage, eMemoryMapEntry& entry) {
        if (entry.getType() != L"struct") {
            const auto known = entry.setStorage(storage);
            return known || fail(node, known.error());
        }
        const auto structure =
            std::ranges::find(m_definition.structures, storage, &eMemoryMapStructure::name);
        if (structure == m_definition.structures.end())
            return fail(node, localizedText(Text::unknownDataType, storage));
        entry.setStructure(storage, structure->size);
        return true;
    }

    bool readTable(const wxXmlNode& node, eMemoryMapTblEntry& table) {
        if (!readEntry(node, table)) return false;
        const SymbolAttributes attributes(node);
        table.width = attributes.integer("width", 1);
        table.height = attributes.integer("height", 1);
        const auto isPossible = [](int side) {
            return side >= 1 && side <= MemoryMapDefinition::tablesCapacity;
        };
        if (!isPossible(table.width) || !isPossible(table.height))
            return fail(node, wxString::Format("%d x %d cells are not possible", table.width, table.height));

        table.isAxis = attributes.integer("bins", 0) > 0;
        table.xBins = attributes.text("xBins");
        table.yBins = attributes.text("yBins");
        table.logdep = attributes.text("logdep");
        table.desc = attributes.text("desc");
        table.prec = attributes.integer("prec", 1);
        table.step = attributes.integer("step", 5);
        table.stepFine = attributes.integer("stepFine", 1);
        table.stepCoarse = attributes.integer("stepCoarse", 10);
        table.defHex = attributes.integer("defHex", 0) != 0;
        if (table.isAxis || table.defHex) table.cellDefaults = attributes.text("default", "0");
        table.isReadOnly = attributes.integer("isReadOnly", 0) > 0;
        table.reinterpolationType = attributes.integer("reinterpolationType", 0);
        return true;
    }

    void applyValueList(const wxXmlNode& node) {
        const SymbolAttributes attributes(node);
        const wxString name = attributes.text("name", "undefined variable");
        const std::vector<ValueListItem> items = readItems(node);
        for (eMemoryMapEntry& variable : m_definition.variables) {
            if (variable.getType() != L"paramList" || variable.listName() != name) continue;
            variable.values.name = name;
            variable.values.exported = attributes.integer("export", 1) > 0;
            for (const ValueListItem& item : items) {
                warnOfDuplicates(variable, item.value);
                variable.values.items.push_back(item);
            }
        }
    }

    static std::vector<ValueListItem> readItems(const wxXmlNode& list) {
        std::vector<ValueListItem> items;
        for (const wxXmlNode& node : XmlChildren(&list, "list")) {
            const SymbolAttributes attributes(node);
            items.push_back({.value = attributes.integer("value", 0),
                             .name = attributes.text("name", "undefined param"),
                             .vetranoOnly = attributes.integer("vetranoOnly", 0) != 0,
                             .neroxOnly = attributes.integer("neroxOnly", 0) != 0,
                             .is8HP = attributes.flag("is8HP", false)});
        }
        return items;
    }

    void warnOfDuplicates(const eMemoryMapEntry& variable, int value) {
        for (const ValueListItem& earlier : variable.values.items)
            if (earlier.value == value)
                m_definition.warnings.push_back(localizedText(Text::duplicatedListId, value) +
                                                earlier.text() + localizedText(Text::inTypeInfix) +
                                                variable.name);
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
