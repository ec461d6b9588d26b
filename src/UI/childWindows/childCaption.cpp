/*
 * Paints a child window's caption, buttons and border, and tells which caption part lies under a
 * point. The rectangles are worked out from the frame's present size at each call, so painting and
 * hit testing agree after a resize. They chain inwards from the right edge: the close button fixes
 * the maximize button, which fixes where the title ends. Colours follow the scheme and the active
 * state at the moment of painting, so a change of either needs just a repaint.
 */
#include "UI/childWindows/childCaption.h"

#include "UI/childWindows/childFrame.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/fittingTitle.h"

#include <wx/dc.h>

#include <algorithm>

namespace {

struct CaptionColours {
    Rgb outerBorder, innerBorder;
    Rgb top, bottom; ///< of the caption, which fades from one to the other
    Rgb closeButton, glyphs, title;
};

constexpr CaptionColours darkActive{{112, 118, 124}, {112, 118, 124}, {0, 122, 204},  {0, 122, 204},
                                    {185, 72, 62},   {245, 245, 245}, {238, 238, 238}};
constexpr CaptionColours darkInactive{{86, 86, 86},  {86, 86, 86},    {70, 70, 70},   {70, 70, 70},
                                      {126, 72, 68}, {245, 245, 245}, {238, 238, 238}};
constexpr CaptionColours lightActive{{77, 77, 77},  {226, 230, 239}, {82, 157, 215}, {145, 197, 232},
                                     {185, 72, 62}, {245, 245, 245}, {255, 255, 255}};
constexpr CaptionColours lightInactive{{77, 77, 77},    {226, 230, 239}, {191, 205, 219}, {215, 228, 242},
                                       {196, 210, 224}, {95, 95, 95},    {112, 112, 112}};

constexpr int titleMargins = 12; ///< two thirds at the left, the rest before the buttons

const CaptionColours& coloursOf(const eChildFrame& frame) {
    if (isDarkScheme()) return frame.isActive() ? darkActive : darkInactive;
    return frame.isActive() ? lightActive : lightInactive;
}

} // namespace

ChildCaption::ChildCaption(const eChildFrame& frame)
    : m_frame(frame), m_font(fontOfPixels(frame.dpiScale(12))) {}

int ChildCaption::height() const {
    return m_frame.dpiScale(heightUnits);
}

// The inverse of the room that paintTitle leaves for text. At 96 DPI a title 100 pixels wide gives
// 100 + 46 + 12 + 4 = 162; in such a window the maximize button starts at 114, and 114 - 4 - 10
// leaves the title its 100.
int ChildCaption::widthFor(const wxString& title) const {
    int width = 0, height = 0;
    m_frame.GetTextExtent(title, &width, &height, nullptr, nullptr, &m_font);
    return width + 2 * closeButton().width + m_frame.dpiScale(titleMargins) + 2 * border;
}

wxRect ChildCaption::closeButton() const {
    const int width = m_frame.dpiScale(23);
    return {m_frame.GetSize().x - border - width, border, width, height()};
}

wxRect ChildCaption::maximizeButton() const {
    wxRect button = closeButton();
    button.x -= button.width;
    return button;
}

wxRect ChildCaption::titleArea() const {
    // In a very narrow frame the maximize button starts left of the border; the width then stops
    // at 0 instead of going negative.
    return {border, border, std::max(maximizeButton().x - border, 0), height()};
}

// Takes frame coordinates, counted from the outer corner. The buttons are tested first because the
// title answer spans the full width, top border included, down to the caption's lower edge: at 96
// DPI, where y is less than 22.
CaptionPart ChildCaption::partAt(const wxPoint& point) const {
    if (closeButton().Contains(point)) return CaptionPart::closeButton;
    if (maximizeButton().Contains(point)) return CaptionPart::maximizeButton;
    return point.y < height() + border ? CaptionPart::title : CaptionPart::none;
}

void ChildCaption::paint(wxDC& dc) const {
    const wxSize size = m_frame.GetSize();
    if (size.x <= 2 * border || size.y <= height() + 2 * border) return;
    const CaptionColours& colours = coloursOf(m_frame);
    dc.GradientFillLinear({border, border, size.x - 2 * border, height()}, colourOf(colours.top),
                          colourOf(colours.bottom), wxSOUTH);
    fill(dc, closeButton(), colours.closeButton);
    paintTitle(dc);
    paintGlyphs(dc);
}

void ChildCaption::paintBorder(wxDC& dc) const {
    const CaptionColours& colours = coloursOf(m_frame);
    wxRect edge(m_frame.GetSize());
    dc.SetBrush(*wxTRANSPARENT_BRUSH);
    // One rectangle, a pixel thick, per colour, the second a pixel further in; together they fill
    // the two pixels of border.
    for (const Rgb& colour : {colours.outerBorder, colours.innerBorder}) {
        dc.SetPen(wxPen(colourOf(colour)));
        dc.DrawRectangle(edge);
        edge.Deflate(1);
    }
}

void ChildCaption::paintTitle(wxDC& dc) const {
    const int left = m_frame.dpiScale(titleMargins * 2 / 3) + border;
    const int width = maximizeButton().x - m_frame.dpiScale(titleMargins / 3) - left;
    if (width <= 0) return;
    dc.SetFont(m_font);
    dc.SetTextForeground(colourOf(coloursOf(m_frame).title));
    // Cut before it is measured, so that a huge title costs no more than 512 characters.
    const wxString title = fittingTitle(m_frame.GetTitle().Left(512), dc, width);
    const wxDCClipper clip(dc, wxRect(left, border, width, height()));
    dc.DrawText(title, left, border + (height() - dc.GetCharHeight()) / 2);
}

void ChildCaption::paintGlyphs(wxDC& dc) const {
    const auto units = [&](int n) { return m_frame.dpiScale(n); };
    const auto centreOf = [](const wxRect& button) {
        return wxPoint(button.x + button.width / 2, button.y + button.height / 2);
    };
    dc.SetPen(wxPen(colourOf(coloursOf(m_frame).glyphs), units(1)));
    dc.SetBrush(*wxTRANSPARENT_BRUSH);

    const wxPoint close = centreOf(closeButton());
    const int arm = units(4);
    // wxDC leaves out the end point of a line, hence the extra pixel: with an arm of 4 both
    // strokes run from -4 to +4 around the centre.
    dc.DrawLine(close.x - arm, close.y - arm, close.x + arm + 1, close.y + arm + 1);
    dc.DrawLine(close.x + arm, close.y - arm, close.x - arm - 1, close.y + arm + 1);

    const wxPoint middle = centreOf(maximizeButton());
    if (m_frame.isMaximized()) {
        dc.DrawRectangle(middle.x - units(2), middle.y - units(5), units(7), units(7));
        dc.DrawRectangle(middle.x - units(5), middle.y - units(2), units(7), units(7));
    } else {
        dc.DrawRectangle(middle.x - arm, middle.y - arm, units(9), units(8));
    }
}
