#pragma once

#include <wx/string.h>

class wxButton;
class wxDialog;
class wxSizer;

/// The row at the foot of a dialog: OK, pressed by Enter as well, and Cancel, in the client's language.
wxSizer* createOkCancelButtons(wxDialog& dialog);
/// For a dialog that only tells something.
wxSizer* createOkButton(wxDialog& dialog);

/// A button with one of the toolkit's own ids and just this label: by itself it would speak the desktop's
/// language.
wxButton* createDialogButton(wxDialog& dialog, int id, const wxString& label);

/// Lets OK and Cancel of a dialog that the toolkit has built speak the client's language, too.
void translateButtons(wxDialog& dialog);
