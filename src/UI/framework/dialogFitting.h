#pragma once

class wxDialog;
class wxSizer;
class wxWindow;

/// Fits a dialog that was laid out for 96 DPI to the display: its rows grow with the display scale, its
/// height becomes the sum of its rows, it stays inside the work area, and it is centred on its parent.
void fitDialogToScreen(wxDialog& dialog);

/// Gives a window the height of its sizer's shown rows, inside the work area. With `centre` it goes to the
/// middle of its parent, else it keeps its own middle. A `width` of -1 keeps the width, any other is the
/// width inside the frame.
void fitFrameToSizer(wxWindow& window, bool centre, int width = -1);

/// Multiplies the minimum size of every window in a sizer tree by the display scale, and fixes it there.
void scaleSizerItems(wxSizer& sizer);
