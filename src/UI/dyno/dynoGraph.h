#pragma once

#include "Application/dyno/dynoChart.h"
#include "UI/plot/chartView.h"

#include <wx/image.h>

/// Shows torque and power of the run that the user last took from a log, for the car that the project
/// describes.
class eDynoGraph : public ChartView {
public:
    using ChartView::ChartView;

    /// Computes anew after another run or a change of the car, and repaints after any change.
    void update();

    const DynoRows& result() const { return m_result; }
    /// The chart as it is shown. Fails while none can be drawn.
    Result<wxImage> picture();

private:
    void paint(wxDC& dc) override;

    int m_runRevision = -1;
    DynoVehicle m_vehicle;
    DynoDisplay m_display;
    DynoRows m_result;
    PixelBuffer m_picture;
};
