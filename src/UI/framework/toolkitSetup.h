#pragma once

/// Makes GTK behave as this program needs it. The application object calls it before the first window is
/// made.
void setUpToolkit();

/// Lets the toolkit draw its own controls light on dark. Must be called before the windows that stay are
/// built; a dialog may have been shown.
void useDarkTheme();
