/*
 * Paints a table grid in layers, mostly straight with cairo and with the DC for the titles.
 * Grounds of cells and breakpoints come first and leave their texts behind in `m_numbers`. The
 * engine's trail and position go over the grounds and mark the numbers they cross, and only then
 * are the numbers written, followed by the selection and the locks. The cells' numbers have to
 * come first in that list, row by row, because later steps find a cell's entry by its index.
 */
#include "UI/tables/gridPainter.h"

#include "Application/autotune/cellLocks.h"
#include "Application/liveData/frameGaps.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/cellText.h"
#include "Foundation/settings/appSettings.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/fittingTitle.h"
#include "UI/tables/editedTable.h"

#include <wx/dc.h>
#include <wx/graphics.h>
#include <wx/window.h>

#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <span>

namespace {

using Colours::black, Colours::white;
constexpr Rgb red{255, 0, 0}, blue{0, 0, 255};
// Used twice: for the ring itself and for the gap which the lines of the operating point leave for
// it.
constexpr int ringRadius = 6;

/// What does not depend on a value.
struct GridColours {
    Rgb ground; ///< around the table
    Rgb title;
    Rgb lines; ///< between the cells
    CellLook breakpoint;
    CellLook selectedBreakpoint;
};
constexpr GridColours lightColours{
    {236, 236, 236}, black, {170, 170, 170}, {{204, 204, 204}, black}, {{181, 181, 181}, black}};
constexpr GridColours darkColours{
    {37, 37, 37}, white, {37, 37, 37}, {{68, 68, 68}, {240, 240, 240}}, {{119, 119, 119}, {240, 240, 240}}};
constexpr Rgb readOnlyGround{224, 224, 224}, readOnlyText{128, 128, 128};
constexpr CellLook followedByEngine{{255, 15, 15}, black}, plainSelection{{16, 32, 16}, {128, 255, 128}};
constexpr CellLook editedBreakpoint{{32, 96, 192}, white}; ///< gets the next number
constexpr Rgb selectionFrame{128, 128, 255}, noDataHatch{128, 128, 128};

/// The corners of a cell that autotune has changed, and of one that differs from the reference.
constexpr Rgb appliedMark{64, 64, 128}, appliedOutline{232, 232, 255};
constexpr Rgb loweredMark{128, 208, 255}, loweredOutline{48, 96, 128};
constexpr Rgb raisedMark{255, 240, 0}, raisedOutline{48, 48, 48};

const GridColours& gridColours() {
    return isDarkScheme() ? darkColours : lightColours;
}

Rgb colourOfStatus(LiveTuner::CellStatus status) {
    constexpr Rgb colours[] = {{255, 255, 255}, {255, 0, 0}, {255, 255, 0}, {0, 255, 0}};
    // The colours stand in the order of the `CellStatus` values, which serve as the index. A new
    // status needs its colour here.
    return colours[static_cast<int>(status)];
}

/// So many frames before the one on show: in the log with a cursor there, else as the ECU sent them.
std::optional<eLogFrame> frameBeforeShown(int ago) {
    const LiveData& live = liveData();
    const int index = live.cursorFrame - ago;
    // A cursor on frame 3 has nothing four frames earlier: the index would be -1. Live frames are
    // counted back from the newest one.
    if (live.showsCursor()) return index >= 0 ? std::optional(live.storedFrame(index)) : std::nullopt;
    return ago < live.history.size() ? std::optional(live.history.ago(ago)) : std::nullopt;
}

/// Near the middle of a cell or the border between two.
bool isOnGrid(double position) {
    // Middles lie at whole numbers and borders at halves. 2.1 and 2.4 are within 0.15 of one of
    // them, 2.3 is not.
    const double part = std::fmod(position, 0.5);
    return part < 0.15 || part > 0.35;
}

} // namespace

// The DC must have a graphics context that is drawn by cairo. One painter serves one painting:
// `paint` adds to `m_numbers`, and nothing empties it.
GridPainter::GridPainter(const wxWindow& grid, wxDC& dc, const EditedTable& table, const GridGeometry& places,
                         const wxFont& numberFont)
    : m_grid(grid), m_dc(dc), m_cairo(static_cast<cairo_t*>(dc.GetGraphicsContext()->GetNativeContext())),
      m_table(table), m_places(places), m_numberFont(numberFont),
      m_automodified(table.edits.automodifyCells(table.selection.cells())) {
    // Enough for the cells, both rows of breakpoints and the corner: 16 by 16 cells need at most
    // 256 + 32 + 1 = 289 entries, which is 17 * 17.
    m_numbers.reserve((places.columns() + 1) * (places.rows() + 1));
}

void GridPainter::paint() {
    cairo_save(m_cairo);
    fill(m_grid.GetClientRect(), gridColours().ground);
    const wxRect corner = m_places.cellRect({m_places.columns(), -1});
    // The whole area gets the colour of the lines. Cells and breakpoints are then filled one pixel
    // smaller, and what they leave uncovered are the lines.
    fill(m_places.cellsRect(m_table.model.allCells()).Union(corner).Inflate(1), gridColours().lines);
    // This order makes the entry of cell (x, y) number y * columns + x, on which `keepReadable`,
    // `alignDecimals` and `paintLocks` rely. Breakpoints have to follow after it.
    for (int y = 0; y < m_places.rows(); ++y)
        for (int x = 0; x < m_places.columns(); ++x)
            paintCell({x, y});
    paintBreakpoints(TableSide::x);
    paintBreakpoints(TableSide::y);
    paintHistory();
    paintOperatingPoint();
    // After the trail and the lines, so that the digits stay on top of them.
    paintNumbers();
    paintSelection();
    if (m_table.showsLocks) paintLocks();
    // The titles are drawn by the DC, so cairo's state is put back before them.
    cairo_restore(m_cairo);
    if (!m_places.isCurve()) paintTitles();
}

void GridPainter::paintTitles() {
    const auto titleOf = [&](TableSide side) {
        const eMemoryMapTblEntry* axis = m_table.model.axis(side);
        const wxString unit = axis ? axis->getUnitText() : wxString();
        // A table may lack an axis and then gets an empty title. A unit is added in brackets:
        // "Load" with "kPa" becomes "Load (kPa)".
        return axis ? axis->desc + (unit.empty() ? unit : " (" + unit + ")") : wxString();
    };
    m_dc.SetFont(m_grid.GetFont());
    m_dc.SetTextForeground(colourOf(gridColours().title));
    const wxRect below = m_places.xTitleRect(), place = m_places.yTitleRect();
    m_dc.DrawLabel(fittingTitle(titleOf(TableSide::x), m_dc, below.width), below, wxALIGN_CENTRE);
    const wxString upwards = fittingTitle(titleOf(TableSide::y), m_dc, place.height);
    const wxSize size = m_dc.GetTextExtent(upwards);
    // Text turned by 90 degrees runs upwards from its start, which therefore lies half its length
    // below the middle: in a height of 200, a title of 80 starts at 140.
    m_dc.DrawRotatedText(upwards, place.x + (place.width - size.y) / 2, place.y + (place.height + size.x) / 2,
                         90);
}

void GridPainter::paintBreakpoints(TableSide side) {
    const GridColours& colours = gridColours();
    const eMemoryMapTblEntry* axis = m_table.model.axis(side);
    const CellRange& selected = m_table.shownCells();
    const int count = side == TableSide::x ? m_places.columns() : m_places.rows();
    for (int i = 0; i < count; ++i) {
        const TableCell cell = side == TableSide::x ? TableCell{i, -1} : TableCell{m_places.columns(), i};
        // Marks the breakpoints of the selected columns and rows. A curve does without, as it has
        // only one row.
        const bool isSelected = m_table.showsSelection && !m_places.isCurve() &&
                                (side == TableSide::x ? i >= selected.first.x && i <= selected.last.x
                                                      : i >= selected.first.y && i <= selected.last.y);
        const bool isEdited =
            m_table.showsSelection && m_table.selection.hasPlace() && m_table.selection.place() == cell;
        // The first that applies wins: grey of a read-only table, then the breakpoint being
        // edited, then the selected ones.
        const CellLook look = m_table.isReadOnly ? CellLook{readOnlyGround, readOnlyText}
                              : isEdited         ? editedBreakpoint
                              : isSelected       ? colours.selectedBreakpoint
                                                 : colours.breakpoint;
        const wxRect place = m_places.cellRect(cell);
        fillCell(place, look.ground);
        // Without an axis the place keeps its ground but has no number.
        if (axis) m_numbers.push_back({exactText(*axis, m_table.model.getBin(side, i, true)), place, look});
    }
    // The corner between the axes is painted once, along with the x side. In a curve, which has no
    // titles, it shows the unit of the x axis.
    if (side == TableSide::y) return;
    const wxRect corner = m_places.cellRect({m_places.columns(), -1});
    fillCell(corner, colours.breakpoint.ground);
    if (m_places.isCurve() && axis) m_numbers.push_back({axis->getUnitText(), corner, colours.breakpoint});
}

CellLook GridPainter::lookOfFollowed() const {
    if (liveData().showsCursor()) return {tableHighlightColour, black};
    const auto engine = m_table.model.operatingPoint();
    // The strong colour appears only while the engine is near a middle or a border on both axes.
    // Elsewhere the usual selection colour is used.
    if (engine && isOnGrid(engine->x) && isOnGrid(engine->y)) return followedByEngine;
    return {tableSelectionColour(true), black};
}

CellLook GridPainter::lookOf(TableCell cell) const {
    // The order of these tests is the precedence: read-only, then the status colours of live
    // autotune, then the selection, and the value's own colour last.
    if (m_table.isReadOnly) return {readOnlyGround, readOnlyText};
    if (m_table.tuner.isActive()) return {colourOfStatus(m_table.tuner.status(cell)), black};
    const bool isPlain = appSettings().colourScheme() == plainColourScheme;
    const eTable3DCfg& model = m_table.model;
    if (m_table.shownCells().contains(cell)) {
        // Asked before `showsSelection`, so the followed cell stands out in inactive windows too.
        if (m_table.followsCursor()) return lookOfFollowed();
        if (m_table.showsSelection && isPlain) return plainSelection;
        if (m_table.showsSelection) return {colourRamp(model.getColourFraction(cell), 1, 0.5), white};
    }
    // Cells without data are paler, and `paintCell` hatches them as well.
    const double saturation = model.isCellWithoutData(cell) ? 0.25 : 0.6;
    const double brightness = isDarkScheme() ? 0.9 : 1;
    return {colourRamp(model.getColourFraction(cell), saturation, brightness),
            isPlain ? Colours::plainText : black};
}

void GridPainter::paintCell(TableCell cell) {
    const eTable3DCfg& model = m_table.model;
    const wxRect place = m_places.cellRect(cell);
    const CellLook look = lookOf(cell);
    fillCell(place, look.ground);
    // Hatches and corners go over the ground and under the number. Applied cells are marked at the
    // top left, changed ones at the bottom right, so both marks can show at once.
    if (m_automodified.contains(cell)) hatch(place, colourRamp(model.getColourFraction(cell), 0.1, 1));
    if (model.isCellApplied(cell)) fillCorner(place, true, appliedMark, appliedOutline);
    if (model.isCellWithoutData(cell)) hatch(place, noDataHatch);

    // 0 means no mark, as in the autotune view or with the option off. Any other result also makes
    // the number bold.
    const int change = appSettings().getValue(Option::markModifiedCells) && !model.autotuneView
                           ? model.compareCellWithReference(cell)
                           : 0;
    if (change < 0) fillCorner(place, false, loweredMark, loweredOutline);
    if (change > 0) fillCorner(place, false, raisedMark, raisedOutline);
    m_numbers.push_back({cellText(model.table(), model.getValue(cell, true)), place, look, change != 0});
}

void GridPainter::paintHistory() {
    constexpr int longest = 10;
    const eAppSettings& settings = appSettings();
    // The setting is held between 0 and 10 seconds; 0 turns the trail off.
    const int seconds = std::clamp(settings.getValue(Option::table3dHistoryLineTime), 0, longest);
    const bool isWanted = settings.getValue(Option::table3dHistoryLinesVisible) && seconds > 0;
    if (!isWanted || m_places.isCurve() || m_places.columns() == 1) return;
    // Without a log cursor the trail is drawn only while the table is live.
    if (!liveData().showsCursor() && !m_table.isLive()) return;

    const FrameGaps gaps(liveLogMap());
    cairo_set_line_width(m_cairo, scaled(2));
    std::optional<eLogFrame> later;
    std::optional<OperatingPoint> next;
    // Goes from the shown frame back in time and joins each frame to the one after it. One frame
    // more than lines is needed, hence the `<=`.
    for (int ago = 0; ago <= seconds * logFrameRate; ++ago) {
        const std::optional<eLogFrame> frame = frameBeforeShown(ago);
        // Ends at the first gap, as a line across it would show a way that the engine may not have
        // taken.
        if (!frame || (later && gaps.framesBetween(*frame, *later) > 1)) break;
        const auto engine = m_table.model.operatingPoint(*frame);
        if (engine && next) {
            // The numbers in the box between both ends are marked before the line is drawn;
            // `paintNumbers` then clears the ground behind them.
            keepReadable(CellRange::between(engine->nearestCell(), next->nearestCell()));
            const wxRealPoint from = m_places.pointAt(engine->x, engine->y);
            const wxRealPoint to = m_places.pointAt(next->x, next->y);
            // The oldest second fades out.
            const double opacity = std::clamp(seconds - (ago - 0.5) / logFrameRate, 0.0, 1.0);
            setColour(liveData().showsCursor() ? blue : red, opacity);
            cairo_move_to(m_cairo, from.x, from.y);
            cairo_line_to(m_cairo, to.x, to.y);
            cairo_stroke(m_cairo);
        }
        later = frame;
        // A frame without an operating point leaves this empty, which skips the lines on both
        // sides of it without ending the trail.
        next = engine;
    }
}

/// Each axis that has a live channel has its line.
void GridPainter::paintOperatingPoint() {
    if (!liveData().hasValues()) return;
    const eTable3DCfg& model = m_table.model;
    const auto column = model.placeOn(TableSide::x, liveData().shownFrame());
    // A curve has no y axis to look up, so it gets the vertical line alone.
    const auto row = m_places.isCurve() ? std::nullopt : model.placeOn(TableSide::y, liveData().shownFrame());
    // The 0 for a missing axis only completes the point. The line that would depend on it is not
    // drawn.
    const OperatingPoint engine{column.value_or(0), row.value_or(0)};
    const TableCell nearest = engine.nearestCell(), last = model.allCells().last;
    const wxRealPoint point = m_places.pointAt(engine.x, engine.y);
    const wxRect cells = m_places.cellsRect(model.allCells());
    const int x = static_cast<int>(point.x), y = static_cast<int>(point.y);
    // The lines end at the ring around the point.
    const auto addLine = [&](int left, int top, int right, int bottom) {
        // Near the border the gap can reach past the cells. A part without length is left out,
        // since cairo would draw a negative one in the other direction.
        if (right > left && bottom > top) cairo_rectangle(m_cairo, left, top, right - left, bottom - top);
    };
    // The lines leave a gap only where they cross; one alone runs through.
    const int thickness = scaled(2), gap = column && row ? scaled(ringRadius) : 0;
    const int left = x - thickness / 2, top = y - thickness / 2;
    if (column) {
        keepReadable({{nearest.x, 0}, {nearest.x, last.y}});
        addLine(left, cells.GetTop(), left + thickness, y - gap);
        addLine(left, y + gap, left + thickness, cells.GetBottom());
    }
    if (row) {
        keepReadable({{0, nearest.y}, {last.x, nearest.y}});
        addLine(cells.GetLeft(), top, x - gap, top + thickness);
        addLine(x + gap, top, cells.GetRight(), top + thickness);
    }
    setColour(liveData().showsCursor() ? blue : red);
    // The parts were collected as one path and are filled together.
    cairo_fill(m_cairo);
}

void GridPainter::paintRing() {
    const auto engine = m_table.model.operatingPoint();
    // Needs a place on both axes, like the gap in the lines.
    if (!engine || m_places.isCurve()) return;
    const wxRealPoint point = m_places.pointAt(engine->x, engine->y);
    const int radius = scaled(ringRadius);
    cairo_set_line_width(m_cairo, scaled(1));
    // A red circle with a white one just inside it, so that the ring stands out from light and
    // dark cells.
    for (const auto& [ring, colour] : {std::pair(radius, red), std::pair(radius - 1, white)}) {
        setColour(colour);
        cairo_arc(m_cairo, point.x, point.y, ring, 0, 2 * M_PI);
        cairo_stroke(m_cairo);
    }
}

// Only sets a mark; the ground is laid by `paintNumbers`. Works for cells alone, whose entries
// come first in `m_numbers`, so the range must lie inside the table.
void GridPainter::keepReadable(const CellRange& cells) {
    for (int y = cells.first.y; y <= cells.last.y; ++y)
        for (int x = cells.first.x; x <= cells.last.x; ++x)
            m_numbers[y * m_places.columns() + x].isCrossed = true;
}

/// In a column of numbers the eye compares digits that stand below each other.
void GridPainter::alignDecimals(double digitWidth) {
    // The span leaves out the breakpoints behind the cells.
    const std::span cells(m_numbers.data(), m_places.columns() * m_places.rows());
    std::size_t longest = 0;
    for (const Number& number : cells)
        longest = std::max(longest, number.text.length());
    // Half a digit to the right for each character that is missing, which lines up the right ends
    // of centred texts. With a longest text of 5 characters and digits 8 pixels wide, one of 3
    // characters moves by 8.
    for (Number& number : cells)
        number.place.x += static_cast<int>((longest - number.text.length()) * digitWidth / 2);
}

void GridPainter::paintNumbers() {
    CellFont normal(m_numberFont, m_cairo), bold(m_numberFont.Bold(), m_cairo);
    // Has to come before the grounds are laid, since both use the moved places.
    alignDecimals(normal.digitWidth());
    // All grounds come before the first text, or the ground of one number could cover its
    // neighbour. The ring goes between them: over the grounds, under the digits.
    for (const Number& number : m_numbers)
        if (number.isCrossed)
            fill((number.isBold ? bold : normal).textRect(number.text, number.place), number.look.ground);
    paintRing();
    for (const Number& number : m_numbers)
        (number.isBold ? bold : normal).write(number.text, number.place, number.look.text);
    normal.flush();
    bold.flush();
}

void GridPainter::paintSelection() {
    const CellRange& selected = m_table.shownCells();
    // A single cell shows by its colour, unless live autotune has given all of them others.
    const bool isSeen = selected.isEmpty() || (selected.first == selected.last && !m_table.tuner.isActive());
    // A followed cell is marked by its colour in `lookOf`, so it gets no frame.
    if (!m_table.showsSelection || m_table.followsCursor() || isSeen) return;
    const auto frame = [this](const wxRect& place, Rgb colour, int thickness) {
        cairo_rectangle(m_cairo, place.x, place.y, place.width, place.height);
        setColour(colour);
        cairo_set_line_width(m_cairo, thickness);
        cairo_stroke(m_cairo);
    };
    const wxRect cursor = m_places.cellRect(m_table.selection.cursor());
    // Cells pointed at by another window replace the selection on screen, and the cursor may then
    // lie outside them.
    if (selected.contains(m_table.selection.cursor())) frame(cursor, white, scaled(1));
    // Drawn last, so that it covers the cursor's thin frame where both meet.
    frame(m_places.cellsRect(selected), selectionFrame, scaled(2));
}

/// A small padlock in the corner that the numbers leave free.
void GridPainter::paintLocks() {
    // The body takes the lower 60 percent. At a size of 6 it is 3.6 high, starts 2.4 below the
    // corner and carries a bow of radius 1.8.
    const double size = scaled(6), body = size * 0.6;
    cairo_set_line_width(m_cairo, size * 0.2);
    for (int i = 0; i < m_places.columns() * m_places.rows(); ++i) {
        // Counts as `m_numbers` does, so `i` serves for both: with 16 columns, 35 is column 3 of
        // row 2.
        const TableCell cell{i % m_places.columns(), i / m_places.columns()};
        if (!cellLocks().isLocked(m_table.model, cell)) continue;
        setColour(m_numbers[i].look.text);
        const wxPoint corner = m_places.cellRect(cell).GetPosition() + wxSize(scaled(1), scaled(1));
        cairo_rectangle(m_cairo, corner.x, corner.y + size - body, size, body);
        cairo_fill(m_cairo);
        // With y growing downwards, the angles from pi to 2 pi are the upper half of the circle.
        cairo_arc(m_cairo, corner.x + size / 2, corner.y + size - body, size * 0.3, M_PI, 2 * M_PI);
        cairo_stroke(m_cairo);
    }
}

void GridPainter::setColour(Rgb colour, double opacity) {
    cairo_set_source_rgba(m_cairo, colour.red / 255.0, colour.green / 255.0, colour.blue / 255.0, opacity);
}

// Filling uses up the current path. One that was begun and not yet drawn would be filled along
// with the rectangle.
void GridPainter::fill(const wxRect& place, Rgb colour) {
    cairo_rectangle(m_cairo, place.x, place.y, place.width, place.height);
    setColour(colour);
    cairo_fill(m_cairo);
}

/// Leaves room to the right and below for the line between the cells.
void GridPainter::fillCell(const wxRect& place, Rgb colour) {
    fill({place.x, place.y, place.width - 1, place.height - 1}, colour);
}

void GridPainter::fillCorner(const wxRect& place, bool isTopLeft, Rgb colour, Rgb outline) {
    const int x = isTopLeft ? place.x : place.GetRight(), y = isTopLeft ? place.y : place.GetBottom();
    // The sign turns the triangle inwards from either corner. A cell of 50 by 20 gives 8 at the
    // top left and -8 at the bottom right.
    const int size = std::min(place.width, place.height) * (isTopLeft ? 2 : -2) / 5;
    cairo_move_to(m_cairo, x, y);
    cairo_line_to(m_cairo, x + size, y);
    cairo_line_to(m_cairo, x, y + size);
    cairo_close_path(m_cairo);
    setColour(colour);
    // Keeps the path, which the outline needs.
    cairo_fill_preserve(m_cairo);
    setColour(outline);
    cairo_set_line_width(m_cairo, 1);
    cairo_stroke(m_cairo);
}

void GridPainter::hatch(const wxRect& place, Rgb colour) {
    // The clip stays in force until the state is restored, so the two calls have to remain a pair.
    cairo_save(m_cairo);
    cairo_rectangle(m_cairo, place.x, place.y, place.width - 1, place.height - 1);
    cairo_clip(m_cairo);
    const int distance = scaled(6);
    // Slanted lines that start beside the cell still cross it. In a cell of 50 by 20, the one from
    // 60 enters at the right edge, 10 pixels down, so starts up to 70 are needed.
    const int reach = place.width + place.height;
    for (int offset = 0; offset < reach; offset += distance) {
        cairo_move_to(m_cairo, place.x + offset, place.y);
        cairo_rel_line_to(m_cairo, -place.height, place.height);
        // The same lines mirrored, from the right edge, which makes the hatch a crossed one.
        cairo_move_to(m_cairo, place.x + place.width - offset, place.y);
        cairo_rel_line_to(m_cairo, place.height, place.height);
    }
    setColour(colour);
    cairo_set_line_width(m_cairo, 1);
    cairo_stroke(m_cairo);
    cairo_restore(m_cairo);
}
