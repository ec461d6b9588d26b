#pragma once

#include "Application/graphs/curveColours.h"
#include "Application/graphs/curveLayout.h"

#include <wx/font.h>

class wxDC;

/// All of a curve's graph that stands still while its cells move: plot, lines, labels and titles. A picture
/// of it is good for as long as this stays equal.
struct CurveBackground {
    CurveRoom room;
    wxFont font;
    CurveColours colours;
    CurveLabels labels;
    std::vector<float> binFractions;

    /// Returns where the plot lies.
    PixelRect paintBackground(wxDC& dc) const;

    bool operator==(const CurveBackground&) const = default;
};

/// Cells that stand out of a curve.
struct CurveMarks {
    std::optional<CellRange> selected{};
    std::optional<CellRange> hovered{};
};

void paintCurve(wxDC& dc, const CurveBackground& background, const PixelRect& plot,
                const std::vector<PixelPoint>& points, const CurveMarks& marks);
