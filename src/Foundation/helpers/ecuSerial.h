#pragma once

#include <wx/string.h>

#include <optional>

/// The serial number of an ECU: 8 or 12 decimal digits, the last one a check digit.
///
/// The check digit is (c - sum) mod 10, where the sum weighs the digits before it with 3, 1, 3, 1 … from the
/// left; c is 0 for 8 digits and 3 for 12.
///
/// The USB converter inside the ECU stores the serial in a field of eight characters: 8 digits as they are,
/// 12 digits as "$" and seven letters, the number in base 52 with "A" to "Z" before "a" to "z". Eight zeros
/// stand for an ECU without a serial.
class EcuSerial {
public:
    /// Nothing for a text that is no serial number.
    static std::optional<EcuSerial> fromText(const wxString& digits);
    static std::optional<EcuSerial> decodeField(const wxString& field);

    /// The field to write for a serial number, or for none.
    static wxString encodeField(const std::optional<EcuSerial>& serial);

    /// The digits alone, and for people: 1234-5678 or 123-4567-89012.
    const wxString& text() const { return m_digits; }
    wxString displayText() const;

private:
    explicit EcuSerial(const wxString& digits) : m_digits(digits) {}

    wxString m_digits;
};

/// Completes 7 or 11 digits with their check digit; any other text comes back unchanged.
wxString withCheckDigit(const wxString& digits);
