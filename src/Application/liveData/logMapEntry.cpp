/*
 * Turns frame bytes into channel values and works out the range, unit and tick to show them with.
 * For a channel bound to an analog input, calibration looks up the project's variable, and each
 * getter falls back to the channel's own definition when that gives null.
 */
#include "Application/liveData/logMapEntry.h"

#include "Application/liveData/logFrame.h"
#include "Application/memoryMap/memoryMap.h"

#include <algorithm>
#include <cmath>

bool isBeyond(AlarmCondition condition, float value, float limit) {
    const bool isCrossed = condition == AlarmCondition::greater
                               ? value > limit
                               : condition == AlarmCondition::lower && value < limit;
    // Infinity passes the comparison above, so it is sorted out here; NaN fails it already.
    return isCrossed && std::isfinite(value);
}

bool ChannelDisplaySettings::isValid() const {
    // Two finite ends can still lie too far apart: from -3e38 to 3e38 the difference overflows to
    // infinity.
    return std::isfinite(min) && std::isfinite(max) && std::isfinite(redline) && std::isfinite(alarm) &&
           min < max && std::isfinite(max - min);
}

void eLogMapEntry::bindTo(eLogFrame& frame) {
    setImage(frame.bytes);
}

float eLogMapEntry::valueIn(const eLogFrame& frame, bool convert, int sample) const {
    const float value = fromRaw(static_cast<float>(rawValueIn(frame.bytes, sample)));
    return convert ? toDisplayUnits(value) : value;
}

/// A variable of the analog input's calibration, "ainMin2" for example; null when the project lacks it.
const eMemoryMapEntry* eLogMapEntry::calibration(const char* name) const {
    if (analogInput < 1 || !project) return nullptr;
    return project->getVariable(wxString::Format("%s%d", name, analogInput));
}

wxString eLogMapEntry::getUnitText() const {
    const eMemoryMapEntry* unit = calibration("ainUnit");
    if (!unit) return eMemoryMapEntry::getUnitText();
    const int item = unit->getRawValue();
    // The raw value picks the unit from the list, so one outside the list must not be used as an
    // index.
    return item >= 0 && item < std::ssize(unit->values.items) ? unit->values.items[item].text() : "Invalid";
}

float eLogMapEntry::rangeEnd(const char* calibrated, float own, bool convert) const {
    if (const eMemoryMapEntry* end = calibration(calibrated)) return end->getValue();
    return convert ? toDisplayUnits(own) : own;
}

float eLogMapEntry::getMinValue(bool convert) const {
    return rangeEnd("ainMin", display.min, convert);
}

float eLogMapEntry::getMaxValue(bool convert) const {
    return rangeEnd("ainMax", display.max, convert);
}

float eLogMapEntry::getGaugeMin() const {
    return rangeEnd("ainMin", gaugeMin, true);
}

float eLogMapEntry::getGaugeMax() const {
    return rangeEnd("ainMax", gaugeMax, true);
}

float eLogMapEntry::getGaugeTick() const {
    const eMemoryMapEntry* first = calibration("ainMin");
    const eMemoryMapEntry* last = calibration("ainMax");
    if (!first || !last) return tick;
    const float range = last->getValue() - first->getValue();
    // Keeps the number of ticks and spreads them over the calibrated range: a display from 0 to
    // 100 with tick 20 has 5, so an input from 0 to 10 gets tick 2. A tick of 0, or one wider than
    // the display range, gives no usable count, and the whole range becomes one step.
    const float count = std::trunc((display.max - display.min) / tick);
    return count >= 1 && std::isfinite(count) ? range / count : range;
}

bool eLogMapEntry::isInGroup(const wxString& group) const {
    return std::ranges::any_of(groups, [&](const Membership& each) { return each.group == group; });
}
