/*
 * Reads and edits the CAN stream table where it lies, as packed records over raw bytes. Messages
 * point into one shared item array by a first index and a count, so inserting or removing items
 * moves those behind and corrects the indexes of other messages. `itemCount` limits what the bytes
 * claim to what the array holds, and the item functions build on it. The fault checks look at one
 * message or item at a time, and `remapChannels` turns places in an older frame into channel ids.
 */
#include "Application/userLogic/canStreamTable.h"

#include "Application/liveData/logMap.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

/// The bits of a message that an item fills. Byte 0 has the lowest.
std::uint64_t bitsOf(const eUserCANItem& item) {
    const int count = item.isBitField() ? item.bitCount() : 8 * item.byteCount();
    const int first = 8 * item.bytePosition + (item.isBitField() ? item.bitPosition() : 0);
    // A bit field can start at bit 8 * 7 + 15 = 71, and shifting a 64-bit number that far is
    // undefined, hence the guard. A two-byte item at byte 2 gives 0xFFFF << 16.
    return first < 64 ? ((std::uint64_t{1} << count) - 1) << first : 0;
}

} // namespace

eUserCANItem eUserCANItem::proposal(bool isReceived) {
    constexpr int vehicleSpeed = 144;
    eUserCANItem item;
    if (isReceived) item.setChannel(vehicleSpeed);
    return item;
}

// Id 600 is split into 88 in the low nine bits and 1 in the high one. Bits above the tenth are
// lost, so an id must be below 1024.
void eUserCANItem::setChannel(int id) {
    channelLow = id & 0x1FF;
    channelHigh = id >> 9 & 1;
}

// Position 3 and width 2 give a low byte of 0x23, and the high byte stays. Each number must fit
// into four bits, or it runs into its neighbour.
void eUserCANItem::setBits(int position, int count) {
    offset = static_cast<std::int16_t>((offset & ~0xFF) | count << 4 | position);
}

// No copy is made: writes go to the given bytes, which must outlive the pointer.
eUserCANStreamTable* eUserCANStreamTable::in(std::span<std::uint8_t> bytes) {
    return bytes.size() < sizeof(eUserCANStreamTable) ? nullptr
                                                      : reinterpret_cast<eUserCANStreamTable*>(bytes.data());
}

int eUserCANStreamTable::messageCount() const {
    return std::min<int>(storedMessageCount, messageSlots);
}

// A message that claims 5 items from slot 30 on gets 2, and one that starts at slot 32 or later
// gets none.
int eUserCANStreamTable::itemCount(int message) const {
    const eUserCANMessage& record = messages.at(message);
    return std::min<int>(record.itemCount, std::max(0, itemSlots - record.firstItem));
}

std::span<eUserCANItem> eUserCANStreamTable::itemsOf(int message) {
    // An empty message may hold a first index beyond the array, from which no subspan may be
    // taken.
    return std::span(items).subspan(itemCount(message) ? messages[message].firstItem : 0, itemCount(message));
}

std::span<const eUserCANItem> eUserCANStreamTable::itemsOf(int message) const {
    return const_cast<eUserCANStreamTable*>(this)->itemsOf(message);
}

int eUserCANStreamTable::usedItemEnd() const {
    int end = 0;
    for (int m = 0; m < messageCount(); ++m)
        if (itemCount(m) > 0) end = std::max(end, messages[m].firstItem + itemCount(m));
    return end;
}

bool eUserCANStreamTable::isSound() const {
    for (int m = 0; m < messageCount(); ++m)
        if (itemCount(m) != messages[m].itemCount) return false;
    return messageCount() == storedMessageCount;
}

void eUserCANStreamTable::shiftFirstItemIndexes(int from, int delta) {
    for (int m = 0; m < messageCount(); ++m)
        if (itemCount(m) > 0 && messages[m].firstItem >= from) messages[m].firstItem += delta;
}

eUserCANMessage eUserCANStreamTable::nextMessage() const {
    eUserCANMessage next;
    const auto present = std::span(messages).first(messageCount());
    while (std::ranges::any_of(present, [&](const eUserCANMessage& each) { return each.id == next.id; }))
        ++next.id;
    return next;
}

void eUserCANStreamTable::appendMessage(eUserCANMessage message) {
    if (messageCount() == messageSlots) return;
    message.firstItem = usedItemEnd();
    message.itemCount = 0;
    messages[storedMessageCount++] = message;
}

void eUserCANStreamTable::removeMessage(int message) {
    const int count = messageCount();
    if (message < 0 || message >= count) return;
    // Must come before the records move up, because the removal finds the items through this
    // message's own record.
    removeItems(message, 0, itemCount(message));
    std::shift_left(messages.begin() + message, messages.begin() + count, 1);
    storedMessageCount = count - 1;
}

bool eUserCANStreamTable::insertItem(int message, const eUserCANItem& item) {
    const int count = itemCount(message), end = usedItemEnd();
    if (end == itemSlots || count == maxItemsPerMessage) return false;

    // The index of an empty message is not kept up, and may point into another one's items by now.
    int previous = message;
    while (previous >= 0 && itemCount(previous) == 0)
        --previous;
    // If message 0 fills slots 0 and 1, message 1 is empty and message 2 starts at slot 2, a new
    // item of message 1 goes to slot 2, and message 2 then starts at 3.
    const int slot = previous < 0 ? 0 : messages[previous].firstItem + itemCount(previous);

    shiftFirstItemIndexes(slot, 1);
    std::shift_right(items.begin() + slot, items.begin() + end + 1, 1);
    items[slot] = item;
    if (count == 0) messages[message].firstItem = slot;
    messages[message].itemCount = count + 1;
    return true;
}

void eUserCANStreamTable::removeItems(int message, int first, int count) {
    const int before = itemCount(message);
    if (count <= 0 || first < 0 || first + count > before) return;
    const int slot = messages[message].firstItem + first;
    messages[message].itemCount = before - count;
    // Only messages that start behind the gap move: when 2 items go from slot 5 on, a message that
    // started at slot 7 starts at 5.
    shiftFirstItemIndexes(slot + count, -count);
    std::shift_left(items.begin() + slot, items.end(), count);
}

wxString eUserCANStreamTable::faultOf(int message) const {
    constexpr int largestStandardId = 0x7FF;
    const eUserCANMessage& record = messages.at(message);
    return record.id > largestStandardId && !record.isExtended ? localizedText(Text::canIdNeedsExtended)
                                                               : wxString();
}

wxString eUserCANStreamTable::faultOf(int message, int item) const {
    const auto all = itemsOf(message);
    const eUserCANItem& record = all[item];
    const int bytes = messages.at(message).lastDataByte + 1;
    if (record.isBitField() && record.bitCount() == 0) return localizedText(Text::canBitsMissing);
    // Counted in bits: a two-byte item at byte 7 ends at 72, beyond the 64 of a full message.
    const int end = 8 * record.bytePosition +
                    (record.isBitField() ? record.bitPosition() + record.bitCount() : 8 * record.byteCount());
    if (end > 8 * bytes) return localizedText(Text::canItemBeyondMessage);
    if (messages.at(message).isReceived) return {}; // several may read the same bytes
    for (const eUserCANItem& other : all)
        if (&other != &record && (bitsOf(other) & bitsOf(record)) != 0)
            return localizedText(Text::canItemsOverlap);
    return {};
}

std::set<wxString> eUserCANStreamTable::remapChannels(const eLogMap& reference, const eLogMap& live) {
    std::set<wxString> lost;
    for (eUserCANItem& item : items) {
        if (item.channel() == 0) continue;
        const wxString name = item.channel() < reference.channelCount()
                                  ? reference.entryAt(item.channel()).name
                                  : wxString::Format("#%d", item.channel());
        const eLogMapEntry* const channel = live.findChannel(ifDefined(name));
        item.setChannel(channel ? channel->guid : 0);
        // Slots behind the used ones are converted too, but not reported. The conversion must run
        // only once, since a second run would read the new ids as places in the reference frame.
        if (!channel && &item - items.data() < usedItemEnd()) lost.insert(name);
    }
    return lost;
}

const CanTypeNames& namesOf(CanItemType type) {
    static constexpr CanTypeNames names[] = {
        {"CONST", "", "u8"},
        {"8bits unsigned", "8 bits unsigned", "u8"},
        {"8bits signed", "8 bits signed", "s8"},
        {"16bits signed big endian", "16 bits signed big endian", "s16-be"},
        {"16bits signed little endian", "16 bits signed little endian", "s16-le"},
        {"16bits unsigned big endian", "16 bits unsigned big endian", "u16-be"},
        {"16bits unsigned little endian", "16 bits unsigned little endian", "u16-le"},
        {"", "Bitfield", "u8"},
    };
    // The three-bit type code picks one of eight rows, so the rows must keep the order of
    // `CanItemType`.
    return names[static_cast<int>(type)];
}
