/*
 * Feeds small definitions to eMemoryMap and checks what the reader makes of them: defaults for
 * attributes, value lists handed to variables, the room that structures take, and the refusal of
 * damaged input. Each test starts with a fresh map. Some load into it more than once, to see
 * whether a failed load leaves the earlier content alone.
 */
#include "Application/memoryMap/memoryMap.h"

#include "support/common/memoryMaps.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>

namespace {

struct MemoryMapReader : testing::Test {
    std::unique_ptr<eMemoryMap> map = std::make_unique<eMemoryMap>();
};

} // namespace

TEST_F(MemoryMapReader, AbsentAndMalformedAttributesTakeTheirDefaults) {
    ASSERT_TRUE(loadMap(
        *map, "<variables>"
              "<symbol name='field' storage='ubyte:3'/>"
              "<symbol name='byte' storage='ubyte' unit='C' divider='-10' min='x' max='99'/>"
              "<symbol name='word' storage='word' divider='2.5' movable='yes'/>"
              "<symbol name='coolantFanHyst' storage='sbyte' divider='0' cylindersDependent='1'/>"
              "</variables>"
              "<tables><symbol name='t' storage='u12' width='2' bins='1' default='A B' step='x'/></tables>"));
    const auto limits = [&](const char* name) {
        return std::pair(map->getVariable(name)->min, map->getVariable(name)->max);
    };
    // A bit field without limits gets the widest int range, which excludes nothing. Whole
    // variables get limits from their storage, though a word stops at 32767. In "byte" the
    // malformed min falls back to 0 while the valid max of 99 stays.
    EXPECT_EQ(limits("field"), std::pair(INT_MIN, INT_MAX));
    EXPECT_EQ(limits("byte"), std::pair(0, 99));
    EXPECT_EQ(limits("word"), std::pair(0, 32767));
    EXPECT_EQ(limits("coolantFanHyst"), std::pair(-128, 127));
    EXPECT_EQ(map->getVariable("byte")->unit(), L"°C");
    // A negative divider is turned into a factor: -10 becomes 0.1, so that dividing by it
    // multiplies by 10. Neither 2.5 nor 0 is accepted as a divider, and both become 1.
    EXPECT_FLOAT_EQ(map->getVariable("byte")->divider, 0.1f);
    EXPECT_EQ(map->getVariable("word")->divider, 1);
    EXPECT_TRUE(map->getVariable("word")->movable);
    EXPECT_EQ(map->getVariable("coolantFanHyst")->divider, 1);
    // No attribute in the definition asks for this; the reader sets it by itself.
    EXPECT_TRUE(map->getVariable("coolantFanHyst")->temperatureDifference);
    EXPECT_TRUE(map->getVariable("coolantFanHyst")->cylindersDependent);

    const eMemoryMapTblEntry& table = *map->getTable("t");
    // The largest number in 12 bits. The malformed step falls back to 5, and the table's default
    // cells are read as hexadecimal, so B is 11.
    EXPECT_EQ(table.max, 4095);
    EXPECT_EQ(table.step, 5);
    EXPECT_EQ(table.getRawCell(1, 0), 11);
    // The sizes that hold when the definition gives none.
    EXPECT_EQ(map->tablesSize(), 6144);
    EXPECT_EQ(map->variableSize(), 4096);
}

// A list goes to the variables that stand before it and name it: coil1 gets it, while coil2 comes
// too late and stays without. The list with an empty name must not end up at "other", which names
// no list.
TEST_F(MemoryMapReader, ValueListsReachTheVariablesBeforeThem) {
    ASSERT_TRUE(loadMap(
        *map,
        "<variables>"
        "<symbol name='coil1' storage='ubyte' type='paramList:coils' default='2'/>"
        "<symbol name='coils' storage='ubyte' type='paramList'/>"
        "<symbol name='other' storage='ubyte'/>"
        "<paramlist name='coils'><list value='2' name='Smart'/><list value='5' name='Dumb'/></paramlist>"
        "<paramlist name=''><list value='1' name='nobody'/></paramlist>"
        "<symbol name='coil2' storage='ubyte' type='paramList:coils' default='2'/>"
        "</variables>"));
    EXPECT_EQ(map->getVariable("coil1")->getValueText(), "Smart");
    EXPECT_EQ(map->getVariable("coils")->getValueText(5), "Dumb");
    EXPECT_TRUE(map->getVariable("other")->values.empty());
    EXPECT_TRUE(map->getVariable("coil2")->values.empty());
    EXPECT_TRUE(map->definitionWarnings().empty());

    ASSERT_TRUE(loadMap(*map,
                        "<variables><symbol name='a' storage='ubyte' type='paramList'/><paramlist name='a'>"
                        "<list value='1' name='x'/><list value='1' name='y'/><list value='1' name='z'/>"
                        "</paramlist></variables>"));
    // Items with the same value all stay in the list; they lead to warnings, not to a refusal.
    EXPECT_EQ(map->getVariable("a")->values.items.size(), 3u);
    ASSERT_EQ(map->definitionWarnings().size(), 3u);
    EXPECT_EQ(map->definitionWarnings()[0], "Duplicated param list id: 1  x in type a");
}

// The word takes 2 bytes and the 2-bit member a whole byte, so "next" starts at 3. The structure
// is defined after the variable that uses it, and its size still counts in the offsets. A
// structure has no raw number and reads as 0.
TEST_F(MemoryMapReader, StructuresTakeTheRoomOfTheirMembers) {
    ASSERT_TRUE(loadMap(*map, "<variables><symbol name='state' storage='wizard' type='struct'/>"
                              "<symbol name='next' storage='ubyte'/></variables>"
                              "<structures><struct name='wizard'><symbol name='x' storage='word'/>"
                              "<member name='y' storage='ubyte:2'/></struct></structures>"));
    EXPECT_EQ(map->getVariable("state")->getStorageSize(), 3);
    EXPECT_EQ(map->getVariable("next")->byteOffset, 3);
    EXPECT_EQ(map->getVariable("state")->getRawValue(), 0);
}

TEST_F(MemoryMapReader, DamagedDefinitionsAreRefusedAndNamed) {
    ASSERT_TRUE(loadMap(*map, "<variables><symbol name='kept' storage='ubyte'/></variables>"));
    // Each definition comes with a piece of the message that has to name the culprit. A string32
    // doesn't fit a variable area of 16 bytes. In the last case 6000 + 145 = 6145 bytes are one
    // more than the default table size of 6144, so the second table is blamed and not the first.
    const std::pair<const char*, const char*> cases[] = {
        {"<variables><symbol name='a' storage='float'/></variables>",
         "symbol \"a\": Unknown data type 'float'"},
        {"<variables><symbol name='a' storage='ubyte:9'/></variables>", "Unknown data type 'ubyte:9'"},
        {"<variables><symbol name='a' storage='string8:3'/></variables>", "Unknown data type 'string8:3'"},
        {"<variables><symbol name='a' storage='ubyte' type='colour'/></variables>", "entry type: colour"},
        {"<variables><symbol name='a' storage='b' type='struct'/></variables>", "Unknown data type 'b'"},
        {"<tablesSize value='16400'/>", "tablesSize"},
        {"<variableSize value='4112'/>", "variableSize"},
        {"<variableSize value='-1'/>", "variableSize"},
        {"<variableSize value='16'/><variables><symbol name='a' storage='string32'/></variables>",
         "symbol \"a\""},
        {"<tables><symbol name='t' storage='word' width='0'/></tables>", "symbol \"t\": 0 x 1 cells"},
        {"<tables><symbol name='t' storage='word' height='-5'/></tables>", "symbol \"t\": 1 x -5 cells"},
        {"<tables><symbol name='t' storage='word' width='16384' height='16384'/></tables>", "symbol \"t\""},
        {"<tables><symbol name='t' storage='ubyte' width='6000'/><symbol name='u' storage='ubyte' "
         "width='145'/></tables>",
         "symbol \"u\""},
    };
    for (const auto& [elements, named] : cases) {
        const auto loaded = loadMap(*map, elements);
        ASSERT_FALSE(loaded) << elements;
        // The message has to lead with the file name, so that a user can tell which file is
        // damaged.
        EXPECT_TRUE(loaded.error().StartsWith("definition.xml") && loaded.error().Contains(named))
            << loaded.error();
    }
    // None of the refused definitions may have replaced or emptied the map loaded at the start.
    EXPECT_NE(map->getVariable("kept"), nullptr) << "the map stays as it was";

    const TempFolder folder;
    // An empty file and one that ends within a tag both have to fail as XML errors, not load as a
    // small map.
    for (const char* content : {"", "<definition><memorymap>\n<variables>\n<symbol name='a' sto"}) {
        const auto loaded = map->parseXMLFile(folder.write("cut.xml", content), 3075);
        ASSERT_FALSE(loaded);
        EXPECT_TRUE(loaded.error().StartsWith("cut.xml: XML parsing error")) << loaded.error();
    }
    EXPECT_FALSE(map->parseXMLFile(folder.path("missing.xml"), 3075));
}
