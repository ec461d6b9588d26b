/*
 * Translates between raw values, names and places in a list. Searches go from front to back, so
 * the first of several items with the same value or name counts. Availability is asked separately:
 * `find` and `textOf` also answer for items that this edition lacks.
 */
#include "Application/memoryMap/valueList.h"

#include "Foundation/helpers/runMode.h"

#include <algorithm>

bool ValueListItem::isAvailable() const {
    return isVetrano() ? !neroxOnly : !vetranoOnly;
}

wxString ValueListItem::text() const {
    return name.empty() ? wxString("Invalid") : name;
}

const ValueListItem* ValueList::find(int value) const {
    const auto item = std::ranges::find(items, value, &ValueListItem::value);
    return item == items.end() ? nullptr : &*item;
}

int ValueList::indexOf(int value) const {
    // A missing value gives 0 just as the first item does; only `find` tells the two apart.
    const ValueListItem* item = find(value);
    return item ? static_cast<int>(item - items.data()) : 0;
}

int ValueList::findListValue(const wxString& itemName) const {
    const auto item = std::ranges::find(items, itemName, &ValueListItem::name);
    return item == items.end() ? -1 : item->value;
}

bool ValueList::isAllowed(int value) const {
    const ValueListItem* item = find(value);
    return item && item->isAvailable();
}

wxString ValueList::textOf(int value) const {
    const ValueListItem* exact = find(value);
    if (!bitFlags) return exact ? exact->text() : wxString("Unknown");
    if (value == 0 && exact) return exact->text();

    wxString names;
    for (const ValueListItem& item : items) {
        // The range check comes first, as it keeps the shift within 0 to 31. The value 5 has bits
        // 0 and 2 set and so joins the names of items 1 and 3.
        const bool isSet = item.value > 0 && item.value <= 32 && (unsigned(value) >> (item.value - 1) & 1);
        if (isSet) names += (names.empty() ? "" : ",") + item.text();
    }
    return names;
}
