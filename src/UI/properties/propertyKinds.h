#pragma once

#include "UI/properties/propertyItem.h"

#include <wx/variant.h>

class wxPGProperty;

/// How the toolkit's property grid shows and edits each kind of row.

/// A new property of the grid for this row. `name` is unique in its grid.
wxPGProperty* makeProperty(const ePropertyItem& item, const wxString& name);

/// The row's value as its property holds it.
wxVariant propertyValue(const ePropertyItem& item);

/// Hands the user's new value to the row's owner.
void storeProperty(const ePropertyItem& item, const wxVariant& value);

/// Whether the property made for one row can show the other, given its value.
bool haveSameShape(const ePropertyItem& a, const ePropertyItem& b);

/// Texts as wide as whatever the value can become.
std::vector<wxString> widestTexts(const ePropertyItem& item);

/// The characters that may be typed into a number of this kind. A point belongs to whole numbers and a sign
/// to positive ones, too: without them 4.7 would be stored as 47, and -5 as 5.
wxString charactersOf(const NumberRules& rules);
