/*
 * Tests saving, loading and exporting the user CAN stream. The fixture loads a delivered map and
 * its live channels and starts the stream with one message; tests add items through table(), which
 * edits the bytes inside the map, so saveStream sees them at once. Most cases save the stream,
 * alter one piece of the text and read the altered copy back.
 */
#include "Project/files/canStreamFile.h"

#include "Application/liveData/logMap.h"
#include "Application/userLogic/canStreamEdit.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gmock/gmock.h>

#include <cstring>

namespace {

class CanStreamFile : public testing::Test {
protected:
    CanStreamFile() {
        loadDelivered(map);
        EXPECT_TRUE(channels.parseXMLFile(foundation.program.liveDefinition(3075)));
        // Needs the definition loaded above, because table() looks the stream up among the map's
        // tables.
        table().appendMessage({});
    }

    eUserCANStreamTable& table() {
        return *eUserCANStreamTable::in(map.getTable(canStreamTableName)->bytes());
    }

    /// The saved stream, with one text in place of another.
    Result<LoadedCanStream> readChanged(const char* from, const char* to) {
        EXPECT_TRUE(saveStream(map, path));
        wxString text = fileContent(path);
        // Replaces the first occurrence only. A count other than 1 means that the saved format no
        // longer contains the text, and the case would test nothing.
        EXPECT_EQ(text.Replace(from, to, false), 1u) << from;
        return readStream(foundation.folder.write("changed.canstr", text.utf8_string()));
    }

    TestFoundation foundation;
    eMemoryMap map;
    eLogMap channels;
    const wxString path = foundation.folder.path("stream");
};

TEST_F(CanStreamFile, OnlyAWholeAndSoundStreamComesBack) {
    table().insertItem(0, {.offset = -40});
    // A decimal comma in the version is accepted like a point, and the table must come back byte
    // for byte.
    const auto same = readChanged("3.0", "3,0");
    ASSERT_TRUE(same);
    EXPECT_FALSE(same->isOld);
    EXPECT_EQ(std::memcmp(&same->table, &table(), sizeof table()), 0);

    // Each case spoils one thing, among them the version, the closing tag, the table name, the
    // amount of data and single values. 1E0 does not fit in a byte, and EO ends in a letter that
    // is no hex digit.
    const std::tuple<const char*, const char*, Text> cases[] = {
        {"3.0", "three", Text::unknownFileVersion},
        {"</tables>", "", Text::canStreamNotLoaded},
        {"name=\"userCANStream", "name=\"veTable", Text::canStreamNotLoaded},
        {"0 0 0 \"", "\"", Text::canStreamNotLoaded},
        {"data=\"0 1 ", "data=\"0 9 ", Text::canStreamNotLoaded},
        {" E0 0 ", " E0 20 ", Text::canStreamNotLoaded},
        {" E0 ", " 1E0 ", Text::canStreamNotLoaded},
        {" E0 ", " EO ", Text::canStreamNotLoaded},
    };
    for (const auto& [from, to, message] : cases) {
        const auto loaded = readChanged(from, to);
        EXPECT_TRUE(!loaded && loaded.error() == localizedText(message)) << to;
    }
}

TEST_F(CanStreamFile, AnOldStreamNamesChannelsByTheirOldPlaces) {
    eLogMap reference(eLogMap::Role::reference);
    ASSERT_TRUE(reference.parseXMLFile(foundation.program.referenceLiveDefinition()));
    // Old files name a channel by its place in the reference list. The first item has the place of
    // CLT, the second one that no channel is expected to have.
    for (const int place : {reference.findChannelIndex("CLT"), 1000}) {
        eUserCANItem item{.bytePosition = 5};
        item.setChannel(place);
        table().insertItem(0, item);
    }
    auto loaded = readChanged(" version=\"3.0\"", "");
    ASSERT_TRUE(loaded && loaded->isOld);
    // Remapping goes from place to name to the channel's guid. What cannot be resolved is returned
    // as #1000 and its channel becomes 0, while the other fields of an item stay.
    EXPECT_EQ(loaded->table.remapChannels(reference, channels), (std::set<wxString>{"#1000"}));
    EXPECT_EQ(loaded->table.items[0].channel(), channels.findChannel("CLT")->guid);
    EXPECT_EQ(int{loaded->table.items[0].bytePosition}, 5);
    EXPECT_EQ(loaded->table.items[1].channel(), 0);
}

TEST_F(CanStreamFile, AnExportedMessageTellsAReceiverHowToGetTheValuesBack) {
    eUserCANItem flags{.bytePosition = 7, .typeCode = 7};
    flags.setBits(3, 2);
    for (const eUserCANItem& item :
         {eUserCANItem{},
          {.bytePosition = 2, .typeCode = 3, .multiplier = 4, .divider = 2, .offset = -40},
          {.multiplier = 0},
          flags})
        table().insertItem(0, item);
    ASSERT_TRUE(exportCanx(table(), 0, channels, path));
    for (const char* element :
         {R"(<mob id="m_500" canbusID="500" isExtMsg="0" width="1">)", R"(<frame frequency="10">)",
          R"(<channel id="c_analogIn1" type="u8" byteOffset="0"/>)",
          R"(type="u8" byteOffset="7" bitCount="2" bitPosition="3"/>)"})
        EXPECT_THAT(fileContent(path).ToStdString(), testing::HasSubstr(element));

    const auto document = loadXmlFile(path);
    std::vector<const wxXmlNode*> described;
    for (const wxXmlNode& channel :
         XmlChildren(findXmlChild(findXmlChild(document->GetRoot(), "mob"), "frame")))
        described.push_back(&channel);
    ASSERT_EQ(described.size(), 3u);
    const auto attribute = [&](const char* name) { return attributeAsLong(described[1], name, 1); };
    // The bus carries 123 * 4 / 2 - 40 = 206. The exported attributes must describe the inverse,
    // for instance 206 * 2 / 4 + 20 = 123.
    constexpr int raw = 123, onTheBus = raw * 4 / 2 - 40;
    EXPECT_EQ(described[1]->GetAttribute("type"), "s16-be");
    EXPECT_EQ(attribute("byteOffset"), 2);
    EXPECT_EQ(onTheBus * attribute("multiplier") / attribute("divider") + attribute("offset"), raw);
}

} // namespace
