/*
 * Checks that the text offered for editing reads back as the same raw number in either unit
 * system, and that grids round to the decimals of the table.
 */
#include "Application/tables/cellText.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>

TEST(CellText, EditingShowsWhatGivesTheSameNumberBack) {
    const TestFoundation foundation;
    const struct {
        float divider;
        const char* unit;
        int raw;
        const char* metric;
        const char* imperial;
    } cases[] = {
        {1, "", 33, "33", "33"},           {10, "", -5, "-0.5", "-0.5"},  {2, "", 5, "2.5", "2.5"},
        {100, "", 1234, "12.34", "12.34"}, {51, "", 128, "2.51", "2.51"}, {1000, "", 1999, "1.999", "1.999"},
        {1, "kPa", 101, "101", "14.6"},    {1, "km/h", 99, "99", "61.5"}, {1, "°C", -18, "-18", "0"}};
    for (const auto& [divider, unit, raw, metric, imperial] : cases) {
        eMemoryMapEntry entry;
        entry.divider = divider;
        entry.setUnit(wxString::FromUTF8(unit));
        // Units 0 are metric and 1 imperial. Rounding may go as far as the raw number still
        // returns: -18 °C is -0.4 °F, shown as 0, and 0 °F is -17.8 °C, which rounds to -18.
        for (const auto& [units, expected] : {std::pair(0, metric), {1, imperial}}) {
            appSettings().setValue(Option::usedUnits, units);
            const wxString text = exactText(entry, entry.toDisplayUnits(entry.fromRaw(float(raw))));
            EXPECT_EQ(text, expected);
            double typed = 0;
            ASSERT_TRUE(text.ToCDouble(&typed));
            EXPECT_EQ(entry.toRaw(entry.fromDisplayUnits(float(typed))), raw) << text;
        }
    }
}

TEST(CellText, GridsShowTheDecimalsOfTheDefinition) {
    const TestFoundation foundation;
    eMemoryMapTblEntry table;
    EXPECT_EQ(cellText(table, 1234), "1234");
    table.divider = 1000;
    // The divider of 1000 stays the same, and prec alone decides, so 1234.5678 ends as 1234.6 with
    // one decimal.
    for (const auto& [decimals, text] : {std::pair(1, "1234.6"), {2, "1234.57"}, {3, "1234.568"}}) {
        table.prec = decimals;
        EXPECT_EQ(cellText(table, 1234.5678), text);
    }
}
