#pragma once

class wxTopLevelWindow;
class wxWindow;

/// Gives a window a place of its own on the display server, for good. Only then do windows that overlap
/// cover each other in the order in which they were raised, and not in that of their creation.
void keepNative(wxWindow& window);

/// Raises such a window above its siblings.
void raiseNative(wxWindow& window);

/// Moves such a window on the screen alone, for as long as the mouse drags it. The toolkit would paint the
/// window and all others below it anew at every step, although the display server has kept their pictures.
/// In the end the window has to be moved in the ordinary way.
void slideNative(wxWindow& window, int x, int y);

/// For a window that is laid out and about to be shown. Else the toolkit puts that off until the desktop has
/// told the size of its title bar, and meanwhile lays it out in two pixels: GTK complains, and the window may
/// lose its place and keep stale scroll bars.
void prepareToShow(wxTopLevelWindow& window);

/// Shows a window maximized, and returns when the desktop has done so. Only then are its size and that of its
/// title bar known, and boxes can be centred on it. It goes back to the size that it was given.
void showMaximized(wxTopLevelWindow& window);
