/*
 * Checks how typed text becomes a number and how an entry in a table cell changes the value that
 * is there. Each table of cases runs through one loop: readNumber is judged alone, while
 * readCellEntry only reads the operation, which applyEntry then carries out on the present value.
 * In both tables a NaN as the expected value means that the text must be refused.
 */
#include "Application/entry/valueEntry.h"

#include "support/common/foundation.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace {

// NaN equals nothing, itself included, so the loops ask std::isnan instead of comparing.
constexpr double refused = std::numeric_limits<double>::quiet_NaN();

// Lowest value, highest value, step and unit. The step decides how a text is read: 1.250 is a
// number in steps of 0.01 but is refused in steps of 1. And 5.004 passes the limit of 5, being
// less than half a step above it.
const EntryRules volts{0, 5, 0.01, "V"}, rpm{0, 8000, 1, "RPM"}, ve{0, 200, 0.5, "%"},
    advance{-20, 60, 0.5, L"°"};

} // namespace

TEST(ReadNumber, TakesANumberAsItWasMeantOrSaysWhyNot) {
    const TestFoundation foundation;
    const struct {
        const wchar_t* text;
        const EntryRules& rules;
        double expected;
        const wchar_t* reason = L"";
    } cases[] = {
        {L"4.5", volts, 4.5},
        {L" 4,5 V", volts, 4.5},
        {L".5", volts, 0.5},
        {L"1.250", volts, 1.25}, // no thousand where fractions stand
        {L"5.004", volts, 5.004},
        {L"5.1", volts, refused, L"0.00 … 5.00 V"},
        {L"4000", rpm, 4000},
        {L"-5", advance, -5},
        {L"4,000", rpm, refused, L"thousand"},
        {L"1.250", rpm, refused, L"thousand"},
        {L"4,000.5", rpm, refused, L"12.5"},
        {L"4 000", rpm, refused, L"12.5"},
        {L"0x10", rpm, refused, L"12.5"},
        {L"nan", rpm, refused, L"12.5"},
        {L"", rpm, refused, L"12.5"},
    };
    for (const auto& [text, rules, expected, reason] : cases) {
        const auto number = readNumber(text, rules);
        ASSERT_EQ(bool(number), !std::isnan(expected)) << wxString(text);
        if (number)
            EXPECT_DOUBLE_EQ(*number, expected) << wxString(text);
        else
            EXPECT_TRUE(number.error().Contains(reason)) << wxString(text) << ": " << number.error();
    }
}

TEST(ReadCellEntry, OperationsChangeACellWithinItsLimits) {
    const TestFoundation foundation;
    const struct {
        const char* text;
        double present;
        double expected;
    } cases[] = {
        {"85", 50, 85},         {"5+", 50, 55},      {"5-", 50, 45},      {"2*", 50, 100},
        {"4/", 50, 12.5},       {"110%", 50, 55},    {"+5%", 50, 52.5},   {"-5%", 50, 47.5},
        {"- 5 %", 50, refused}, {"mbl", 50, 45},     {"5%", 50, refused}, {"+5", 50, refused},
        {"300", 50, refused},   {"5*", 50, refused}, {"0/", 50, refused}, {"60-", 50, refused},
        {"1,250+", 50, 51.25},  {"x", 50, refused},  {"%", 50, refused},
    };
    for (const auto& [text, present, expected] : cases) {
        const auto entry = readCellEntry(text, ve);
        // A text that cannot be read becomes a Failure, so a refusal at either stage looks the
        // same below. The 0.9 is what "mbl" multiplies by: 50 becomes 45.
        const auto result = entry ? applyEntry(*entry, present, ve, 0.9) : Result<double>(Failure{});
        ASSERT_EQ(bool(result), !std::isnan(expected)) << text;
        if (result) {
            EXPECT_DOUBLE_EQ(*result, expected) << text;
        }
    }
}
