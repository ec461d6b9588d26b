#pragma once

class wxWindow;

/// Makes GTK behave as this program needs it. The application object calls it before the first window is
/// made.
void setUpToolkit();

/// Lets the toolkit draw its own controls light on dark. Must be called before the windows that stay are
/// built; a dialog may have been shown.
void useDarkTheme();

/// Lays rules of GTK's style sheets over those of the desktop's theme, for one control and its parts.
void addStyle(wxWindow& control, const char* rules);
