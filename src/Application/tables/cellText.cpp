/*
 * Formats table numbers as text, rounded to a given count of decimals first; cells take that count
 * from the table's definition, exact texts from the step in the entry's rules.
 */
#include "Application/tables/cellText.h"

#include "Application/entry/valueEntry.h"
#include "Application/memoryMap/memoryMapTable.h"

#include <charconv>
#include <cmath>

namespace {

wxString withDecimals(double number, int decimals) {
    const double scale = std::pow(10, decimals);
    // Rounded beforehand, −0.004 with two decimals becomes −0 and is caught by the comparison with
    // 0 below.
    const double rounded = std::round(number * scale) / scale;
    char text[64]; // for each cell at each painting; the toolkit's formatting would take half of that time
    const auto [end, error] =
        std::to_chars(std::begin(text), std::end(text), rounded == 0 ? 0 : rounded, // no "-0"
                      std::chars_format::fixed, decimals);
    return wxString::FromAscii(text, end - text);
}

} // namespace

wxString cellText(const eMemoryMapTblEntry& table, double shown) {
    const bool isWhole = table.divider <= 1 && !table.usesImperialUnits();
    // A precision other than 1 or 3 gives two decimals.
    const int decimals = isWhole ? 0 : table.prec == 1 || table.prec == 3 ? table.prec : 2;
    return withDecimals(shown, decimals);
}

wxString exactText(const eMemoryMapEntry& entry, double shown) {
    return withDecimals(entry.readableNumber(shown), decimalsOf(EntryRules::of(entry).step));
}
