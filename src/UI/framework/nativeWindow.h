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

/// Asks the desktop how large its title bars are, once, before the first window is made. Else the
/// toolkit learns that while the first windows are being shown: until then it measures them without their
/// title bars, and lays them out in two pixels, of which GTK complains.
void learnTitleBars();

/// Whether the desktop has put the window on the screen. The toolkit calls a window shown as soon as it has
/// asked for that.
bool isOnScreen(const wxTopLevelWindow& window);

/// Shows a window maximized, and returns when the desktop has done so. Only then is its size
/// known, and boxes can be centred on it. It goes back to the size that it was given.
void showMaximized(wxTopLevelWindow& window);
