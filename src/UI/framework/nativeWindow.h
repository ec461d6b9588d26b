#pragma once

class wxWindow;

/// Gives a window a place of its own on the display server, for good. Only then do windows that overlap
/// cover each other in the order in which they were raised, and not in that of their creation.
void keepNative(wxWindow& window);

/// Raises such a window above its siblings.
void raiseNative(wxWindow& window);
