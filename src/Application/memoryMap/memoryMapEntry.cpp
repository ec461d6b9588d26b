/*
 * Turns bytes of a memory image into typed values and back, through a view of an image that the
 * entry does not own. Numbers pass through several forms: the stored bits, the raw value (stored
 * plus offset), the value scaled by the divider, and the display value in the user's units.
 * Strings and structures move as whole blocks of bytes. Reading outside the image gives 0 or
 * nothing, and writing there or to a read-only image has no effect.
 */
#include "Application/memoryMap/memoryMapEntry.h"

#include "Foundation/files/ansiText.h"
#include "Foundation/helpers/littleEndian.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"

#include <wx/log.h>

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

/// Percent that one step of percent7 stands for: a little less than 100/127, so that 127 reads 99.
constexpr double percentPerStep = 0.787401556968689;

// NaN becomes 0 and huge values stop at ±2147483647, since converting a double outside the range
// of int is undefined.
int roundToInt(double value) {
    constexpr double limit = std::numeric_limits<int>::max();
    return std::isnan(value) ? 0 : static_cast<int>(std::clamp(std::round(value), -limit, limit));
}

bool isSigned(Storage storage) {
    return storage == Storage::sbyte || storage == Storage::sword;
}

} // namespace

// Definition

Result<void> eMemoryMapEntry::setType(const wxString& text) {
    static const wxString list = "paramList";
    if (text.StartsWith(list)) {
        m_type = list;
        // `paramList:gear` refers to the list "gear"; without a colon the list is named like the
        // entry itself, so `name` must be set before this.
        m_listName =
            text.length() > list.length() && text[list.length()] == ':' ? text.Mid(list.length() + 1) : name;
        return {};
    }
    if (text != L"value" && text != L"bool" && text != L"struct")
        return Failure{"Unrecognized memory map entry type: " + text + " for entry name " + name};
    m_type = text;
    return {};
}

Result<void> eMemoryMapEntry::setStorage(const wxString& text) {
    m_storageText = text.BeforeFirst(':');
    m_bitWidth = 0;
    const std::optional<Storage> storage = storageByName(m_storageText);
    m_storage = storage.value_or(Storage::unknown);
    m_storageSize = storageSize(m_storage);
    if (!storage) return Failure{localizedText(Text::unknownDataType, text)};

    const wxString width = text.AfterFirst(':');
    if (width.empty()) return {};
    unsigned long bits = 0;
    // A width may fill the storage but not exceed it: at most 8 for one byte, 16 for two. A width
    // of 0 means no bit field.
    if (!isNumberStorage(m_storage) || !width.ToCULong(&bits) || bits > 8ul * m_storageSize)
        return Failure{localizedText(Text::unknownDataType, text)};
    m_bitWidth = static_cast<std::uint8_t>(bits);
    return {};
}

void eMemoryMapEntry::setStorage(Storage storage) {
    m_storageText = storageName(storage);
    m_storage = storage;
    m_storageSize = storageSize(storage);
    m_bitWidth = 0;
}

void eMemoryMapEntry::setStructure(const wxString& structureName, int size) {
    m_storageText = structureName;
    m_storage = Storage::structure;
    m_storageSize = size;
    m_bitWidth = 0;
}

void eMemoryMapEntry::setUnit(const wxString& text) {
    m_unit = text;
    m_unitKind = unitKindOf(text);
}

wxString eMemoryMapEntry::getStorageName() const {
    return isString() ? wxString("char") : m_storageText;
}

wxString eMemoryMapEntry::getCTypeName() const {
    return wxString::Format("%-6s", m_type == "bool" ? m_type : getStorageName());
}

// Image

void eMemoryMapEntry::setImage(std::span<std::uint8_t> image) {
    m_image = image;
    m_writable = image.data();
}

void eMemoryMapEntry::setReadOnlyImage(std::span<const std::uint8_t> image) {
    m_image = image;
    m_writable = nullptr;
}

std::span<const std::uint8_t> eMemoryMapEntry::bytesIn(std::span<const std::uint8_t> image,
                                                       std::int64_t position, std::int64_t count) {
    // All or nothing: two bytes at 4095 in an image of 4096 give an empty span, not the one byte
    // that is there.
    const bool inside = position >= 0 && count >= 0 && position + count <= std::ssize(image);
    return inside ? image.subspan(position, count) : std::span<const std::uint8_t>();
}

std::span<const std::uint8_t> eMemoryMapEntry::bytesAt(std::int64_t position, std::int64_t count) const {
    return bytesIn(m_image, position, count);
}

std::span<std::uint8_t> eMemoryMapEntry::writableBytesAt(std::int64_t position, std::int64_t count) {
    if (!m_writable || bytesAt(position, count).empty()) return {};
    return {m_writable + position, static_cast<std::size_t>(count)};
}

void eMemoryMapEntry::setElementBytes(std::span<const std::uint8_t> bytes) {
    const auto element = writableBytesAt(byteOffset, m_storageSize);
    if (bytes.size() == element.size()) {
        std::ranges::copy(bytes, element.begin());
    } else {
        // Another length clears the element instead of copying a part. setDefault relies on this
        // when it passes an empty span.
        std::ranges::fill(element, std::uint8_t{0});
    }
}

void eMemoryMapEntry::copyValue(const eMemoryMapEntry& source) {
    if (isString() || isStructure())
        setElementBytes(source.elementBytes());
    else
        setRawValue(source.getRawValue());
}

// Numbers

int eMemoryMapEntry::rawValueIn(std::span<const std::uint8_t> image, int index) const {
    if (!isNumberStorage(m_storage)) return 0;
    const auto bytes = bytesIn(image, positionOf(index), m_storageSize);
    if (bytes.empty()) return 0;

    const unsigned container = m_storageSize == 1 ? bytes[0] : readLittleEndian<std::uint16_t>(bytes, 0);
    const int unusedBits = 32 - fieldWidth();
    // The field's top bit moves to bit 31, so that the shift back extends the sign: a signed field
    // of 3 bits at position 2 in 0x14 holds 101, which becomes 0xA0000000 and then -3; unsigned it
    // is 5.
    const unsigned field = container >> bitPosition << unusedBits;
    const bool hasSign = isSigned(m_storage) || (m_storage == Storage::percent7 && !m_bitWidth);
    int stored = hasSign ? static_cast<int>(field) >> unusedBits : static_cast<int>(field >> unusedBits);
    if (m_storage == Storage::percent7) stored = static_cast<int>(stored * percentPerStep);
    return static_cast<int>(std::int64_t{stored} + offset);
}

void eMemoryMapEntry::setRawValue(int raw, int index) {
    setStoredValue(std::int64_t{raw} - offset, index);
}

void eMemoryMapEntry::setStoredValue(std::int64_t stored, int index) {
    if (!isNumberStorage(m_storage)) return;
    const auto bytes = writableBytesAt(positionOf(index), m_storageSize);
    if (bytes.empty()) return;

    // Rounded up because reading cuts off: 50 gives 63.5, stored as 64, which reads 50.39 and so
    // 50. 100 gives 128, which the clamp below brings to 127.
    if (m_storage == Storage::percent7)
        stored = static_cast<int>(std::ceil(std::clamp<std::int64_t>(stored, 0, 100) / percentPerStep));

    const int width = fieldWidth();
    // Whole 16-bit values keep their low 16 bits and are not clamped: 70000 is stored as 4464. All
    // others stop at their limits, such as -128 and 127 in a signed byte.
    const bool wraps = m_storageSize == 2 && !m_bitWidth;
    if (!wraps) {
        const bool hasSign = isSigned(m_storage);
        const int valueBits = hasSign || (m_storage == Storage::percent7 && !m_bitWidth) ? width - 1 : width;
        const std::int64_t highest = (std::int64_t{1} << valueBits) - 1;
        stored = std::clamp<std::int64_t>(stored, hasSign ? -highest - 1 : 0, highest);
    }

    // Only the field's bits change: 5 in 3 bits at position 2 has the mask 0x1C and the field
    // 0x14, and turns 0xFF into 0xF7.
    const unsigned mask = ((1u << width) - 1) << bitPosition;
    const unsigned field = static_cast<unsigned>(stored) << bitPosition & mask;
    if (m_storageSize == 1) {
        bytes[0] = static_cast<std::uint8_t>((bytes[0] & ~mask) | field);
    } else {
        const unsigned others = readLittleEndian<std::uint16_t>(bytes, 0) & ~mask;
        writeLittleEndian(bytes, 0, static_cast<std::uint16_t>(others | field));
    }
}

float eMemoryMapEntry::fromRaw(float raw) const {
    // A negative divider multiplies: raw 25 is 2.5 with a divider of 10, and 250 with -10.
    return divider < 0 ? raw * -divider : raw / divider;
}

int eMemoryMapEntry::toRaw(float value) const {
    // Rounding is needed since 0.7f times 10 is a little below 7 and would be cut to 6.
    return roundToInt(divider < 0 ? double{value} / -divider : double{value} * divider);
}

float eMemoryMapEntry::getValue(int index) const {
    return fromRaw(static_cast<float>(getRawValue(index)));
}

void eMemoryMapEntry::setValue(float value, int index) {
    setRawValue(toRaw(value), index);
}

float eMemoryMapEntry::getDisplayValue() const {
    return toDisplayUnits(getValue());
}

double eMemoryMapEntry::readableNumber(double shown) const {
    constexpr double mostDecimals = 1e6;
    const double step = std::abs(toDisplayUnits(fromRaw(1)) - toDisplayUnits(fromRaw(0)));
    for (double scale = 1; scale <= mostDecimals; scale *= 10) {
        const double rounded = std::round(shown * scale) / scale;
        // Less than half a step away, the shorter number still leads back to the same raw value:
        // with steps of 0.1, 14.700001 becomes 14.7, while 15 would be too far.
        if (std::abs(rounded - shown) < 0.49 * step) return rounded;
    }
    return shown;
}

float eMemoryMapEntry::getMinValue() const {
    // `min` and `max` are limits of the stored number, so the offset is added before scaling.
    return fromRaw(static_cast<float>(min) + offset);
}

float eMemoryMapEntry::getMaxValue() const {
    return fromRaw(static_cast<float>(max) + offset);
}

float eMemoryMapEntry::getMinDisplay() const {
    return toDisplayUnits(getMinValue());
}

float eMemoryMapEntry::getMaxDisplay() const {
    return toDisplayUnits(getMaxValue());
}

void eMemoryMapEntry::setDefault() {
    if (!isNumberStorage(m_storage)) {
        setElementBytes({});
    } else {
        // When the list of values lacks the default, its first value is taken instead.
        setRawValue(values.empty() || isValueAllowed(defaultValue) ? defaultValue
                                                                   : values.items.front().value);
    }
}

void eMemoryMapEntry::checkValueInRange() {
    if (!isNumberStorage(m_storage)) return;
    const int raw = getRawValue();
    if (!values.empty()) {
        if (isValueAllowed(raw)) return;
        wxLogStatus("Variable %s has no value %d in this firmware. Set to %s!", name, raw,
                    values.items.front().text());
        setRawValue(values.items.front().value);
        return;
    }
    const std::int64_t stored = std::int64_t{raw} - offset;
    // The range is tested on the number without its offset, and only where min lies below max.
    if (min < max && (stored < min || stored > max)) {
        wxLogStatus("Variable %s is out of the range. Set default value!", name);
        setRawValue(defaultValue);
    }
}

// Texts

wxString eMemoryMapEntry::getUnitText() const {
    return appSettings().imperialUnits() ? imperialUnit(m_unit) : m_unit;
}

wxString eMemoryMapEntry::getStringValue() const {
    if (!isString()) return {};
    std::vector<std::uint8_t> text;
    for (const std::uint8_t byte : bytesAt(byteOffset, m_storageSize)) {
        if (byte == 0) break;
        text.push_back(byte < ' ' || byte == '"' ? ' ' : byte);
    }
    return fromAnsi(text);
}

void eMemoryMapEntry::setStringValue(const wxString& text) {
    if (!isString()) return;
    std::string characters = toAnsi(text);
    // Pads with zeros or cuts, since setElementBytes needs the exact length. A text that fills the
    // storage has no closing zero, which getStringValue allows for.
    characters.resize(m_storageSize);
    setElementBytes({reinterpret_cast<const std::uint8_t*>(characters.data()), characters.size()});
}

// Units

float eMemoryMapEntry::toDisplayUnits(float value) const {
    if (m_unitKind == UnitKind::none || !appSettings().imperialUnits()) return value;
    return toImperial(m_unitKind, value, temperatureDifference);
}

float eMemoryMapEntry::fromDisplayUnits(float value) const {
    if (m_unitKind == UnitKind::none || !appSettings().imperialUnits()) return value;
    return fromImperial(m_unitKind, value, temperatureDifference);
}

bool eMemoryMapEntry::usesImperialUnits() const {
    // True for the two pressure units alone; other units give false even while toDisplayUnits
    // converts them.
    return (m_unitKind == UnitKind::kilopascal || m_unitKind == UnitKind::bar) &&
           appSettings().imperialUnits();
}
