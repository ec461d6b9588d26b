#pragma once

class PixelBuffer;
class wxDC;

/// Shows a picture in the upper left corner of a window, or of a bitmap behind a `wxMemoryDC`. Of a window
/// only what has to be painted is sent to the screen.
///
/// The picture is in the device's pixels: a desktop may put two of them on each of the toolkit's, so a window
/// makes its picture `GetContentScaleFactor()` times its client size.
void paintPixels(wxDC& dc, const PixelBuffer& picture);
