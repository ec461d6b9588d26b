#pragma once

#include "Application/scatter/scatterPicture.h"
#include "UI/plot/chartView.h"

/// Shows the scatter plot of the live data, with a cross hair on the frame under the log graph's cursor.
class eScatterPlot : public ChartView {
public:
    /// It starts with lambda over manifold pressure and engine speed.
    explicit eScatterPlot(wxWindow* parent);

    ScatterSettings settings;

    /// Repaints if the settings, the log, its selection, its cursor or a channel's range has changed.
    void update();

private:
    void paint(wxDC& dc) override;

    ScatterPicture m_picture;
    std::optional<std::pair<int, int>> m_crossHair;
};
