#pragma once

class wxArrayString;
class wxOwnerDrawnComboBox;

/// Fills a drop-down list, and gives it the keys that all such lists have: they only move its highlight, and
/// what is typed opens it at the entry that begins so. Nothing is chosen before Return or a click. The
/// toolkit's own list takes every entry that the keys pass, and each would go to the engine.
void fillList(wxOwnerDrawnComboBox& list, const wxArrayString& entries, int selected);

/// Whether the highlighted entry of such a list is open and the only one that begins as was typed.
bool isEntryTyped(wxOwnerDrawnComboBox& list);
