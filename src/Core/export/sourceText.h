#pragma once

#include "Application/memoryMap/memoryMapEntry.h"

#include <set>
#include <vector>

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

// What the structures of the variables and of the live frame have in common:

/// The entry's C type, padded to six characters.
wxString cTypeOf(const eMemoryMapEntry& entry);

/// The declaration of an entry as a member of a structure: a text as an array, a bit field with its width.
wxString memberDeclaration(const eMemoryMapEntry& entry, const wxString& type, const wxString& name);

/// The line that fills the container behind a bit field; empty when no bits stay free.
wxString fillerLine(const eMemoryMapEntry& entry);

/// The value lists that pass the test, each name once, in the order in which the entries first carry them.
std::vector<const ValueList*> distinctLists(const auto& entries, bool (*isWanted)(const ValueList&)) {
    std::vector<const ValueList*> lists;
    std::set<wxString> names;
    for (const eMemoryMapEntry& entry : entries)
        if (!entry.values.name.empty() && isWanted(entry.values) && names.insert(entry.values.name).second)
            lists.push_back(&entry.values);
    return lists;
}

std::vector<const ValueList*> exportedLists(const auto& entries) {
    return distinctLists(entries, [](const ValueList& list) { return list.exported; });
}
