#pragma once

class wxWindow;

/// Lets the user edit the note of up to 64 characters that is part of the ECU's tables, and so travels with
/// the ECU, with project files and with packages. Tells him when the firmware has none.
void editProjectComment(wxWindow* parent);
