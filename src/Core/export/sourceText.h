#pragma once

#include <wx/string.h>

#include <span>

struct ValueList;

/// Pieces of C and TypeScript that several exports write.
///
/// Texts of a definition file enter a generated file only through `identifierForName`, `asIdentifier`,
/// `inComment` or `inQuotes`: whatever they hold, they stay a name, a comment or a text there.

inline constexpr char doNotModify[] = "/* AUTAMATICALY GENERATED FILE. DO NOT MODIFY! */ \n\n";

/// The constant for an item of a value list: "ignMode" and "Wasted spark" give IGN_MODE_WASTED_SPARK.
///
/// Camel case is split, "+" reads PLUS, other signs become one "_", and the name ends before a "$". Constants
/// of a bit mask end in "_BM".
wxString identifierForName(const wxString& prefix, const wxString& name, bool isBitMask);

/// The name with "_" in place of everything that no C identifier holds.
wxString asIdentifier(const wxString& name);
/// The text with blanks in place of what would end a line comment, or carry it on to the next line.
wxString inComment(const wxString& text);
/// The text as a string literal.
wxString inQuotes(const wxString& text);

/// The text with blanks behind it, up to this length.
wxString padded(const wxString& text, std::size_t length);

/// The items of an array's initializer, `perLine` to a line. A line break stands before the comma.
wxString initializerItems(std::span<const wxString> items, std::size_t perLine);

struct ListConstant {
    wxString identifier;
    int value = 0;
};

/// One "#define" to a line, with the values in one column, in the given format.
wxString defineLines(std::span<const ListConstant> constants, const char* valueFormat);

/// What an item's value stands for in the ECU: in a list of bit flags, bit number n is the mask of bit n − 1.
int storedValueOf(const ValueList& list, int itemValue);
