#pragma once

class wxWindow;

/// Writes the whole open project to the connected ECU behind a progress window. False when the ECU did not
/// take all of it: whoever replaced the project tells the user what that means. Without an ECU that runs on
/// the project there is nothing to do, unless the user was promised that one gets it: its cable may have been
/// pulled while he was asked.
bool writeProjectToEcu(wxWindow* parent, bool isPromised);
