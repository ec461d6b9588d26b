/*
 * Builds the property windows for one message and for one item of the CAN stream. Each record
 * comes by value, the rows write into that copy, and it is returned only after OK, so cancelling
 * leaves the caller's record alone. The rows are handed over as a function, not as a finished
 * list, because some of them depend on what other rows change, such as the direction or the data
 * type.
 */
#include "UI/userLogic/canRecordDialogs.h"

#include "Application/liveData/channelChoices.h"
#include "Application/liveData/liveData.h"
#include "Application/userLogic/operatorFields.h"
#include "Foundation/texts/textNames.h"
#include "UI/properties/channelRow.h"
#include "UI/properties/propertyWindow.h"

namespace {

// The code of a choice is its place in `milliseconds`, since the record stores that place and not
// the time. A time of 0 reads as "No timeout".
ePropertyEnumList timeChoices(std::span<const int> milliseconds) {
    ePropertyEnumList choices;
    for (const int time : milliseconds)
        choices.push_back({time ? wxString::Format("%d ms", time) : wxString("No timeout"),
                           static_cast<int>(choices.size())});
    return choices;
}

ePropertyEnumList typeChoices() {
    ePropertyEnumList choices;
    // The codes run from 1 up to and including `bitField`; code 0 is not offered.
    for (int code = 1; code <= static_cast<int>(CanItemType::bitField); ++code)
        choices.push_back({namesOf(static_cast<CanItemType>(code)).inEditor, code});
    return choices;
}

ePropertyEnumList receivableChoices() {
    ePropertyEnumList choices;
    // The user picks by text, but the value of a choice is the channel's id in the project's log
    // map, which is what the item stores.
    for (const ChannelChoice& choice : buildReceivableChannelList(projectLogMap()))
        choices.push_back({choice.text, projectLogMap().getChannelId(choice.channel)});
    return choices;
}

/// What multiplier, divider and offset build on: "bar × 16". Users read the channel in its unit.
wxString storedForm(int id) {
    const eLogMapEntry& channel = channelOfId(projectLogMap(), id);
    return channel.unit() +
           (channel.divider == 1 ? wxString() : wxString::Format(L" \u00D7 %g", channel.divider));
}

PropertyRows messageRows(eUserCANMessage& message) {
    // The setters hold a reference to `message`, so the record must outlive the rows. The DLC row
    // shows a length while the record holds the index of the last byte: index 7 reads as 8, and a
    // length of 1 is stored as 0. The largest ID is that of the 29 bits of an extended CAN
    // identifier. A received message has a timeout where a sent one has an interval, each with its
    // own field and table.
    PropertyRows rows{
        numberRow("Message ID(HEX)", {int(message.id), [&](int id) { message.id = id; }},
                  {.maximum = 0x1FFFFFFF, .hexadecimal = true}),
        numberRow("DLC", {message.lastDataByte + 1, [&](int length) { message.lastDataByte = length - 1; }},
                  {.minimum = 1, .maximum = 8}),
        switchRow("Extended ID", {bool(message.isExtended), [&](bool on) { message.isExtended = on; }}),
        switchRow("RX msg", {bool(message.isReceived), [&](bool on) { message.isReceived = on; }}),
        message.isReceived
            ? choiceRow("Timeout interval", {int(message.timeout), [&](int code) { message.timeout = code; }},
                        timeChoices(canTimeouts))
            : choiceRow("Update interval", {int(message.rate), [&](int code) { message.rate = code; }},
                        timeChoices(canIntervals))};
    // Each default byte gets a row, whatever the DLC is. `place` counts along for the label, and
    // the reference lets the row reach the byte in the record.
    for (int place = 0; std::uint8_t & byte : message.defaultData)
        rows.push_back(
            numberRow(wxString::Format("Byte[%d](HEX)", place++), byte, {.maximum = 255, .hexadecimal = true})
                .tinted(Tints::lilac));
    return rows;
}

} // namespace

std::optional<eUserCANMessage> editCanMessage(wxWindow* parent, eUserCANMessage message) {
    ePropertyWindow window(parent, localizedText(Text::canMessageTitle),
                           [&] { return messageRows(message); });
    return window.layoutAndShow() ? std::optional(message) : std::nullopt;
}

std::optional<eUserCANItem> editCanItem(wxWindow* parent, eUserCANItem item, bool isReceived) {
    // Offset and bits share a byte, which only OK decides.
    int offset = item.offset, bitPosition = item.bitPosition(), bitCount = item.bitCount();
    // Holds references to `item` and to the locals above, which therefore have to live until the
    // window is done.
    const auto describe = [&] {
        constexpr Rgb scaling = Tints::cyan, bits{221, 222, 255};
        // The channel row reports "none" as `noChannelId`, while the record stores 0 for it.
        const Bound<int> channel{item.channel(),
                                 [&](int id) { item.setChannel(id == noChannelId ? 0 : id); }};
        PropertyRows rows{
            (isReceived ? choiceRow("Log channel", channel, receivableChoices())
                        : ecuChannelRow("Log channel", channel))
                .tinted(Tints::mint),
            infoRow("Stored as", storedForm(item.channel())).tinted(Tints::mint),
            choiceRow("Data type", {int(item.typeCode), [&](int code) { item.typeCode = code; }},
                      typeChoices())
                .tinted(Tints::yellow),
            numberRow("Byte pos", {int(item.bytePosition), [&](int place) { item.bytePosition = place; }},
                      {.maximum = 7})
                .tinted(Tints::pink),
            numberRow("Multiplier", item.multiplier, {.minimum = 1, .maximum = 255}).tinted(scaling),
            numberRow("Divider", item.divider, {.minimum = 1, .maximum = 255}).tinted(scaling)};
        // The rows of both kinds write to locals, so an offset typed before a change to a bit
        // field is still there after the change back.
        if (item.isBitField()) {
            rows.push_back(numberRow("Bit position", bitPosition, {.maximum = 15}).tinted(bits));
            rows.push_back(numberRow("Num bits", bitCount, {.maximum = 15}).tinted(bits));
        } else {
            rows.push_back(
                numberRow("Offset", offset, {.minimum = -32768, .maximum = 32767}).tinted(scaling));
        }
        return rows;
    };
    ePropertyWindow window(parent, isReceived ? "User CAN Message Rx" : "User CAN Message Tx", describe);
    if (!window.layoutAndShow()) return std::nullopt;
    // The offset has to be written first: in a bit field `setBits` then puts position and count
    // into the shared place, and the other order would overwrite them. The limits of the row,
    // −32768 to 32767, are those of 16 bits, so the cast cuts nothing off what was typed.
    item.offset = static_cast<std::int16_t>(offset);
    if (item.isBitField()) item.setBits(bitPosition, bitCount);
    return item;
}
