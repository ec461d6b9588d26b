#pragma once

#include <wx/string.h>

#include <vector>

/// One named value of a list, for example 2 = "Wasted spark".
struct ValueListItem {
    int value = 0;
    wxString name;
    bool vetranoOnly = false;
    bool neroxOnly = false;
    bool is8HP = false; ///< belongs to the 8HP gearbox

    /// Whether the edition of this run has the item.
    bool isAvailable() const;
    /// The name, or "Invalid" for an item without one.
    wxString text() const;
};

/// The names of the values that a variable or channel may take, in the order in which they are offered.
struct ValueList {
    wxString name;
    bool exported = true;  ///< the developer exports write it out
    bool bitFlags = false; ///< items name single bits: item n stands for bit n − 1, item 0 for "none set"
    std::vector<ValueListItem> items;

    bool empty() const { return items.empty(); }
    /// The first item with this value, or null.
    const ValueListItem* find(int value) const;
    /// Its place in the list; 0, the first item's place, when there is none.
    int indexOf(int value) const;
    /// The value of the first item with exactly this name, −1 when there is none.
    int findListValue(const wxString& itemName) const;
    /// True for a value of the list that this edition has.
    bool isAllowed(int value) const;
    /// What the user reads for a raw value: its item's name, or "Unknown". A list of bit flags joins the
    /// names of all set bits with commas.
    wxString textOf(int value) const;
};
