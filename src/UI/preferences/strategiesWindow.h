#pragma once

class wxWindow;

/// Lets the user hide whole control strategies. True when he has stored a choice: the explorer is then to be
/// built anew.
bool showAvailableStrategiesWindow(wxWindow* parent);
