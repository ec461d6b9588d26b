#include "UI/properties/measureRow.h"

#include "Application/liveData/liveData.h"
#include "Application/liveData/logMap.h"

#include <cmath>

namespace {

double toShown(const char* channel, double metric) {
    const eLogMapEntry* entry = liveLogMap().findChannel(channel);
    return entry ? entry->toDisplayUnits(static_cast<float>(metric)) : metric;
}

double toMetric(const char* channel, double shown) {
    const eLogMapEntry* entry = liveLogMap().findChannel(channel);
    return entry ? entry->fromDisplayUnits(static_cast<float>(shown)) : shown;
}

/// A pressure in psi needs a decimal where the kPa have none.
int decimalsOf(const char* channel) {
    const eLogMapEntry* entry = liveLogMap().findChannel(channel);
    return entry && entry->usesImperialUnits();
}

wxString unitOf(const char* channel) {
    const eLogMapEntry* entry = liveLogMap().findChannel(channel);
    return entry ? entry->getUnitText() : wxString();
}

} // namespace

ePropertyItem measureRow(const wxString& label, const char* channel, Bound<double> number,
                         NumberRules rules) {
    rules.minimum = toShown(channel, rules.minimum);
    rules.maximum = toShown(channel, rules.maximum);
    rules.decimals = decimalsOf(channel);
    rules.units = unitOf(channel);
    const double scale = std::pow(10, rules.decimals);
    const double shown = std::round(toShown(channel, number.value) * scale) / scale;
    const auto store = [=](double typed) {
        const double metric = toMetric(channel, typed);
        number.store(number.isWhole ? std::round(metric) : metric);
    };
    return {label, NumberValue{shown, rules, store}};
}

ePropertyItem measureRow(const wxString& label, const char* channel, double value) {
    return infoRow(label,
                   wxString::Format("%.*f ", decimalsOf(channel), toShown(channel, value)) + unitOf(channel));
}
