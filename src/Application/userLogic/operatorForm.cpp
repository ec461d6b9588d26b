/*
 * Converts an operator between the bits of its record and the figures that the user edits. The
 * constructor puts defaults into m_shown, overwrites those fields that the operation has with
 * values from the record, and keeps a copy in m_opened; record() goes back the other way, starting
 * from the original record. Channel values are scaled in both directions by the channel that
 * channel1 holds at that moment. The form keeps a reference to the channel map, which must
 * therefore outlive it.
 */
#include "Application/userLogic/operatorForm.h"

#include "Application/liveData/channelChoices.h"
#include "Application/liveData/logMap.h"

#include <cmath>

namespace {

using enum OperatorField;

// In seconds. As tenths this is 1000, which still fits the 10 bits of a delay (at most 1023).
constexpr double longestTime = 100;
// The limits of the record's 16-bit value.
constexpr int lowestRaw = -32768, highestRaw = 32767;

void forEachField(const auto& action) {
    for (int field = 0; field < operatorFieldCount; ++field)
        action(static_cast<OperatorField>(field));
}

} // namespace

eUserOperatorRecord OperatorForm::proposal() {
    return {.channel = 1, .trueDelay = 1, .falseDelay = 1};
}

OperatorForm::OperatorForm(const eUserOperatorRecord& record, const eLogMap& channels)
    : operation(record.operation), m_original(record), m_channels(channels) {
    const auto show = [this](OperatorField field, double shown) { m_shown[static_cast<int>(field)] = shown; };
    for (const OperatorField field : {count, timeOn, timeOff})
        show(field, 1);
    show(trueDelay, 0.1);
    show(falseDelay, 0.1);
    // Has to come before the loop: toShown scales channel values by the channel that stands here.
    show(channel1, record.channel);
    forEachField([&](OperatorField field) {
        if (hasField(operation, field)) show(field, toShown(field, readField(record, field, channels)));
    });
    m_opened = m_shown;
}

eLogMapEntry OperatorForm::scaleOf(OperatorField field) const {
    return ::scaleOf(field, m_channels, static_cast<int>(get(channel1)));
}

double OperatorForm::toShown(OperatorField field, int stored) const {
    if (kindOf(field) == FieldKind::tenths) return stored / 10.0;
    if (kindOf(field) != FieldKind::channelValue) return stored;
    const eLogMapEntry scale = scaleOf(field);
    return scale.toDisplayUnits(stored / scale.divider);
}

// Rounds to the nearest step instead of cutting off: 1.26 s becomes 13 tenths, not 12.
int OperatorForm::toStored(OperatorField field) const {
    const double shown = get(field);
    if (kindOf(field) != FieldKind::channelValue)
        return static_cast<int>(std::lround(kindOf(field) == FieldKind::tenths ? shown * 10 : shown));

    const eLogMapEntry scale = scaleOf(field);
    return static_cast<int>(std::lround(scale.fromDisplayUnits(static_cast<float>(shown)) * scale.divider));
}

OperatorForm::Range OperatorForm::rangeOf(OperatorField field) const {
    if (field == count) return {1, 255, 1, 0};
    if (field == bitMask) return {0, 65535, 1, 0};
    if (kindOf(field) == FieldKind::tenths)
        return {field == timeOn || field == timeOff ? 0.1 : 0, longestTime, 0.1, 1, "s"};

    const eLogMapEntry measured = scaleOf(field);
    const float divider = measured.divider;
    const bool isPsi = measured.usesImperialUnits();
    // A divider of 1 gives whole numbers, 2 gives one decimal for its steps of 0.5, 10 gives two,
    // and anything above 100 gives three. A constant gets one more where there are decimals at
    // all.
    const int decimals = isPsi || divider > 100 ? 3 : divider <= 1 ? 0 : divider == 2 ? 1 : 2;
    const auto [least, most] = entryLimits(measured);
    // The narrower of two limits on each side: what the channel accepts and what 16 bits can
    // store. With a divider of 10 and no change of units, the latter ends at 3276.7.
    Range range{std::max<double>(least, toShown(field, lowestRaw)),
                std::min<double>(most, toShown(field, highestRaw)), isPsi ? 0.01 : 1.0 / divider,
                decimals + (field == constant && decimals > 0 ? 1 : 0), measured.getUnitText()};
    if (get(channel1) == m_original.channel) { // what was there already stays possible
        const double opened = m_opened[static_cast<int>(field)];
        range.minimum = std::min(range.minimum, opened);
        range.maximum = std::max(range.maximum, opened);
    }
    return range;
}

bool OperatorForm::fits(OperatorField field) const {
    if (!hasField(operation, field) || kindOf(field) != FieldKind::channelValue) return true;
    const Range range = rangeOf(field);
    return get(field) >= range.minimum && get(field) <= range.maximum;
}

// A lower value of 10 with an upper one of 5 is exchanged; equal values stay as they are.
bool OperatorForm::orderLimits() {
    if (!hasField(operation, upperValue) || get(upperValue) >= get(lowerValue)) return false;
    std::swap(m_shown[static_cast<int>(upperValue)], m_shown[static_cast<int>(lowerValue)]);
    return true;
}

eUserOperatorRecord OperatorForm::record() const {
    eUserOperatorRecord record = m_original;
    // Operations keep different settings in the same bits, so what the old operation left there
    // must not be read as settings of the new one. The group and the flags carry over.
    if (operation != record.operation) {
        record.operation = operation;
        record.value = record.trueDelay = record.falseDelay = 0;
    }
    forEachField([&](OperatorField field) { writeField(record, field, toStored(field)); });
    return record;
}
