#include "Foundation/helpers/ecuSerial.h"

#include <algorithm>

namespace {

constexpr std::uint64_t largestLongSerial = 999999999999;
constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

bool isDigits(const wxString& text) {
    return std::all_of(text.begin(), text.end(), [](wxUniChar c) { return c >= '0' && c <= '9'; });
}

char checkDigit(const wxString& digits) {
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

std::optional<EcuSerial> EcuSerial::decodeField(const Field& field) {
    if (field[0] != '$')
        return fromText(wxString::From8BitData(reinterpret_cast<const char*>(field.data()), 8));
    std::uint64_t number = 0;
    for (size_t i = 1; i < field.size(); ++i) {
        const size_t digit = letters.find(static_cast<char>(field[i]));
        if (digit == letters.npos) return std::nullopt;
        number = number * letters.size() + digit;
    }
    if (number > largestLongSerial) return std::nullopt;
    return fromText(wxString::Format("%012llu", static_cast<unsigned long long>(number)));
}

EcuSerial::Field EcuSerial::encodeField(const std::optional<EcuSerial>& serial) {
    Field field;
    field.fill('0');
    if (!serial) return field;
    if (serial->m_digits.length() == field.size()) {
        std::ranges::copy(serial->m_digits.ToStdString(), field.begin());
        return field;
    }
    field[0] = '$';
    unsigned long long number = 0;
    serial->m_digits.ToULongLong(&number);
    for (size_t i = field.size() - 1; i > 0; --i, number /= letters.size())
        field[i] = letters[number % letters.size()];
    return field;
}

wxString EcuSerial::displayText() const {
    if (m_digits.length() == 8) return m_digits.Left(4) + "-" + m_digits.Mid(4);
    return m_digits.Left(3) + "-" + m_digits.Mid(3, 4) + "-" + m_digits.Mid(7);
}
