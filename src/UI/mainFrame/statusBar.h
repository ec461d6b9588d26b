#pragma once

#include "Application/shell/statusBarFields.h"

#include <wx/panel.h>
#include <wx/timer.h>

#include <vector>

class wxDC;

/// One field: a filled rectangle with a short text, and at its right end an icon if it has one.
struct eStatusBarField {
    int width = 0; ///< in pixels
    wxString label;
    wxString text; ///< drawn behind the label
    wxString hint; ///< shown while the pointer rests on the field
    FieldColours colours = offColours;
    const wxBitmap* bitmap = nullptr; ///< of the icon store

    bool operator==(const eStatusBarField&) const = default;
};

/// The row of lights and short texts along the bottom of the main frame.
///
/// It shows what it is told (`StatusField` names the fields); numbers without a field change nothing. It
/// paints itself anew only when something looks different. Where the frame is too narrow for the display
/// scale, fields and letters give way, down to their size at 96 DPI.
class eStatusBar : public wxPanel {
public:
    explicit eStatusBar(wxWindow* parent);

    const eStatusBarField& field(int index) const { return m_fields[index]; }
    void setField(int index, const eStatusBarField& field);
    void setField(int index, const wxString& text, const FieldColours& colours);

    /// Answers what the user has just done: the text lies over the fields for some seconds.
    void say(const wxString& text);
    const wxString& said() const { return m_said; }
    /// In full screen the bar is there only while it says something, over the lower edge of the windows.
    void setFullScreen(bool isOn);

    /// As without a connection: all lights are off.
    void resetColours();

    /// The height that the main frame gives the bar.
    int layoutHeight() const { return m_layoutHeight; }

    bool AcceptsFocus() const override { return false; }

private:
    void fitFields();
    void onPaint(wxPaintEvent& event);
    void onMouse(wxMouseEvent& event);
    void onLeave(wxMouseEvent& event);
    void paintField(wxDC& dc, const eStatusBarField& field, int x) const;
    void paintNote(wxDC& dc, const wxString& note, int x) const;

    std::vector<eStatusBarField> m_fields;
    wxFont m_font;
    int m_layoutHeight;
    int m_hoveredField = -1;
    int m_hoverX = 0;
    wxString m_said;
    wxTimer m_saidLongEnough;
    bool m_isFullScreen = false;
};
