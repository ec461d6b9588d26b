/*
 * Paints the bits of a message as a grid of 8 by 8 cells and colours each by the item that covers
 * it. `show` keeps a copy of the items and asks for a repaint; `paint` draws everything from that
 * copy. An item becomes cells in `cellsOf`, and cells become scaled pixels in `pixelsOf`, so
 * numbers, cells and outline share one geometry.
 */
#include "UI/userLogic/canMessagePicture.h"

#include "Foundation/settings/colourSchemes.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"

#include <wx/dcclient.h>

namespace {

constexpr int gridStart = 38, cellSize = 20;
constexpr Rgb currentItemFrame{255, 0, 0};
const wxRect allCells(0, 0, 8, 8);

/// Columns count from the left, where bit 7 stands. What would reach beyond the message is cut off.
wxRect cellsOf(const eUserCANItem& item) {
    // Three bits from bit 2 on begin at column 8 − 2 − 3 = 3 and fill columns 3 to 5, which are
    // bits 4 to 2.
    const wxRect cells = item.isBitField() ? wxRect(8 - item.bitPosition() - item.bitCount(),
                                                    item.bytePosition, item.bitCount(), 1)
                                           : wxRect(0, item.bytePosition, 8, item.byteCount());
    // The product of two rectangles is their intersection: four bytes from byte 6 on keep only
    // rows 6 and 7.
    return cells * allCells;
}

/// Row and column −1 are those of the numbers. Neighbours share their border.
wxRect pixelsOf(const wxRect& cells) {
    const auto edge = [](int cell) { return scaled(gridStart + cell * cellSize); };
    // Both corner points belong to the rectangle, which makes it one pixel larger than the
    // distance of the edges.
    return {wxPoint(edge(cells.x), edge(cells.y)),
            wxPoint(edge(cells.x + cells.width), edge(cells.y + cells.height))};
}

} // namespace

Rgb userCanItemColour(int item) {
    // Item 7 gets the hue 385 − 360 = 25, not that of item 0. The growing saturation also tells
    // apart items whose hues come close.
    return colourFromHsv(55 * item % 360, 0.1 + item / 64.0, 1);
}

CanMessagePicture::CanMessagePicture(wxWindow* parent)
    : wxWindow(parent, wxID_ANY, wxDefaultPosition, scaled(wxSize(204, 203))) {
    Bind(wxEVT_PAINT, [this](wxPaintEvent&) { paint(); });
}

void CanMessagePicture::show(std::span<const eUserCANItem> items, int current) {
    m_items.assign(items.begin(), items.end());
    m_current = current;
    Refresh();
}

void CanMessagePicture::paint() {
    wxPaintDC dc(this);
    const auto fill = [&](const wxRect& cells, const wxBrush& brush, const wxPen& pen) {
        dc.SetBrush(brush);
        dc.SetPen(pen);
        // An item that lies wholly outside the message has no cells left and is not drawn.
        if (!cells.IsEmpty()) dc.DrawRectangle(pixelsOf(cells));
    };
    const auto write = [&](int number, int column, int row) {
        dc.DrawLabel(wxString::Format("%d", number), pixelsOf({column, row, 1, 1}), wxALIGN_CENTRE);
    };

    dc.SetFont(wxFontInfo(10));
    dc.SetTextForeground(colourOf(Colours::text));
    const wxRect grid = pixelsOf(allCells);
    dc.DrawLabel("Bits", {grid.x, 0, grid.width, scaled(cellSize)}, wxALIGN_CENTRE);
    // Turned by 90 degrees the text runs upward, so it starts half its length below the middle of
    // the grid.
    dc.DrawRotatedText("Bytes", 0, grid.y + (grid.height + dc.GetTextExtent("Bytes").x) / 2, 90);
    for (const wxRect& strip : {wxRect(0, -1, 8, 1), wxRect(-1, 0, 1, 8)})
        fill(strip, colourOf(Colours::ground), *wxTRANSPARENT_PEN);
    for (int i = 0; i < 8; ++i) {
        write(7 - i, i, -1);
        write(i, -1, i);
    }

    dc.SetFont(wxFontInfo(6));
    for (int bit = 0; bit < 64; ++bit) {
        // Bit 10 stands in row 1, column 7 − 2 = 5.
        const wxPoint cell(7 - bit % 8, bit / 8);
        std::optional<Rgb> ground;
        // Where items overlap, the later one gives the colour.
        for (int item = 0; item < std::ssize(m_items); ++item)
            if (cellsOf(m_items[item]).Contains(cell)) ground = userCanItemColour(item);
        fill({cell, wxSize(1, 1)}, colourOf(ground.value_or(rgbOf(Colours::panel))),
             colourOf(Colours::faintText));
        dc.SetTextForeground(ground ? *wxBLACK : colourOf(Colours::text));
        write(bit, cell.x, cell.y);
    }
    // Drawn last, or the cells would paint over the outline. A `current` of −1 or behind the last
    // item gives none.
    if (m_current >= 0 && m_current < std::ssize(m_items))
        fill(cellsOf(m_items[m_current]), *wxTRANSPARENT_BRUSH, wxPen(colourOf(currentItemFrame), scaled(2)));
}
