/*
 * Checks the small helpers at their edges: cutting texts, parsing numbers, converting to and from
 * ANSI, serial numbers and the trace. Most of them depend on their arguments alone. The trace is
 * different, as its print file stays set between calls, so the order of the steps in that test
 * matters.
 */
#include "Foundation/files/ansiText.h"
#include "Foundation/helpers/ecuSerial.h"
#include "Foundation/helpers/numberParsing.h"
#include "Foundation/helpers/textHelpers.h"
#include "Foundation/helpers/trace.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>

#include <numeric>

namespace {

TEST(TextHelpers, CutATextAtEverySeparator) {
    // Pieces lose their outer blanks but an empty one keeps its place, so a lone separator gives
    // two pieces. A text of blanks gives none. The '\0' turns off escaping in wxJoin.
    const wxArrayString pieces = splitToArray(" a ;b; ; c ", ';');
    EXPECT_EQ(wxJoin(pieces, '|', '\0'), "a|b||c");
    EXPECT_EQ(splitToArray(";", ';').size(), 2u);
    EXPECT_TRUE(splitToArray("  ", ';').empty());
}

TEST(TextHelpers, KnowTheLettersOfAllLanguages) {
    for (const auto& [upper, lower] :
         {std::pair{L"ÖLDRUCK", L"öldruck"}, {L"ŻÓŁTY", L"żółty"}, {L"КАК", L"как"}}) {
        EXPECT_EQ(wxString(upper).Lower(), lower);
        for (const wxUniChar letter : wxString(upper))
            EXPECT_TRUE(wxIsalpha(letter)) << lower;
    }
}

TEST(NumberParsing, TakesWholeNumbersOnly) {
    EXPECT_EQ(toLongOr("-12", 5), -12);
    EXPECT_EQ(toLongOr("12a", 5), 5);
    EXPECT_EQ(toLongOr("", 5), 5);
    // The second argument is the answer for text that cannot be read. "1" and "0" are therefore
    // tried against the opposite default.
    EXPECT_FALSE(parseBoolText(" 1", false));
    EXPECT_TRUE(parseBoolText("1", false));
    EXPECT_FALSE(parseBoolText("0", true));

    double value = 0;
    EXPECT_TRUE(toDoubleLenient("1.5", &value));
    EXPECT_EQ(value, 1.5);
    EXPECT_TRUE(toDoubleLenient("-2,25", &value));
    EXPECT_EQ(value, -2.25);
    // A comma counts as a decimal sign, but not together with a point. Refused texts leave the
    // value alone, so it is still -2.25 at the end.
    EXPECT_FALSE(toDoubleLenient("1,234.5", &value));
    for (const char* noNumber : {"7x", "nan", "-inf"})
        EXPECT_FALSE(toDoubleLenient(noNumber, &value)) << noNumber;
    EXPECT_EQ(value, -2.25);
}

TEST(AnsiText, BringsEveryByteBack) {
    std::vector<std::uint8_t> bytes(256);
    // All 256 byte values have to survive, even those that Windows-1252 leaves unassigned. A
    // character without a place there, such as 日, becomes a question mark.
    std::iota(bytes.begin(), bytes.end(), 0);
    const wxString text = fromAnsi(bytes);
    EXPECT_EQ(text[0x80], wxUniChar(0x20AC));
    const std::string back = toAnsi(text);
    EXPECT_EQ(std::vector<std::uint8_t>(back.begin(), back.end()), bytes);
    EXPECT_EQ(toAnsi(L"é日"), "\xE9?");
}

TEST(EcuSerial, StandsInTheFieldOfItsConverter) {
    struct Row {
        const char *field, *digits, *display;
    };
    // The field has eight characters. An eight-digit serial stands in it as it is, while a
    // twelve-digit one is packed behind a dollar sign.
    for (const Row& row :
         {Row{"$AAAAAAD", "000000000003", "000-0000-00003"}, Row{"12345670", "12345670", "1234-5670"},
          Row{"00000000", "00000000", "0000-0000"}}) {
        const auto serial = EcuSerial::decodeField(row.field);
        ASSERT_TRUE(serial) << row.field;
        EXPECT_EQ(serial->text(), row.digits);
        EXPECT_EQ(serial->displayText(), row.display);
        EXPECT_EQ(EcuSerial::encodeField(serial), row.field);
    }
    // No serial is written as zeros, yet zeros decode to a serial, as the last row above shows.
    // The absence of a serial does not survive a round trip.
    EXPECT_EQ(EcuSerial::encodeField(std::nullopt), "00000000");
    // Among these, 12345671 differs from the accepted 12345670 in its check digit alone, and
    // 1234567 is one character short.
    for (const char* refused : {"$AAAA1AD", "$zzzzzzz", "$AAAAAAE", "12345671", "1234567", "$"})
        EXPECT_FALSE(EcuSerial::decodeField(refused)) << refused;
}

TEST(EcuSerial, HasACheckDigit) {
    EXPECT_EQ(withCheckDigit("1234567"), "12345670");
    EXPECT_EQ(withCheckDigit("12345678901"), "123456789015");
    // A text that is not all digits comes back without a check digit.
    EXPECT_EQ(withCheckDigit("123456x"), "123456x");
    EXPECT_FALSE(EcuSerial::fromText("123456789"));
}

TEST(Trace, GoesToThePrintFileWhileOneIsSet) {
    const TempFolder folder;
    printfToFile("lost %d\n", 1);
    ASSERT_TRUE(setPrintFile(folder.path("trace.txt")));
    printfToFile("%s %d\n", L"żółty", 2);
    // An empty name ends the trace, so the next line is lost and the file holds one line when it
    // is read.
    ASSERT_TRUE(setPrintFile(wxString()));
    printfToFile("lost %d\n", 3);
    EXPECT_EQ(fileContent(folder.path("trace.txt")), L"żółty 2\n");
    EXPECT_FALSE(setPrintFile(folder.path("none/trace.txt")));
}

} // namespace
