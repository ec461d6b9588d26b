#pragma once

#include <wx/string.h>

#include <cstdint>
#include <span>

/// Bytes as text: two upper-case hexadecimal digits each.
wxString bytesToHex(std::span<const std::uint8_t> bytes);

/// Reads exactly as many bytes as there is room for. A text of another length, or with anything but
/// hexadecimal digits, gives false and changes nothing.
bool hexToBytes(const wxString& text, std::span<std::uint8_t> bytes);
