#pragma once

class wxWindow;

/// Writes the whole open project to the connected ECU behind a progress window, and lets all windows show it.
/// False when the ECU did not take all of it; without a connection there is nothing to do. Who replaced the
/// project tells the user what a failure means.
bool writeProjectToEcu(wxWindow* parent);
