#pragma once

/// Lets the toolkit draw its own controls light on dark. Must be called before the windows that stay are
/// built; a dialog may have been shown.
void useDarkTheme();
