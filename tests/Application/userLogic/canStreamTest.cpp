/*
 * Tests the table of CAN messages with their items and the editor that changes it in a memory map.
 * Random edits run on the table beside a plain list, then on arbitrary bytes, where just the
 * bounds are checked. CanStreamEdit is followed from its first change through finish() to
 * takeBack(), by the bytes in the map and the writes that a recording ECU collects. Further tests
 * cover the restart mask and the faults reported for settings that cannot work.
 */
#include "Application/userLogic/canStreamEdit.h"
#include "support/common/configTrees.h"
#include "support/common/ecuRecorder.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gmock/gmock.h>

#include <random>

namespace {

using testing::ElementsAre;

/// Messages are told apart by their ids, and items by their offsets.
using PlainList = std::vector<std::pair<int, std::vector<int>>>;

PlainList listOf(const eUserCANStreamTable& table) {
    PlainList list;
    for (int m = 0; m < table.messageCount(); ++m) {
        list.push_back({int(table.messages[m].id), {}});
        for (const eUserCANItem& item : table.itemsOf(m))
            list.back().second.push_back(item.offset);
    }
    return list;
}

/// Does the same to the table and to the list.
void changeAtRandom(eUserCANStreamTable& table, PlainList& list, std::mt19937& random) {
    // Numbers below 30000 fit the 16 bits of an offset. Eleven of the twenty actions insert and
    // six remove an item, so the table fills up in the long run.
    const int number = random() % 30000, action = random() % 20;
    if (list.empty() || action < 2) {
        table.appendMessage({.id = unsigned(number)});
        // A ninth message must leave the table as it is, so the list does not take it either.
        if (list.size() < 8) list.push_back({number, {}});
        return;
    }
    const int message = random() % list.size();
    std::vector<int>& items = list[message].second;
    if (action == 2) {
        table.removeMessage(message);
        list.erase(list.begin() + message);
    } else if (action < 9 && !items.empty()) {
        const int item = random() % items.size();
        table.removeItems(message, item, 1);
        items.erase(items.begin() + item);
    } else if (table.insertItem(message, {.offset = std::int16_t(number)})) {
        items.push_back(number);
    }
}

TEST(CanStreamTable, StaysPackedAndEqualToAPlainList) {
    std::mt19937 random(12);
    eUserCANStreamTable table{.unused = 0x5A};
    PlainList list;
    int mostItems = 0;
    for (int step = 0; step < 5000; ++step) {
        changeAtRandom(table, list, random);
        ASSERT_EQ(listOf(table), list) << step;
        int items = 0;
        for (const auto& message : list)
            items += message.second.size();
        // The end of the used items equals their sum only if no gap is left between the messages.
        ASSERT_EQ(table.usedItemEnd(), items) << step;
        mostItems = std::max(mostItems, items);
    }
    EXPECT_EQ(mostItems, 32);
    EXPECT_EQ(table.unused, 0x5A);
}

TEST(CanStreamTable, AnyBytesCanBeListedAndEdited) {
    std::mt19937 random(13);
    for (int round = 0; round < 300; ++round) {
        std::vector<std::uint8_t> bytes(sizeof(eUserCANStreamTable));
        // Odd rounds take any byte; even rounds clear bits 5 and 6, so that 0x7F becomes 0x1F.
        std::ranges::generate(bytes, [&] { return round % 2 ? random() : random() & 0x9F; });
        eUserCANStreamTable& table = *eUserCANStreamTable::in(bytes);
        for (int step = 0; step < 30; ++step) {
            // The list is read anew each step, as it serves just to pick a message and an item
            // that exist; it is not compared afterwards.
            PlainList list = listOf(table);
            changeAtRandom(table, list, random);
            ASSERT_LE(table.usedItemEnd(), 32);
        }
    }
}

TEST(CanStreamEdit, SendsEachChangeAndTakesAllBack) {
    const TestFoundation foundation;
    eMemoryMap map;
    loadDelivered(map);
    EcuRecorder ecu;
    map.ecu = &ecu;
    const auto before = map.tablesImage;
    const auto bytes = map.getTable(canStreamTableName)->bytes();
    // Each change sends the whole table: the items start at byte 122, and 32 of 6 bytes each end
    // at 314.
    const wxString table = wxString::Format("tables %d 314", map.getTable(canStreamTableName)->byteOffset);
    const auto sent = [&](const Result<void>& result) {
        EXPECT_TRUE(result);
        // Taking the writes out leaves the recorder empty, so each check sees those of its own
        // call.
        return std::exchange(ecu.writes, {});
    };

    CanStreamEdit edit(map);
    EXPECT_THAT(sent(edit.appendMessage({})), ElementsAre(table));
    EXPECT_THAT(sent(edit.insertItem(0, eUserCANItem::proposal(false))), ElementsAre(table));
    EXPECT_THAT(bytes.subspan(1, 16), ElementsAre(1, 0, 5, 0, 0xE0, 0, 0, 0x62, 0, 0, 0, 0, 0, 0, 0, 0));
    EXPECT_THAT(bytes.subspan(122, 6), ElementsAre(1, 0x10, 1, 1, 0, 0));

    eUserCANItem item;
    item.setChannel(600);
    item.offset = 0x1200;
    // Has to follow the offset, since the bits go into its low byte: 0x1200 becomes 0x1223, stored
    // as 0x23, 0x12.
    item.setBits(3, 2);
    sent(edit.changeItem(0, 0, item));
    EXPECT_THAT(bytes.subspan(122, 6), ElementsAre(0x58, 0x90, 1, 1, 0x23, 0x12));

    eUserCANMessage message = edit.table().messages[0];
    message.id = 0x123;
    EXPECT_THAT(sent(edit.changeMessage(0, message)), ElementsAre(table));
    message.isReceived = 1;
    EXPECT_THAT(sent(edit.changeMessage(0, message)), ElementsAre(table))
        << "a running engine restarts nothing";
    EXPECT_TRUE(edit.table().itemsOf(0).empty());
    // The restart mask goes out with finish(), and all edits up to here together are one undo
    // step.
    EXPECT_THAT(sent(edit.finish()), ElementsAre(table, "mask 1024"));
    EXPECT_EQ(map.undo.stepCount(), 1);

    EXPECT_FALSE(sent(edit.takeBack()).empty());
    EXPECT_EQ(map.tablesImage, before);
    EXPECT_EQ(map.undo.stepCount(), 0);
}

TEST(CanStreamEdit, RestartsTheCanBusAndNotTheCams) {
    for (const int version : {3070, 3075}) {
        const TestDefinition delivered(version);
        const auto maskOf = [&](const char* name) {
            return delivered.map.initMaskOf(*delivered.map.getVariable(name));
        };
        const auto mask = InitMaskMap::ofTable(*delivered.map.getTable(canStreamTableName));
        EXPECT_EQ(mask, maskOf("canBusSpeed"));
        // Equal masks alone would not show this, as the one of canBusSpeed could hold the cam bits
        // too.
        EXPECT_EQ(mask & maskOf("vvtCam1TriggerOffset"), 0u);
    }
}

} // namespace

TEST(CanStreamTable, SaysWhatCannotWork) {
    eUserCANStreamTable table;
    // 0x900 is above 0x7FF, the highest id of 11 bits, and becomes valid with the 29 bits of an
    // extended one.
    table.appendMessage({.id = 0x900, .lastDataByte = 3});
    EXPECT_NE(table.faultOf(0), "");
    table.messages[0].isExtended = 1;
    EXPECT_EQ(table.faultOf(0), "");

    struct Case {
        eUserCANItem first, second; ///< the second one is judged
        bool isFaulty;
    };
    const auto word = [](int place) {
        return eUserCANItem{.bytePosition = std::uint16_t(place), .typeCode = 6};
    };
    const auto bits = [](int place, int position, int count) {
        eUserCANItem item{.bytePosition = std::uint16_t(place), .typeCode = 7};
        item.setBits(position, count);
        return item;
    };
    // Data bytes 0 to 3 count. A word at 1 shares byte 1 with the word at 0, bits 0 to 3 meet the
    // single bit 3, and a field of no bits is a fault by itself.
    const Case cases[] = {
        {word(0), word(2), false},
        {word(0), word(1), true},
        {word(0), word(3), true}, // its second byte is beyond the end
        {bits(0, 0, 4), bits(0, 4, 4), false},
        {bits(0, 0, 4), bits(0, 3, 1), true},
        {word(0), bits(2, 0, 0), true},
    };
    for (const Case& each : cases) {
        eUserCANStreamTable items = table;
        ASSERT_TRUE(items.insertItem(0, each.first) && items.insertItem(0, each.second));
        EXPECT_EQ(!items.faultOf(0, 1).empty(), each.isFaulty) << &each - cases;
    }
    ASSERT_TRUE(table.insertItem(0, word(0)) && table.insertItem(0, word(0)));
    table.messages[0].isReceived = 1;
    EXPECT_EQ(table.faultOf(0, 1), "") << "two channels may come from the same bytes";
}
