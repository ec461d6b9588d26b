/*
 * Turns the packed operators of user functions into single fields and readable text, and writes
 * fields back. One table gives each operation a name, a text pattern and the bit places of its
 * fields, and reading, writing and formatting all look a field up there. The operation code
 * therefore decides what the other bits mean, and must be set before a field is read or written.
 * Channel ids are resolved through the log map, which also supplies the scale for values.
 */
#include "Application/userLogic/operatorFields.h"

#include "Application/liveData/channelChoices.h"
#include "Application/liveData/logMap.h"

#include <cstring>

namespace {

using enum OperatorField;

/// Bits of the operator's first six bytes: 0 … 15 its value, 16 … 25 its channel, then the two times.
struct Place {
    OperatorField field;
    int firstBit;
    int bitCount;
};

constexpr Place channel{channel1, 16, 10};
// Each time takes 10 bits: 26 … 35 and 36 … 45. Operations without times reuse these bits, as the
// latch does bit 26 for its default state.
constexpr int firstTime = 26, secondTime = 36;

constexpr Place inValue(OperatorField field) {
    return {field, 0, 16};
}

struct Operation {
    const char* name;
    const char* text; ///< each "{}" takes the next field
    std::vector<Place> places;
};

// The pattern must end with two "{}" for the delays, because the operands fill the ones before.
Operation withDelays(const char* name, const char* text, std::vector<Place> operands) {
    operands.insert(operands.end(), {{trueDelay, firstTime, 10}, {falseDelay, secondTime, 10}});
    return {name, text, std::move(operands)};
}

/// In the order of `UserOperation`.
const Operation& operationOf(int code) {
    // The places must follow the order of the "{}" in the text, not that of the bits. Pulse packs
    // three fields into the value: 0x0103 is a count of 3 on the falling edge, without retrigger.
    static const Operation operations[] = {
        withDelays("Is True", "{} is true   {}{}", {channel}),
        withDelays("Is False", "{} is false   {}{}", {channel}),
        withDelays("Equal", "{} == {}  {}{}", {channel, inValue(constant)}),
        withDelays("Not Equal", "{} != {}  {}{}", {channel, inValue(constant)}),
        withDelays("Less", "{} < {}  {}{}", {channel, inValue(constant)}),
        withDelays("Less Or Equal", "{} <= {}  {}{}", {channel, inValue(constant)}),
        withDelays("Greater", "{} > {}  {}{}", {channel, inValue(constant)}),
        withDelays("Greater Or Equal", "{} >= {}  {}{}", {channel, inValue(constant)}),
        withDelays("And", "{} and {}  {}{}", {channel, inValue(channel2)}),
        withDelays("Or", "{} or {}  {}{}", {channel, inValue(channel2)}),
        withDelays("Xor", "{} xor {}  {}{}", {channel, inValue(channel2)}),
        withDelays("And Bitwise", "{} and {}  {}{}", {channel, inValue(bitMask)}),
        withDelays("Xor Bitwise", "{} xor {}  {}{}", {channel, inValue(bitMask)}),
        {"Flash", "flash {} :{}s|{}s", {channel, {timeOn, firstTime, 10}, {timeOff, secondTime, 10}}},
        {"Pulse",
         "pulse {}{} :{}s|{}s, ({}x{})",
         {channel,
          {edge, 8, 1},
          {timeOn, firstTime, 10},
          {timeOff, secondTime, 10},
          {count, 0, 8},
          {retrigger, 9, 1}}},
        {"Toggle",
         "toggle {}{}; set if {}; default {}",
         {channel, {edge, firstTime + 1, 1}, inValue(channel2), {defaultState, firstTime, 1}}},
        {"Set-reset latch",
         "set if {}; reset if {}; default {}",
         {channel, inValue(channel2), {defaultState, firstTime, 1}}},
        {"Changed", "changed {} threshold {} :{}s", {channel, inValue(threshold), {timeOn, firstTime, 10}}},
        {"Hysteresis",
         "hysteresis {}({}, {},{})",
         {{polarity, firstTime + 16, 1}, channel, inValue(lowerValue), {upperValue, firstTime, 16}}},
    };
    // A code outside the table still has its channel field, so the channel can be read and shown.
    static const Operation unknown{"Unknown function", "Unknown function", {channel}};
    return code >= 0 && code < std::ssize(operations) ? operations[code] : unknown;
}

// Null when the operation lacks the field. Otherwise the pointer leads into the static table and
// stays valid.
const Place* placeOf(int operation, OperatorField field) {
    const std::vector<Place>& places = operationOf(operation).places;
    const auto found = std::ranges::find(places, field, &Place::field);
    return found == places.end() ? nullptr : &*found;
}

// The record must not be larger than 8 bytes. The places count from the lowest bit of its first
// byte, which needs a little-endian machine.
std::uint64_t bitsOf(const eUserOperatorRecord& record) {
    std::uint64_t bits = 0;
    std::memcpy(&bits, &record, sizeof record);
    return bits;
}

std::uint64_t maskOf(const Place& place) {
    return ((std::uint64_t{1} << place.bitCount) - 1) << place.firstBit;
}

wxString fieldText(const eUserOperatorRecord& record, OperatorField field, const eLogMap& channels) {
    const int number = readField(record, field, channels);
    // These fields need words of their own. A delay of 15 reads " ,Delay T= 1.5s", and one of 0
    // leaves no text at all.
    switch (field) {
    case edge:
        return number ? ".falling" : ".rising";
    case polarity:
        return number ? " below" : " above";
    case retrigger:
        return number ? ",retrigger" : "";
    case defaultState:
        return number ? "true" : "false";
    case trueDelay:
    case falseDelay:
        return number ? wxString::Format(" ,Delay %s= %.1fs", field == trueDelay ? "T" : "F", number / 10.0)
                      : wxString();
    default:
        break;
    }
    switch (kindOf(field)) {
    case FieldKind::channel:
        return nameOfChannelId(channels, number);
    case FieldKind::channelValue:
        return formatValue(scaleOf(field, channels, record.channel), number);
    case FieldKind::tenths:
        return wxString::Format("%.1f", number / 10.0);
    default:
        return wxString::Format("%d", number);
    }
}

} // namespace

const char* userFunctionOperationName(int code) {
    return operationOf(code).name;
}

FieldKind kindOf(OperatorField field) {
    switch (field) {
    case channel1:
    case channel2:
        return FieldKind::channel;
    case threshold:
    case constant:
    case lowerValue:
    case upperValue:
        return FieldKind::channelValue;
    case trueDelay:
    case falseDelay:
    case timeOn:
    case timeOff:
        return FieldKind::tenths;
    case count:
    case bitMask:
        return FieldKind::number;
    default:
        return FieldKind::choice;
    }
}

bool hasField(int operation, OperatorField field) {
    return placeOf(operation, field) != nullptr;
}

std::vector<int> channelsOf(const eUserOperatorRecord& record) {
    std::vector<int> ids{static_cast<int>(record.channel)};
    // Toggle and latch have a default state, and with them a second channel of 0 is left out.
    // "And", "Or" and "Xor" have none, and list the second channel even when it is 0.
    if (hasField(record.operation, channel2) && (record.value || !hasField(record.operation, defaultState)))
        ids.push_back(static_cast<std::uint16_t>(record.value));
    return ids;
}

const eLogMapEntry& channelOfId(const eLogMap& channels, int id) {
    return channels.entryAt(channels.getChannelIndex(id));
}

eLogMapEntry scaleOf(OperatorField field, const eLogMap& channels, int id) {
    // A copy, so that the flag set below does not reach the map's own entry. A threshold is a
    // difference: 10 °C is then 18 °F, not 50 °F.
    eLogMapEntry scale = channelOfId(channels, id);
    scale.temperatureDifference |= field == threshold;
    return scale;
}

wxString nameOfChannelId(const eLogMap& channels, int id) {
    const eLogMapEntry& found = channelOfId(channels, id);
    // The entry found need not be the one asked for, so its id is compared. Without a match, id
    // 700 is shown as "#700" instead of under another channel's name.
    return found.guid == id ? found.userName : wxString::Format("#%d", id);
}

int readField(const eUserOperatorRecord& record, OperatorField field, const eLogMap& channels) {
    const Place* const place = placeOf(record.operation, field);
    if (!place) return 0;
    const int number = static_cast<int>((bitsOf(record) & maskOf(*place)) >> place->firstBit);
    if (kindOf(field) != FieldKind::channelValue) return number;
    // The upper value has no sign of its own: it is negative only where the channel can be.
    const eLogMapEntry& measured = channelOfId(channels, record.channel);
    const bool isSigned =
        field != upperValue || std::min({measured.minLimit, measured.gaugeMin, measured.getGaugeMin()}) < 0;
    // The same bits 0xFFF6 are −10 with a sign and 65526 without.
    return isSigned ? static_cast<std::int16_t>(number) : number;
}

void writeField(eUserOperatorRecord& record, OperatorField field, int number) {
    const Place* const place = placeOf(record.operation, field);
    if (!place) return;
    // Only the field's own bits change, and the number is cut to their width: −10 becomes 0xFFF6
    // in 16 bits, and 1030 becomes 6 in a 10-bit time.
    const std::uint64_t bits = (bitsOf(record) & ~maskOf(*place)) |
                               (static_cast<std::uint64_t>(number) << place->firstBit & maskOf(*place));
    std::memcpy(&record, &bits, sizeof record);
}

wxString operatorText(const eUserOperatorRecord& record, const eLogMap& channels) {
    const Operation& operation = operationOf(record.operation);
    wxString text, rest = operation.text;
    for (const Place& place : operation.places) {
        // Only the rest of the pattern is searched, never text already filled in, so a "{}" inside
        // a channel name is not taken for a gap.
        const std::size_t gap = rest.find("{}");
        if (gap == wxString::npos) break;
        text << rest.Left(gap) << fieldText(record, place.field, channels);
        rest = rest.Mid(gap + 2);
    }
    return text + rest;
}
