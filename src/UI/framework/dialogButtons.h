#pragma once

class wxDialog;
class wxSizer;

/// The row at the foot of a dialog: OK, pressed by Enter as well, and Cancel, in the client's language.
wxSizer* createOkCancelButtons(wxDialog& dialog);
/// For a dialog that only tells something.
wxSizer* createOkButton(wxDialog& dialog);

/// Lets OK and Cancel of a dialog that the toolkit has built speak the client's language, too.
void translateButtons(wxDialog& dialog);
