#pragma once

#include <wx/listctrl.h>

/// Offers the degree sign and the Greek letters. It is a pane of the help editor, since a window of its own
/// would get no input beside a modal dialog.
class SymbolList : public wxListCtrl {
public:
    /// `insert` gets the character reference of each symbol that the writer activates.
    SymbolList(wxWindow* editor, std::function<void(const wxString& reference)> insert);
};
