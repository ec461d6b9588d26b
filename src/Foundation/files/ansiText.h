#pragma once

#include <wx/string.h>

#include <cstdint>
#include <span>
#include <string>

/// The 8-bit texts in the ECU's images and in old files: Windows-1252. Its five unassigned bytes keep their
/// value as a character code, so that every byte comes back unchanged.
wxString fromAnsi(std::span<const std::uint8_t> bytes);

/// The same, up to the first zero byte.
wxString fromAnsiField(std::span<const std::uint8_t> bytes);

/// A character that the code page lacks becomes a question mark.
std::string toAnsi(const wxString& text);
