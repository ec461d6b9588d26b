#pragma once

#include "Foundation/helpers/rgb.h"

/// The colours of a curve's graph. All follow from the colour that the user chose for curves and from the
/// window's ground, so that any choice can be seen in both schemes. A curve that cannot be edited is grey.
struct CurveColours {
    /// By the settings as they are now.
    explicit CurveColours(bool isReadOnly);

    Rgb background, plot, gridLines, frame;
    Rgb text, labels;
    Rgb curve, pointOutline, filledArea;
    Rgb accent, selectedOutline; ///< of selected cells
    Rgb hover, hoverOutline;     ///< under the mouse

    bool operator==(const CurveColours&) const = default;
};
