#pragma once

class wxWindow;

/// Asks which frames of the log count and which VE table is tuned. OK runs the analysis; what was entered
/// stays after Cancel, too. Answers whether there are new results; else the old ones stay.
bool showAutotuneSettings(wxWindow* parent);
