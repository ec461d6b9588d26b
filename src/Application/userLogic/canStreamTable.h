#pragma once

#include <wx/string.h>

#include <array>
#include <cstdint>
#include <set>
#include <span>

class eLogMap;

/// The bytes of the memory-map table "userCANStream", which the ECU executes as they stand: up to 8 CAN
/// messages that it sends or receives, and the 32 items that tie their data bytes to live channels.
///
/// The items of a message lie side by side. A file or a blank ECU may fill the table with anything, so counts
/// and indexes are read through the functions below, which never leave it. They change no byte that they need
/// not.

enum class CanItemType {
    constant,
    u8,
    s8,
    s16BigEndian,
    s16LittleEndian,
    u16BigEndian,
    u16LittleEndian,
    bitField
};

/// Fields are little-endian and packed. A new record is what the editor proposes.
struct [[gnu::packed, gnu::may_alias]] eUserCANMessage {
    std::uint32_t id : 29 = 0x500;
    std::uint32_t lastDataByte : 3 = 7; ///< the data length − 1
    std::uint8_t firstItem : 7 = 0;     ///< means nothing while the message has no items
    std::uint8_t isExtended : 1 = 0;
    std::uint8_t timeout : 3 = 0; ///< place in `canTimeouts`
    std::uint8_t spare : 5 = 0;   ///< unknown to the client, and kept
    std::uint8_t isReceived : 1 = 0;
    std::uint8_t itemCount : 4 = 0;
    std::uint8_t rate : 3 = 3; ///< place in `canIntervals`
    std::array<std::uint8_t, 8> defaultData{};
};

/// On the bus stands the channel's raw value × multiplier ÷ divider + offset.
struct [[gnu::packed, gnu::may_alias]] eUserCANItem {
    std::uint16_t channelLow : 9 = 1;
    std::uint16_t bytePosition : 3 = 0;
    std::uint16_t typeCode : 3 = 1;
    std::uint16_t channelHigh : 1 = 0;
    std::uint8_t multiplier = 1;
    std::uint8_t divider = 1;
    std::int16_t offset = 0; ///< a bit field keeps its position and its width in the low byte

    /// What the editor proposes for a message of this direction.
    static eUserCANItem proposal(bool isReceived);

    /// The id of a live channel; 0 for none.
    int channel() const {
        return channelLow | channelHigh << 9;
    }
    void setChannel(int id);

    CanItemType type() const {
        return static_cast<CanItemType>(typeCode);
    }
    bool isBitField() const {
        return type() == CanItemType::bitField;
    }
    int byteCount() const {
        return type() >= CanItemType::s16BigEndian && !isBitField() ? 2 : 1;
    }
    int bitPosition() const {
        return offset & 0xF;
    }
    int bitCount() const {
        return offset >> 4 & 0xF;
    }
    void setBits(int position, int count);
};

struct [[gnu::may_alias]] eUserCANStreamTable {
    static constexpr int messageSlots = 8;
    static constexpr int itemSlots = 32;
    static constexpr int maxItemsPerMessage = 15;

    std::uint8_t unused = 0;
    std::uint8_t storedMessageCount = 0;
    std::array<eUserCANMessage, messageSlots> messages;
    std::array<eUserCANItem, itemSlots> items;

    /// The table in these bytes; null when they are too few.
    static eUserCANStreamTable* in(std::span<std::uint8_t> bytes);

    int messageCount() const;
    /// The items that a message really has.
    std::span<eUserCANItem> itemsOf(int message);
    std::span<const eUserCANItem> itemsOf(int message) const;
    /// The slot behind the last item of all.
    int usedItemEnd() const;
    /// False when it promises more messages or items than it has room for.
    bool isSound() const;

    /// What the editor proposes for a further message: an id that none of the others has.
    eUserCANMessage nextMessage() const;
    /// Without its items. Does nothing when all slots are taken.
    void appendMessage(eUserCANMessage message);
    void removeMessage(int message);
    /// Behind the message's other items. False when the table or the message is full.
    bool insertItem(int message, const eUserCANItem& item);
    void removeItems(int message, int first, int count);

    /// Why the ECU cannot run a message as it stands, in words for the user; empty when all is well. Its id
    /// may need the extended form.
    wxString faultOf(int message) const;
    /// The same for one of its items: beyond the end, without a bit, or over another one that is sent.
    wxString faultOf(int message, int item) const;

    /// The previous generation stored a channel's place in its own frame (`reference`), not its id. A channel
    /// that today's firmware lacks becomes none. Returns the names of those that a message has lost so.
    std::set<wxString> remapChannels(const eLogMap& reference, const eLogMap& live);

private:
    int itemCount(int message) const;
    void shiftFirstItemIndexes(int from, int delta);
};

static_assert(sizeof(eUserCANMessage) == 15 && sizeof(eUserCANItem) == 6 &&
              sizeof(eUserCANStreamTable) == 314);

/// Milliseconds by code; a timeout of 0 is none.
inline constexpr std::array canIntervals{10, 20, 50, 100, 500};
inline constexpr std::array canTimeouts{0, 100, 500, 1000};

/// What the item list, the item editor and exported messages call a type.
struct CanTypeNames {
    const char* inList;
    const char* inEditor;
    const char* inExport;
};
const CanTypeNames& namesOf(CanItemType type);
