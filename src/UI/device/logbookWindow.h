#pragma once

class wxWindow;

/// Reads the connected ECU's logbook and shows it. After its buttons have reset the logbook or cleared the
/// error codes, it shows what the ECU holds then. `highlightWbo` points out the wideband calibration.
void showLogbookWindow(wxWindow* parent, bool highlightWbo = false);
