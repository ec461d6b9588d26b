#pragma once

#include "Application/memoryMap/memoryMapEntry.h"

#include <set>
#include <vector>

/// What the structures of the variables and of the live frame have in common.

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
