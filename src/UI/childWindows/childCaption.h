#pragma once

#include <wx/font.h>
#include <wx/gdicmn.h>

class eChildFrame;
class wxDC;

enum class CaptionPart { none, title, closeButton, maximizeButton };

/// The flat caption and the thin border that every child window draws around its content.
class ChildCaption {
public:
    explicit ChildCaption(const eChildFrame& frame);

    static constexpr int border = 2;       ///< pixels on every display
    static constexpr int heightUnits = 20; ///< at 96 DPI

    int height() const;
    /// The width of a window whose caption shows this title in full.
    int widthFor(const wxString& title) const;
    /// All but the border and the buttons.
    wxRect titleArea() const;
    CaptionPart partAt(const wxPoint& point) const;
    void paint(wxDC& dc) const;
    void paintBorder(wxDC& dc) const;

private:
    wxRect closeButton() const;
    wxRect maximizeButton() const;
    void paintTitle(wxDC& dc) const;
    void paintGlyphs(wxDC& dc) const;

    const eChildFrame& m_frame;
    wxFont m_font;
};
