/*
 * Converts between Windows-1252 bytes and wxString with one table for both directions, indexed
 * when reading and searched when writing.
 */
#include "Foundation/files/ansiText.h"

#include <algorithm>
#include <array>

namespace {

/// The characters of the bytes 0x80 to 0x9F; all other bytes are their own character codes.
constexpr std::array<std::uint16_t, 32> windowsCharacters = {
    0x20AC, 0x0081, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021, 0x02C6, 0x2030, 0x0160,
    0x2039, 0x0152, 0x008D, 0x017D, 0x008F, 0x0090, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022,
    0x2013, 0x2014, 0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x009D, 0x017E, 0x0178};

constexpr int firstWindowsByte = 0x80;

} // namespace

wxString fromAnsi(std::span<const std::uint8_t> bytes) {
    wxString text;
    text.reserve(bytes.size());
    for (const int byte : bytes) {
        // Byte 0x80 gives index 0 and so 0x20AC. 0x41 gives a negative index and 0xE9 one of 105,
        // behind the table, so both stand for themselves.
        const int index = byte - firstWindowsByte;
        const bool own = index < 0 || index >= static_cast<int>(windowsCharacters.size());
        text += wxUniChar(own ? byte : windowsCharacters[index]);
    }
    return text;
}

wxString fromAnsiField(std::span<const std::uint8_t> bytes) {
    // Without a zero byte the search stops at the end, and the whole field is taken.
    return fromAnsi(bytes.first(std::ranges::find(bytes, 0) - bytes.begin()));
}

std::string toAnsi(const wxString& text) {
    std::string bytes;
    bytes.reserve(text.length());
    for (const wxUniChar character : text) {
        const auto code = character.GetValue();
        // The table comes first because it also holds the unassigned bytes: 0x0081 is found at
        // position 1 and becomes 0x81. Code 0x0080 is not in it and turns into a question mark.
        const auto found = std::ranges::find(windowsCharacters, code);
        if (found != windowsCharacters.end())
            bytes += static_cast<char>(firstWindowsByte + (found - windowsCharacters.begin()));
        else
            bytes += code < 0x80 || (code >= 0xA0 && code <= 0xFF) ? static_cast<char>(code) : '?';
    }
    return bytes;
}
