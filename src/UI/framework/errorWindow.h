#pragma once

#include <wx/gdicmn.h>

class wxWindow;

/// Shows a report that a message box cannot hold, with many lines to scroll, select and copy, and waits until
/// the user has closed it. The size is that at 96 DPI.
void showErrorWindow(wxWindow* parent, const wxString& title, const wxString& text,
                     const wxSize& size = {540, 380});
