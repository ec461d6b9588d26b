#pragma once

class wxSize;
class wxWindow;

/// Gives a window the height of its sizer's shown rows, inside the work area. With `centre` it goes to the
/// middle of its parent, else it keeps its own middle. A `width` of -1 keeps the width, any other is the
/// width inside the frame.
void fitFrameToSizer(wxWindow& window, bool centre, int width = -1);

/// Gives a dialog this size, in 96-DPI units, as far as the work area and its least size allow, and puts it
/// in the middle of its parent.
void fitToDisplay(wxWindow& dialog, const wxSize& units);
