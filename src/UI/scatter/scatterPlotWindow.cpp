#include "UI/scatter/scatterPlotWindow.h"

#include "Application/liveData/liveData.h"
#include "Foundation/texts/textNames.h"
#include "UI/help/showHelp.h"
#include "UI/properties/channelRow.h"
#include "UI/properties/propertyWindow.h"
#include "UI/scatter/scatterPlot.h"

#include <wx/weakref.h>

namespace {

constexpr int axes = 3;
constexpr int firstFilterWord = 3, pointSizeWord = 6;

} // namespace

eScatterPlotWindow::eScatterPlotWindow(MdiArea& area)
    : eChildFrame(area, {.size = {620, 460}, .minimumSize = {500, 400}}), m_plot(new eScatterPlot(this)) {
    setTools({{.label = "Configure data", .icon = "logList", .run = [this] { configure(); }},
              {.label = "Help", .icon = "help", .run = [] { showHelp(ToolHelp::scatter); }}});
}

void eScatterPlotWindow::getState(eChildState& state) {
    for (int axis = 0; axis < axes; ++axis) {
        state[axis] = m_plot->settings.channels[axis];
        state[firstFilterWord + axis] = m_plot->settings.filters[axis];
    }
    state[pointSizeWord] = m_plot->settings.pointSize;
}

void eScatterPlotWindow::setState(const eChildState& state) {
    if (state == eChildState()) return;
    for (int axis = 0; axis < axes; ++axis) {
        m_plot->settings.channels[axis] = state.within(axis, 0, lastFrameChannelId, noChannel);
        m_plot->settings.filters[axis] =
            state.within(firstFilterWord + axis, 1, ScatterSettings::longestFilter, 1);
    }
    m_plot->settings.pointSize = state.within(pointSizeWord, 1, ScatterSettings::largestPoint, 1);
}

void eScatterPlotWindow::update() {
    m_plot->update();
}

void eScatterPlotWindow::configure() {
    ScatterSettings edited = m_plot->settings;
    for (int& channel : edited.channels)
        if (channel >= liveLogMap().channelCount()) channel = noChannel;
    const wxWeakRef<eScatterPlot> plot = m_plot; // another ECU's desktops may come meanwhile
    ePropertyWindow dialog(nullptr, localizedText(Text::scatterConfigTitle), [&] {
        PropertyRows rows;
        for (int axis = 0; axis < axes; ++axis) {
            const wxString name = wxString("XYZ"[axis]) + " Axis ";
            rows.push_back(channelRow(name + "Channel", edited.channels[axis]));
            rows.push_back(numberRow(name + "Filter Samples", edited.filters[axis],
                                     {.minimum = 1, .maximum = ScatterSettings::longestFilter}));
        }
        rows.push_back(numberRow("Point size", edited.pointSize,
                                 {.minimum = 1, .maximum = ScatterSettings::largestPoint}));
        return rows;
    });
    if (dialog.layoutAndShow(450, 180) && plot) plot->settings = edited;
}

eChildFrame* openScatterWindow(MdiArea& area, const WindowSubject&) {
    return openChild<eScatterPlotWindow>(area);
}
