/*
 * Exercises a whole memory map built by loadMap from a small XML definition: lookup by name,
 * defaults, checksums, comparison with a file and with the ECU images, copying, init masks,
 * scaling and user names. Variables and tables are views on variablesImage and tablesImage, so the
 * tests change one side, by name or by byte, and look at the other. The fixture loads a fresh map
 * for each test, and several tests depend on byte positions that follow from the order in the
 * definition.
 */
#include "Application/memoryMap/memoryMap.h"

#include "support/common/memoryMaps.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>
#include <wx/filefn.h>
#include <wx/xml/xml.h>

namespace {

// The tests rely on positions: the four words fill variable bytes 0 to 7, with the checksums in 0
// to 3, and rpmBins fills table bytes 0 to 7, so curve starts at 8. The tables fill 12 of their 32
// bytes. The rpmBins defaults are hex, so FA0 is 4000.
const wxString definition =
    "<variables>"
    "<symbol name='variablesChecksum' storage='word'/><symbol name='tablesChecksum' storage='word'/>"
    "<symbol name='initMask' storage='word'/><symbol name='rpmLimit' storage='word' default='7000'/>"
    "<symbol name='password' storage='string8'/><symbol name='passwdEnabled' storage='ubyte:1'/>"
    "<symbol name='percent' storage='ubyte' divider='2' default='50'/>"
    "</variables><variableSize value='32'/><tablesSize value='32'/><tables>"
    "<symbol name='rpmBins' storage='word' width='4' bins='1' default='1F4 3E8 7D0 FA0'/>"
    "<symbol name='curve' storage='ubyte' width='4' default='9' xBins='rpmBins'/></tables>";

struct MemoryMapTest : testing::Test {
    MemoryMapTest() { EXPECT_TRUE(loadMap(*map, definition)); }
    std::unique_ptr<eMemoryMap> map = std::make_unique<eMemoryMap>();
};

} // namespace

TEST_F(MemoryMapTest, VariablesAreFoundInAnyCaseAndTablesAsWritten) {
    EXPECT_EQ(map->findVariableIndex("RPMLIMIT"), 3);
    EXPECT_EQ(map->findVariableIndex(wxString("rpmLimit")), 3);
    EXPECT_EQ(map->findVariableIndex("rpmLimi"), -1);
    EXPECT_EQ(map->findVariableIndex(""), -1);
    EXPECT_EQ(map->findTableIndex("curve"), 1);
    EXPECT_EQ(map->findTableIndex("Curve"), -1);
    // Autotune has the index 10 without being in the definition. getTable must therefore check the
    // index against the two tables that exist before it uses it.
    EXPECT_EQ(map->findTableIndex("Autotune"), 10);
    EXPECT_EQ(map->findTableIndex("autotune"), -1);
    EXPECT_EQ(map->getTable("Autotune"), nullptr) << "there are no eleven tables";
    // The raw default 50 is divided by the divider 2. For an unknown name the second argument
    // comes back instead.
    EXPECT_EQ(map->getVariableValue("percent", 3), 25);
    EXPECT_EQ(map->getVariableValue("missing", 3), 3);
    map->setRawValueByName("missing", 1);
    EXPECT_EQ(map->getTablesUsedSize(), 12);
}

TEST_F(MemoryMapTest, DefaultsKeepTheDevicePassword) {
    const auto setPassword = [&] {
        map->getVariable("password")->setStringValue("secret");
        map->setRawValueByName("passwdEnabled", 1);
    };
    setPassword();
    map->setRawValueByName("rpmLimit", 1);
    map->getTable("rpmBins")->setRawCell(3, 0, 1);
    map->userNames.setUserName(0, "Pump");
    // Setting the name may have marked a page, so the marks are cleared to show that setDefaults
    // sets them all itself.
    map->userNames.dirtyPages.reset();

    map->setDefaults();
    EXPECT_EQ(map->getRawValueByName("rpmLimit"), 7000);
    EXPECT_EQ(map->getTable("rpmBins")->getRawCell(3, 0), 4000);
    EXPECT_EQ(map->getTable("curve")->getRawCell(3, 0), 9);
    EXPECT_EQ(map->getVariable("password")->getStringValue(), "secret");
    EXPECT_EQ(map->getRawValueByName("passwdEnabled"), 1);
    EXPECT_EQ(map->userNames.getUserName(0), "");
    EXPECT_TRUE(map->userNames.dirtyPages.all());
    EXPECT_TRUE(map->home.isSafe());

    // Here the password no longer has four words before it, and passwdEnabled grows from a bit to
    // a byte. Keeping the raw bytes would not do; the values have to be carried over by name.
    ASSERT_TRUE(loadMap(*map, "<variables><symbol name='passwdEnabled' storage='ubyte'/>"
                              "<symbol name='password' storage='string8'/></variables>"));
    EXPECT_EQ(map->getVariable("password")->getStringValue(), "secret") << "also under another firmware";
    EXPECT_EQ(map->getRawValueByName("passwdEnabled"), 1);
}

TEST_F(MemoryMapTest, ChecksumsLeaveThemselvesOut) {
    const int checksum = map->variablesChecksum();
    EXPECT_EQ(map->getRawValueByName("variablesChecksum"), checksum);
    EXPECT_EQ(map->getRawValueByName("tablesChecksum"), map->tablesChecksum());
    // Bytes 0 to 3 hold the two stored checksums and byte 32 is the first behind the variable
    // size, so neither enters the sum. Byte 4, the first of initMask, does.
    std::fill_n(map->variablesImage.begin(), 4, 0x77);
    map->variablesImage[32] = 1;
    EXPECT_EQ(map->variablesChecksum(), checksum);
    map->variablesImage[4] ^= 1;
    EXPECT_NE(map->variablesChecksum(), checksum);

    eMemoryMap scratch(eMemoryMap::Use::scratch);
    ASSERT_TRUE(loadMap(scratch, definition));
    // Loading a scratch map does not store a checksum, and its names stay unmarked.
    EXPECT_EQ(scratch.getRawValueByName("variablesChecksum"), 0);
    EXPECT_TRUE(scratch.userNames.dirtyPages.none());
}

TEST_F(MemoryMapTest, UnsavedChangesAreSeenButNotTheInitMask) {
    EXPECT_TRUE(map->home.isSafe());
    map->setRawValueByName("initMask", 0xFFFF);
    EXPECT_TRUE(map->home.isSafe());
    map->setRawValueByName("rpmLimit", 1);
    EXPECT_FALSE(map->home.isSafe());
    const TempFolder folder;
    const wxString copy = folder.write("copy.qorn3", "");
    map->home.copied(copy);
    EXPECT_TRUE(map->home.isSafe());
    // Byte 31 lies behind the two tables but within the table size of 32, so it still counts as a
    // change.
    map->tablesImage[31] ^= 1;
    EXPECT_FALSE(map->home.isSafe());
    // Put back so that the next answer comes from the deleted file and not from a difference in
    // the values.
    map->tablesImage[31] ^= 1;
    wxRemoveFile(copy);
    EXPECT_FALSE(map->home.isSafe()) << "what was deleted holds nothing";

    EXPECT_TRUE(map->differsFromEcuImage());
    map->ecuVariables = map->variablesImage;
    map->ecuTables = map->tablesImage;
    map->ecuVariables[32] = 1; // behind the bytes in use
    EXPECT_FALSE(map->differsFromEcuImage());
    map->ecuTables[8] = 77;
    EXPECT_TRUE(map->differsFromEcuImage());
    // The reference has to be taken while curve still holds 9. The tables with 77 are copied in
    // afterwards, and 77 against 9 gives 1.
    map->saveReferenceCopy();
    map->tablesImage = map->ecuTables;
    EXPECT_EQ(map->getTable("curve")->getRawCell(0, 0), 77);
    EXPECT_EQ(map->getTable("curve")->compareCellWithEcu(0, 0), 1);

    EXPECT_FALSE(eMemoryMap().home.isSafe());
}

TEST_F(MemoryMapTest, CopiesHaveValuesOfTheirOwn) {
    map->userNames.setUserName(2, "Pump");
    auto copy = std::make_unique<eMemoryMap>(*map);
    copy->setRawValueByName("rpmLimit", 1);
    copy->getTable("curve")->setRawCell(0, 0, 1);
    copy->userNames.setUserName(2, "Fan");
    copy->undo.addOperation("edit");

    EXPECT_EQ(map->getRawValueByName("rpmLimit"), 7000);
    EXPECT_EQ(map->getTable("curve")->getRawCell(0, 0), 9);
    EXPECT_EQ(map->userNames.getUserName(2), "Pump");
    EXPECT_FALSE(map->undo.canUndo());
    EXPECT_TRUE(copy->isScratch());
    EXPECT_TRUE(copy->userNames.dirtyPages.none());

    map.reset();
    // The source is gone by now, so entries, cells and reference must all lie in the copy. Its
    // cell holds 1 against a reference of 9, which gives -1.
    EXPECT_EQ(copy->getRawValueByName("rpmLimit"), 1);
    EXPECT_EQ(copy->getTable("curve")->compareCellWithEcu(0, 0), -1);
}

TEST_F(MemoryMapTest, InitMasksBelongToTheBitsOfTheirVariable) {
    map->addInitMask(*map->getVariable("passwdEnabled"), 2);
    map->addInitMask(*map->getVariable("rpmLimit"), 4);
    eMemoryMapEntry outside;
    ASSERT_TRUE(outside.setStorage("word"));
    // A word at 4095 would also need byte 4096. It is left out as a whole: not even byte 4095 has
    // a mask below.
    outside.byteOffset = 4095;
    map->addInitMask(outside, 1);

    const eMemoryMapEntry& field = *map->getVariable("passwdEnabled");
    // passwdEnabled is bit 0 of its byte: 0xFF includes it and gives its mask 2, while 0xFE covers
    // just the other bits and gives 0. rpmLimit owns both of its bytes, so the top bit of the
    // second one counts too.
    EXPECT_EQ(map->initMaskOfChangedBits(field.byteOffset, 0xFF), 2u);
    EXPECT_EQ(map->initMaskOfChangedBits(field.byteOffset, 0xFE), 0u);
    EXPECT_EQ(map->initMaskOfChangedBits(map->getVariable("rpmLimit")->byteOffset + 1, 0x80), 4u);
    for (const int byte : {4095, 4096, -1})
        EXPECT_EQ(map->initMaskOfChangedBits(byte, 0xFF), 0u);
}

TEST_F(MemoryMapTest, ScalesAllCellsOfATable) {
    // 9 * 2.5 - 1 is 21.5, and the cell ends up with 21. An unknown table name is passed over.
    map->scaleTable("curve", 2.5f, -1);
    EXPECT_EQ(map->getTable("curve")->getRawCell(3, 0), 21);
    map->scaleTable("missing", 2, 0);
}

TEST_F(MemoryMapTest, NamesOfOlderProjectsMove) {
    wxXmlNode project(wxXML_ELEMENT_NODE, "project");
    // A node made with a parent hooks itself into it and is deleted along with it, so nothing here
    // needs a delete.
    auto* names = new wxXmlNode(&project, wxXML_ELEMENT_NODE, "userNames");
    auto* name = new wxXmlNode(names, wxXML_ELEMENT_NODE, "userName");
    name->AddAttribute("id", "36");
    name->AddAttribute("name", "Clutch");
    // In a project of version 3025 the id 36 means the slot that is now 40; with 3026 the id is
    // taken as it stands.
    for (const auto& [version, slot] : std::initializer_list<std::pair<int, int>>{{3025, 40}, {3026, 36}}) {
        map->projectFirmwareVersion = version;
        map->loadUserNames(project);
        EXPECT_EQ(map->userNames.getUserName(slot), "Clutch") << version;
    }
}
