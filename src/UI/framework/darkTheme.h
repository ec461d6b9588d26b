#pragma once

/// Lets the toolkit draw its own controls light on dark. Must be called before the windows that stay are
/// built; a dialog may have been shown.
void useDarkTheme();

/// By itself the toolkit leaves out the pictures of menu items, and hides scroll bars until the mouse is over
/// them, so that a window with more content than room looks complete.
void showPicturesAndScrollBars();
