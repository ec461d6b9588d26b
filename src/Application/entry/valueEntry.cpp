/*
 * Reads what people type in stages: blanks and a unit or operator are cut off, `parse` decides
 * whether the rest is a number, and `checked` holds it against the limits. For cells the limits
 * apply at once only to a value that is set. An operand cannot be judged until `applyEntry`
 * combines it with the cell's present value, so the check on the result happens there.
 */
#include "Application/entry/valueEntry.h"

#include "Application/memoryMap/memoryMapEntry.h"
#include "Foundation/files/ansiText.h"
#include "Foundation/helpers/numberParsing.h"
#include "Foundation/texts/textNames.h"

#include <wx/regex.h>

#include <algorithm>
#include <cmath>

namespace {

constexpr int mostDecimals = 6;
/// From here on a percentage is what remains of a cell, below it more likely what somebody wants to add.
constexpr double leastShare = 50;

struct Operator {
    char sign;
    CellOperation operation;
};
constexpr Operator operators[] = {{'+', CellOperation::add},
                                  {'-', CellOperation::subtract},
                                  {'*', CellOperation::multiply},
                                  {'/', CellOperation::divide},
                                  {'%', CellOperation::percent}};

// The small margin lets a step of 1 that suffered from rounding still count as whole. A step of 0,
// which means unknown, allows fractions.
bool takesFractions(const EntryRules& rules) {
    return rules.step < 1 - 1e-6;
}

Result<double> parse(const wxString& text, bool takesFractions) {
    // The pattern judges the whole text before it is converted, so trailing letters are refused.
    // `thousands` wants one to three digits without a leading zero, then exactly three: "1.250"
    // matches, "0.250" and "12.50" do not.
    static const wxRegEx number("^[+-]?([0-9]+[.,]?[0-9]*|[.,][0-9]+)([eE][+-]?[0-9]+)?$"),
        thousands("^[+-]?[1-9][0-9]{0,2}[.,][0-9]{3}$");
    double value = 0;
    if (!number.Matches(text) || !toDoubleLenient(text, &value))
        return Failure{localizedText(Text::numberUnreadable)};
    if (!takesFractions && thousands.Matches(text))
        return Failure{localizedText(Text::thousandOrFraction, text)};
    return value;
}

/// The limits are shown in few decimals: half a step beyond them still rounds to them.
Result<double> checked(double value, const EntryRules& rules) {
    // With limits of 0 to 5 and a step of 0.02, 5.009 is accepted and 5.02 is refused. Infinity
    // and NaN never pass.
    const double rounded = rules.step / 2;
    if (std::isfinite(value) && value >= rules.lowest - rounded && value <= rules.highest + rounded)
        return value;
    return Failure{describeLimits(rules)};
}

} // namespace

Result<void> checkEcuText(const wxString& text) {
    wxString missing;
    // A letter that cannot be converted comes back as "?", so a question mark that was really
    // typed has to be excepted.
    for (const wxUniChar letter : text)
        if (letter != '?' && toAnsi(letter) == "?") missing += letter;
    if (missing.empty()) return {};
    return Failure{localizedText(Text::lettersNotInEcu, missing)};
}

EntryRules EntryRules::of(const eMemoryMapEntry& entry) {
    // A conversion with a negative factor swaps the two ends, hence the sorting. The braces choose
    // the overload that returns copies; with two plain arguments the result would be references.
    const auto [lowest, highest] = std::minmax({entry.getMinDisplay(), entry.getMaxDisplay()});
    // The difference between the raw values 0 and 1 cancels any offset in the conversion.
    const double step = entry.toDisplayUnits(entry.fromRaw(1)) - entry.toDisplayUnits(entry.fromRaw(0));
    return {lowest, highest, std::abs(step), entry.getUnitText()};
}

int decimalsOf(double step) {
    int decimals = 0;
    // A step of 0.02 becomes 0.2, then 2, which makes two decimals. The border is slightly below
    // 1, because repeated multiplication may not reach 1 exactly.
    for (; step > 0 && step < 0.999 && decimals < mostDecimals; ++decimals)
        step *= 10;
    return decimals;
}

wxString describeLimits(const EntryRules& rules) {
    const int decimals = rules.step > 0 ? decimalsOf(rules.step) : 2;
    return (wxString::Format(L"%.*f … %.*f ", decimals, rules.lowest, decimals, rules.highest) + rules.unit)
        .Trim();
}

Result<double> readNumber(const wxString& text, const EntryRules& rules) {
    wxString number = text.Strip(wxString::both);
    const wxString unit = rules.unit.BeforeFirst(' '); // of "cc/min (300 kPa)"
    // `EndsWith` writes what stands before the unit back into `number`. Both "5 cc/min (300 kPa)"
    // and "5 cc/min" leave 5.
    if (!unit.empty() && (number.EndsWith(rules.unit, &number) || number.EndsWith(unit, &number)))
        number.Trim();
    const auto value = parse(number, takesFractions(rules));
    return value ? checked(*value, rules) : value;
}

Result<CellEntry> readCellEntry(const wxString& text, const EntryRules& rules) {
    wxString number = text.Strip(wxString::both);
    if (number == "mbl") return CellEntry{CellOperation::multiplyByLambda};
    CellEntry entry;
    // Only a sign at the end is an operator: "5-" subtracts, "-5" sets.
    for (const auto& [sign, operation] : operators)
        if (number.EndsWith(wxString(sign), &number)) {
            entry.operation = operation;
            // Without leaving here, a second operator could be cut from "5%*"; so "5%" remains,
            // and `parse` refuses it.
            break;
        }
    number.Trim();
    const bool isSet = entry.operation == CellOperation::set,
               isShare = entry.operation == CellOperation::percent;
    // Operands may have fractions even where cells hold whole numbers, so "1.250*" multiplies by
    // 1.25.
    const auto value = parse(number, !isSet || takesFractions(rules));
    if (!value) return Failure{value.error()};
    entry.value = *value;

    // The sign is read from the text, as "+5" and "5" give the same value. "+5%" becomes 105 and
    // "-5%" becomes 95, the share that `applyEntry` divides by 100.
    const bool isSigned = number.StartsWith("+") || number.StartsWith("-");
    if (isShare && isSigned) entry.value += 100;
    // "50%" halves a cell, while "49%" is refused.
    if (isShare && !isSigned && entry.value < leastShare)
        return Failure{localizedText(Text::percentNeedsSign, number, number)};
    if (isSet && number.StartsWith("+"))
        return Failure{localizedText(Text::plusStandsBehind, number.Mid(1), number.Mid(1))};
    if (isSet)
        if (const auto inside = checked(entry.value, rules); !inside) return Failure{inside.error()};
    return entry;
}

Result<double> applyEntry(const CellEntry& entry, double present, const EntryRules& rules,
                          double lambdaTarget) {
    const auto result = [&] {
        switch (entry.operation) {
        case CellOperation::set:
            return entry.value;
        case CellOperation::add:
            return present + entry.value;
        case CellOperation::subtract:
            return present - entry.value;
        case CellOperation::multiply:
            return present * entry.value;
        case CellOperation::divide:
            return present / entry.value; // by 0 it is outside all limits
        case CellOperation::percent:
            return present * entry.value / 100;
        case CellOperation::multiplyByLambda:
            return present * lambdaTarget;
        }
        return present;
    };
    // With 100 as the highest value, "30+" on a cell of 80 gives 110 and fails.
    return checked(result(), rules);
}
