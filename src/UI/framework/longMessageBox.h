#pragma once

#include <wx/msgdlg.h>

#include <memory>

/// A message box for any text. One that would leave no room for the buttons on a small screen scrolls, while
/// its last paragraph, which mostly asks, stays in sight below.
std::unique_ptr<wxMessageDialog> createMessageBox(wxWindow* parent, const wxString& text,
                                                  const wxString& caption, long style);
