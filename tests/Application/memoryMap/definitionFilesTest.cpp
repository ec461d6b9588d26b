/*
 * Holds the delivered definition files against what the program needs of them. The first test
 * reads a tab-separated list of required symbols and checks each against the loaded map, through
 * variableFits, tableFits or the collected names of value lists. The second loads two versions and
 * checks their warnings, checksum and default values.
 */
#include "support/common/memoryMaps.h"
#include "support/common/paths.h"

#include <gtest/gtest.h>

#include <fstream>
#include <set>
#include <string>

namespace {

/// A size as data/required-symbols.txt asks for it: "5", or "4+" for at least 4.
bool suffices(int size, const wxString& demand) {
    long wanted = 0;
    demand.BeforeFirst('+').ToLong(&wanted);
    return demand.EndsWith("+") ? size >= wanted : size == wanted;
}

// ":3" asks for a bit field of exactly 3 bits, while "2" asks for a whole variable of at least 2
// bytes, because the "+" is added here. With an empty demand it's enough that the variable exists.
bool variableFits(const eMemoryMap& map, const wxString& name, const wxString& demand) {
    const eMemoryMapEntry* variable = map.getVariable(name);
    if (!variable || demand.empty()) return variable;
    if (demand.StartsWith(":")) return suffices(variable->bitWidth(), demand.Mid(1));
    return variable->bitWidth() == 0 && suffices(variable->getStorageSize(), demand + "+");
}

// "16x12" asks for an exact width and height, and either side may carry its own "+". A demand in
// cells is compared with the size in bytes.
bool tableFits(const eMemoryMap& map, const wxString& name, const wxString& demand) {
    const eMemoryMapTblEntry* table = map.getTable(name);
    if (!table || demand.empty()) return table;
    if (demand.EndsWith(" cells")) return suffices(table->getByteSize(), demand.BeforeFirst(' '));
    return suffices(table->width, demand.BeforeFirst('x')) && suffices(table->height, demand.AfterFirst('x'));
}

} // namespace

TEST(DefinitionFiles, HoldEverySymbolThatTheProgramLooksUp) {
    const auto map = std::make_unique<eMemoryMap>();
    loadDelivered(*map);
    // Lists are collected from the variables that carry them, so a list that no variable uses
    // counts as absent.
    std::set<wxString> lists;
    for (const eMemoryMapEntry& variable : map->variables())
        if (!variable.values.empty()) lists.insert(variable.values.name);

    std::ifstream required((sourceFolder() + "/data/required-symbols.txt").utf8_string());
    int checked = 0;
    for (std::string text; std::getline(required, text);) {
        const wxString line = wxString::FromUTF8(text);
        const wxString kind = line.BeforeFirst('\t');
        const wxString name = line.AfterFirst('\t').BeforeFirst('\t');
        const wxString demand = line.AfterFirst('\t').AfterFirst('\t');
        if (kind == "variable") {
            EXPECT_TRUE(variableFits(*map, name, demand)) << line;
        } else if (kind == "table") {
            EXPECT_TRUE(tableFits(*map, name, demand)) << line;
        } else if (kind == "list") {
            EXPECT_TRUE(lists.contains(name)) << line;
        } else {
            // Lines of any other kind are passed over and not counted.
            continue;
        }
        ++checked;
    }
    // An unreadable file would yield no lines and so no failures; the count catches that.
    EXPECT_GT(checked, 800);
    EXPECT_EQ(map->getTable("Autotune")->name, "veTable");
}

TEST(DefinitionFiles, DescribeWorkingMapsOfEveryVersion) {
    for (const int version : {3070, 3075}) {
        const auto map = std::make_unique<eMemoryMap>();
        loadDelivered(*map, version);
        EXPECT_TRUE(map->definitionWarnings().empty());
        EXPECT_EQ(map->getRawValueByName("variablesChecksum"), map->variablesChecksum());
        for (eMemoryMapEntry& variable : map->variables()) {
            const int raw = variable.getRawValue();
            // This replaces a value that is out of range, so a number that stays the same shows
            // that the default was acceptable.
            variable.checkValueInRange();
            EXPECT_EQ(variable.getRawValue(), raw) << variable.name << ": its default is out of its range";
        }
    }
}
