#pragma once

class wxWindow;

/// Lays rules of GTK's style sheets over those of the desktop's theme, for one control and its parts.
void addStyle(wxWindow& control, const char* rules);
