#pragma once

#include <wx/control.h>

/// A user's text as a menu label: it sets neither a mnemonic nor an accelerator, and an empty one becomes a
/// blank, because the toolkit wants every item to have a label.
inline wxString menuLabelOf(const wxString& text) {
    wxString label = wxControl::EscapeMnemonics(text);
    label.Replace("\t", " ");
    return label.empty() ? wxString(" ") : label;
}
