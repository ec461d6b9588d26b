/*
 * Checks serial numbers and converts them to and from the eight-character field. An EcuSerial is
 * built in fromText alone, so the other methods can rely on 8 or 12 digits with a matching check
 * digit. decodeField turns letters back into digits and sends them through that same check.
 */
#include "Foundation/helpers/ecuSerial.h"

#include <algorithm>
#include <cstdint>
#include <string_view>

namespace {

constexpr std::uint64_t largestLongSerial = 999999999999;
constexpr size_t fieldLength = 8;
constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

// True for an empty text as well, so callers test the length too.
bool isDigits(const wxString& text) {
    return std::all_of(text.begin(), text.end(), [](wxUniChar c) { return c >= '0' && c <= '9'; });
}

char checkDigit(const wxString& digits) {
    // Starting at -3 adds the 3 for long serials: 12345678901 weighs 98, the sum is 95, and 905 %
    // 10 gives 5. The weights reach 207 at most, so 1000 - sum stays positive.
    int sum = digits.length() == 7 ? 0 : -3;
    for (size_t i = 0; i < digits.length(); ++i)
        sum += (i % 2 == 0 ? 3 : 1) * (digits[i].GetValue() - '0');
    return static_cast<char>('0' + (1000 - sum) % 10);
}

} // namespace

wxString withCheckDigit(const wxString& digits) {
    const bool complete = (digits.length() == 7 || digits.length() == 11) && isDigits(digits);
    return complete ? digits + checkDigit(digits) : digits;
}

std::optional<EcuSerial> EcuSerial::fromText(const wxString& digits) {
    if (digits.length() != 8 && digits.length() != 12) return std::nullopt;
    if (!isDigits(digits) || withCheckDigit(digits.Left(digits.length() - 1)) != digits) return std::nullopt;
    return EcuSerial(digits);
}

std::optional<EcuSerial> EcuSerial::decodeField(const wxString& field) {
    if (field.length() != fieldLength) return std::nullopt;
    if (field[0] != '$') return fromText(field);
    std::uint64_t number = 0;
    for (const char letter : field.Mid(1).utf8_string()) {
        const size_t digit = letters.find(letter);
        if (digit == letters.npos) return std::nullopt;
        number = number * letters.length() + digit;
    }
    // Seven letters can reach 1028071702527, which would print as 13 digits.
    if (number > largestLongSerial) return std::nullopt;
    // Padding restores leading zeros: "$AAAAAAD" is 3 and becomes 000000000003.
    return fromText(wxString::Format("%012llu", static_cast<unsigned long long>(number)));
}

wxString EcuSerial::encodeField(const std::optional<EcuSerial>& serial) {
    if (!serial) return wxString('0', fieldLength);
    if (serial->m_digits.length() == fieldLength) return serial->m_digits;
    unsigned long long number = 0;
    serial->m_digits.ToULongLong(&number);
    wxString field;
    // The last letter comes first; the fixed count fills up with "A" on the left.
    for (; field.length() < fieldLength - 1; number /= letters.length())
        field.insert(0, 1, letters[number % letters.length()]);
    return "$" + field;
}

wxString EcuSerial::displayText() const {
    if (m_digits.length() == 8) return m_digits.Left(4) + "-" + m_digits.Mid(4);
    return m_digits.Left(3) + "-" + m_digits.Mid(3, 4) + "-" + m_digits.Mid(7);
}
