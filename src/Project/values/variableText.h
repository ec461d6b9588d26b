#pragma once

#include <wx/string.h>

#include <optional>

class eMemoryMapEntry;

/// A variable's value as project documents hold it: the raw value in decimal; for a string storage the text
/// itself; for a structure its bytes, two hexadecimal digits each.

wxString variableText(const eMemoryMapEntry& variable);

/// False, without a change, for a text that is no value of this variable.
bool setVariableText(eMemoryMapEntry& variable, const wxString& text);

/// The whole text as a decimal integer of 32 bits.
std::optional<int> decimalInteger(const wxString& text);
