#pragma once

#include "UI/childWindows/childFrame.h"

class eScatterPlot;
struct WindowSubject;

/// The child window of a scatter plot.
///
/// Its state block holds the record indexes of the x, y and colour channel, their three filter lengths, and
/// the size of the points.
class eScatterPlotWindow : public eChildFrame {
public:
    explicit eScatterPlotWindow(MdiArea& area);

    void getState(eChildState& state) override;
    void setState(const eChildState& state) override;
    void update() override;

private:
    void configure();

    eScatterPlot* m_plot;
};

eChildFrame* openScatterWindow(MdiArea& area, const WindowSubject& subject);
