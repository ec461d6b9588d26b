/*
 * Translates between text and the numbers in table cells. Typed text becomes an operation with a
 * value, which can then be checked against the table's limits; numbers become text either with the
 * decimals of the table or with as many as the raw resolution needs.
 */
#include "Application/tables/cellEntry.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Foundation/helpers/numberParsing.h"

#include <charconv>
#include <cmath>

namespace {

struct OperationSign {
    char sign;
    CellOperation operation;
};
constexpr OperationSign operationSigns[] = {{'+', CellOperation::add},
                                            {'-', CellOperation::subtract},
                                            {'*', CellOperation::multiply},
                                            {'/', CellOperation::divide},
                                            {'%', CellOperation::percent}};

wxString withDecimals(double number, int decimals) {
    const double scale = std::pow(10, decimals);
    // Rounds halves away from zero before formatting, which by itself would turn 2.5 into "2" at
    // no decimals.
    const double rounded = std::round(number * scale) / scale;
    char text[64]; // for each cell at each painting; the toolkit's formatting would take half of that time
    const auto [end, error] =
        std::to_chars(std::begin(text), std::end(text), rounded == 0 ? 0 : rounded, // no "-0"
                      std::chars_format::fixed, decimals);
    return wxString::FromAscii(text, end - text);
}

} // namespace

std::optional<double> parseDecimal(const wxString& text) {
    double number;
    // Keeps out words such as "inf" and "nan", hexadecimal numbers and spaces, whatever the parser
    // behind it would accept.
    if (text.find_first_not_of("0123456789+-.,eE") != wxString::npos) return std::nullopt;
    if (!toDoubleLenient(text, &number) || !std::isfinite(number)) return std::nullopt;
    return number;
}

std::optional<CellEntry> parseCellEntry(const wxString& text) {
    // Compared before blanks are stripped, so it must be typed exactly so. The value stays 0.
    if (text == "mbl") return CellEntry{CellOperation::multiplyByLambda};
    wxString number = text.Strip(wxString::both);
    CellEntry entry;
    for (const auto& [sign, operation] : operationSigns)
        if (number.EndsWith(wxString(sign), &number)) {
            entry.operation = operation;
            break;
        }
    // Removes the blank that "5 -" leaves behind the 5.
    number.Trim(false).Trim();
    const auto value = parseDecimal(number);
    if (!value || number.StartsWith("+")) return std::nullopt; // to be added, or only a sign?
    entry.value = *value;
    return entry;
}

bool isInRange(const CellEntry& entry, const eMemoryMapTblEntry& table) {
    // The size of one raw step in the user's units; the difference cancels any shift between
    // units, as between °C and °F.
    const double step = table.toDisplayUnits(table.fromRaw(1)) - table.toDisplayUnits(table.fromRaw(0));
    // With steps of 0.1 and a maximum of 25.5, numbers up to 25.55 pass.
    const double rounded = std::abs(step) / 2; // the limits themselves are shown in few decimals
    return entry.operation != CellOperation::set ||
           (entry.value >= table.getMinDisplay() - rounded && entry.value <= table.getMaxDisplay() + rounded);
}

wxString cellText(const eMemoryMapTblEntry& table, double shown) {
    // Whole metric numbers turn into fractions in imperial units, so those get decimals even with
    // a divider of 1.
    const bool isWhole = table.divider <= 1 && !table.usesImperialUnits();
    // Any precision in the definition other than 1 or 3 gives two decimals.
    const int decimals = isWhole ? 0 : table.prec == 1 || table.prec == 3 ? table.prec : 2;
    return withDecimals(shown, decimals);
}

wxString exactText(const eMemoryMapEntry& entry, double shown) {
    constexpr int mostDecimals = 6;
    double step = std::abs(entry.toDisplayUnits(entry.fromRaw(1)) - entry.toDisplayUnits(entry.fromRaw(0)));
    int decimals = 0;
    // A step of 1/51, about 0.0196, takes two decimals. The bound 0.999 instead of 1 absorbs
    // rounding errors in the step, and the limit on decimals ends the loop for a step of 0.
    for (; step < 0.999 && decimals < mostDecimals; ++decimals)
        step *= 10;
    return withDecimals(entry.readableNumber(shown), decimals);
}
