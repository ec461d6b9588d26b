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

/// How many characters a property takes; 0: any.
int longestText(const wxPGProperty& property);

/// Whether a character typed on a number of this kind takes the place of its value. All others belong to the
/// program's keys.
bool beginsNumber(wxUniChar typed, const NumberRules& rules);
