#pragma once

#include "Application/desktops/pixelRect.h"
#include "Application/tables/cellRange.h"

#include <wx/string.h>

#include <optional>
#include <vector>

class eTable3DCfg;

struct PixelPoint {
    int x = 0;
    int y = 0;

    bool operator==(const PixelPoint&) const = default;
};

/// The room that the graph of a curve has, in pixels.
struct CurveRoom {
    int width = 0;
    int height = 0;
    int textHeight = 0;
    int zoom = 1; ///< 2 on a fine display: all margins, marks and distances are twice as large

    int topMargin() const;
    int plotHeight() const;
    /// How many steps the value axis has: 10, or 5 or 3 where their numbers would touch.
    int intervals() const;
    /// Its lines, as parts of the plot's height from below. They divide the range evenly, counted from 0 if
    /// that lies in it: most corrections begin and end there.
    std::vector<double> levels(double lowest, double highest) const;
    /// The plot, right of value labels of this width.
    PixelRect plot(int labelWidth) const;

    bool operator==(const CurveRoom&) const = default;
};

/// The texts around the plot, in the user's units. The value axis spans all that the table can hold, so that
/// the picture stands still while the curve is dragged.
struct CurveLabels {
    CurveLabels(const eTable3DCfg& model, const CurveRoom& room);

    std::vector<double> levels;   ///< of the value axis
    std::vector<wxString> values; ///< at each of them
    std::vector<wxString> breakpoints;
    wxString valueTitle;
    wxString axisTitle;

    bool operator==(const CurveLabels&) const = default;
};

/// Where the cells of a curve stand in a plot.
std::vector<PixelPoint> curvePoints(const eTable3DCfg& model, const PixelRect& plot);

/// What the mouse has hold of: the cell of the nearest point, else the two cells of the nearest line.
std::optional<CellRange> cellsUnder(PixelPoint mouse, const std::vector<PixelPoint>& points,
                                    const PixelRect& plot, int zoom);
