/*
 * Looks up a metric unit's text in one table for its kind or its imperial text, and converts
 * numbers by that kind with a factor and an offset. The kind from `unitKindOf` is what the
 * conversions take. A unit that is not in the table gets `UnitKind::none`, whose factor 1 and
 * offset 0 leave values as they are.
 */
#include "Application/memoryMap/unitConversion.h"

namespace {

struct UnitRow {
    const wchar_t* metric;
    const wchar_t* imperial;
    UnitKind kind;
};

constexpr UnitRow units[] = {
    {L"°C", L"°F", UnitKind::temperature},
    {L"kPa", L"psi", UnitKind::kilopascal},
    {L"kPa g", L"psi g", UnitKind::kilopascal},
    {L"bar", L"psi", UnitKind::bar},
    {L"km/h", L"mph", UnitKind::speed},
    {L"Nm", L"lbf·ft", UnitKind::torque},
    {L"kW", L"hp", UnitKind::power},
};

// One bar is 100 kPa, so the factor for kPa is a hundredth of this one.
constexpr double psiPerBar = 14.50377368927002;
/// Imperial units in one metric unit, in the order of `UnitKind`.
constexpr double factors[] = {
    1, 9.0 / 5, psiPerBar / 100, psiPerBar, 0.6213712096214294, 0.7375609874725342, 1.341022089595028};

double zeroOf(UnitKind kind, bool temperatureDifference) {
    return kind == UnitKind::temperature && !temperatureDifference ? 32 : 0;
}

} // namespace

UnitKind unitKindOf(const wxString& unit) {
    for (const UnitRow& row : units)
        if (unit == row.metric) return row.kind;
    return UnitKind::none;
}

wxString imperialUnit(const wxString& unit) {
    for (const UnitRow& row : units)
        if (unit == row.metric) return row.imperial;
    return unit;
}

float toImperial(UnitKind kind, float value, bool temperatureDifference) {
    toImperial(kind, std::span(&value, 1), temperatureDifference);
    return value;
}

void toImperial(UnitKind kind, std::span<float> values, bool temperatureDifference) {
    // The kind is the index into `factors`, so both have to keep the same order. 100 °C becomes
    // 100 × 9/5 + 32 = 212 °F, but a difference of 100 °C becomes 180.
    const double factor = factors[static_cast<int>(kind)], zero = zeroOf(kind, temperatureDifference);
    for (float& value : values)
        value = static_cast<float>(value * factor + zero);
}

float fromImperial(UnitKind kind, float value, bool temperatureDifference) {
    // The offset goes first, then the factor, the reverse of `toImperial`: (212 − 32) / 1.8 = 100.
    return static_cast<float>((value - zeroOf(kind, temperatureDifference)) /
                              factors[static_cast<int>(kind)]);
}
