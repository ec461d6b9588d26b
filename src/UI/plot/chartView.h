#pragma once

#include "Application/plot/chartCanvas.h"
#include "UI/framework/screenTypefaces.h"

#include <wx/window.h>

class wxDC;

/// A window that is filled by a chart which is drawn below the windows.
class ChartView : public wxWindow {
public:
    explicit ChartView(wxWindow* parent);

protected:
    virtual void paint(wxDC& dc) = 0;

    /// The picture that fills the window now.
    ChartFormat format() const;
    Typefaces& faces() { return m_faces; }

private:
    ScreenTypefaces m_faces;
};
