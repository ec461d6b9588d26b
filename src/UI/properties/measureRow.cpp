/*
 * Turns a number kept in metric into a row in the user's units: limits and value are converted for
 * display, and a typed number back again before it is stored.
 */
#include "UI/properties/measureRow.h"

#include "Application/liveData/liveData.h"
#include "Application/liveData/logMap.h"

#include <cmath>

namespace {

/// Numbers of a channel that the firmware lacks have no unit, and are shown as they are.
const eLogMapEntry& entryOf(const char* channel) {
    static const eLogMapEntry unknown;
    const eLogMapEntry* const entry = liveLogMap().findChannel(channel);
    return entry ? *entry : unknown;
}

/// A pressure in psi needs a decimal where the kPa have none.
int decimalsOf(const eLogMapEntry& entry) {
    // The bool becomes the count: 1 for imperial units, otherwise 0.
    return entry.usesImperialUnits();
}

} // namespace

ePropertyItem measureRow(const wxString& label, const char* channel, Bound<double> number,
                         NumberRules rules) {
    const eLogMapEntry& entry = entryOf(channel);
    rules.minimum = entry.toDisplayUnits(static_cast<float>(rules.minimum));
    rules.maximum = entry.toDisplayUnits(static_cast<float>(rules.maximum));
    rules.decimals = decimalsOf(entry);
    rules.units = entry.getUnitText();
    // The value is rounded to the decimals shown: with one decimal the scale is 10, and 29.007
    // becomes 29.0.
    const double scale = std::pow(10, rules.decimals);
    const double shown = std::round(entry.toDisplayUnits(static_cast<float>(number.value)) * scale) / scale;
    const auto store = [=](double typed) {
        // `channel` is kept as a bare pointer and looked up anew here, so its characters must
        // outlive the row.
        const double metric = entryOf(channel).fromDisplayUnits(static_cast<float>(typed));
        // Whole numbers are rounded only in metric: 14.5 psi are about 99.97 kPa, stored as 100.
        number.store(number.isWhole ? std::round(metric) : metric);
    };
    return {label, NumberValue{shown, rules, store}};
}

ePropertyItem measureRow(const wxString& label, const char* channel, double value) {
    const eLogMapEntry& entry = entryOf(channel);
    const float shown = entry.toDisplayUnits(static_cast<float>(value));
    return infoRow(label, wxString::Format("%.*f ", decimalsOf(entry), shown) + entry.getUnitText());
}
