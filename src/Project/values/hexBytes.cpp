/*
 * Turns bytes into hexadecimal text and back, with the high digit first in both directions: 79 is
 * "4F".
 */
#include "Project/values/hexBytes.h"

#include <algorithm>

namespace {

int digitValue(wxUniChar character) {
    if (character >= '0' && character <= '9') return character - '0';
    if (character >= 'A' && character <= 'F') return character - 'A' + 10;
    if (character >= 'a' && character <= 'f') return character - 'a' + 10;
    return -1;
}

} // namespace

wxString bytesToHex(std::span<const std::uint8_t> bytes) {
    wxString text;
    text.reserve(2 * bytes.size());
    for (const int byte : bytes) {
        text += "0123456789ABCDEF"[byte >> 4];
        text += "0123456789ABCDEF"[byte & 15];
    }
    return text;
}

bool hexToBytes(const wxString& text, std::span<std::uint8_t> bytes) {
    if (text.length() != 2 * bytes.size()) return false;
    // A pass of its own, since a bad digit found while writing would come after some bytes had
    // already changed. It also keeps the -1 of digitValue out of the shift below.
    if (!std::all_of(text.begin(), text.end(), [](wxUniChar c) { return digitValue(c) >= 0; })) return false;
    for (std::size_t i = 0; i < bytes.size(); ++i)
        bytes[i] = std::uint8_t(digitValue(text[2 * i]) << 4 | digitValue(text[2 * i + 1]));
    return true;
}
