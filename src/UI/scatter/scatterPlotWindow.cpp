/*
 * Provides the scatter plot's child window, from the drawing to its settings dialog and its saved
 * state. The plot's public `settings` are the shared state: the dialog and `setState` write them,
 * `getState` reads them, and the picture takes them in at the next `update`. The picture is built
 * apart from the cross hair, so a moving cursor costs only a repaint.
 */
#include "UI/scatter/scatterPlotWindow.h"

#include "Application/liveData/liveData.h"
#include "Application/scatter/scatterPicture.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/childFrame.h"
#include "UI/help/showHelp.h"
#include "UI/plot/chartView.h"
#include "UI/plot/pixelPainting.h"
#include "UI/properties/channelRow.h"
#include "UI/properties/propertyWindow.h"

#include <wx/dc.h>
#include <wx/weakref.h>

#include <utility>

namespace {

/// Shows the scatter plot of the live data, with a cross hair on the frame under the log graph's cursor.
class eScatterPlot : public ChartView {
public:
    /// It starts with lambda over manifold pressure and engine speed.
    explicit eScatterPlot(wxWindow* parent) : ChartView(parent) {
        const eLogMap& map = liveLogMap();
        settings.channels = {map.findChannelIndex("MAP"), map.findChannelIndex("RPM"),
                             map.findChannelIndex("wboLambda")};
    }

    ScatterSettings settings;

    /// Repaints if the settings, the log, its selection, its cursor or a channel's range has changed.
    void update() {
        const bool isNew = m_picture.update(liveData(), settings, format(), faces());
        const auto before =
            std::exchange(m_crossHair, m_picture.placeOf(frameStore(), liveData().cursorFrame));
        if (isNew || m_crossHair != before) Refresh(false);
    }

private:
    void paint(wxDC& dc) override {
        // A resize can lead here before the next `update`, so a picture made for another format is
        // built anew first.
        if (m_picture.format() != format()) m_picture.update(liveData(), settings, format(), faces());
        paintPixels(dc, m_picture.picture());
        if (!m_crossHair) return;
        const PixelRect& area = m_picture.plotArea();
        const auto [x, y] = *m_crossHair;
        dc.SetPen(*wxWHITE_PEN);
        // The place and the plot area are in the picture's physical pixels, while the device
        // context draws in window units.
        dc.DrawLine(FromPhys(wxPoint(area.x, y)), FromPhys(wxPoint(area.right(), y)));
        dc.DrawLine(FromPhys(wxPoint(x, area.y)), FromPhys(wxPoint(x, area.bottom())));
    }

    ScatterPicture m_picture;
    std::optional<std::pair<int, int>> m_crossHair;
};

constexpr int axes = 3;
// Words 0 to 2 hold the channels, 3 to 5 the filters and 6 the point size; the filter of the y
// axis (1) is thus in word 4. Saved desktops depend on this order.
constexpr int firstFilterWord = 3, pointSizeWord = 6;

/// The child window of a scatter plot.
///
/// Its state block holds the record indexes of the x, y and colour channel, their three filter lengths, and
/// the size of the points.
class eScatterPlotWindow : public eChildFrame {
public:
    explicit eScatterPlotWindow(MdiArea& area)
        : eChildFrame(area, {.size = {620, 460}, .minimumSize = {500, 400}}), m_plot(new eScatterPlot(this)) {
        setTools({{.label = "Configure data", .icon = "logList", .run = [this] { configure(); }},
                  {.label = "Help", .icon = "help", .run = [] { showHelp(ToolHelp::scatter); }}});
    }

    void getState(eChildState& state) override {
        for (int axis = 0; axis < axes; ++axis) {
            state[axis] = m_plot->settings.channels[axis];
            state[firstFilterWord + axis] = m_plot->settings.filters[axis];
        }
        state[pointSizeWord] = m_plot->settings.pointSize;
    }

    void setState(const eChildState& state) override {
        // A block equal to a default one carries no saved state, so the plot keeps the channels
        // that its constructor chose.
        if (state == eChildState()) return;
        for (int axis = 0; axis < axes; ++axis) {
            // A saved word is read together with its permitted range and a substitute: no channel
            // for an axis, 1 for a filter or the point size.
            m_plot->settings.channels[axis] = state.within(axis, 0, lastFrameChannelId, noChannel);
            m_plot->settings.filters[axis] =
                state.within(firstFilterWord + axis, 1, ScatterSettings::longestFilter, 1);
        }
        m_plot->settings.pointSize = state.within(pointSizeWord, 1, ScatterSettings::largestPoint, 1);
    }

    void update() override { m_plot->update(); }

private:
    void configure() {
        // The rows are bound to a copy, as the dialog stores each change at once and Cancel takes
        // nothing back.
        ScatterSettings edited = m_plot->settings;
        for (int& channel : edited.channels)
            if (channel >= liveLogMap().channelCount()) channel = noChannel;
        const wxWeakRef<eScatterPlot> plot = m_plot; // another ECU's desktops may come meanwhile
        ePropertyWindow dialog(nullptr, localizedText(Text::scatterConfigTitle), [&] {
            PropertyRows rows;
            for (int axis = 0; axis < axes; ++axis) {
                // The page tells rows apart by their labels, so each needs its axis in front: axis
                // 0 gives "X Axis Channel" and "X Axis Filter Samples".
                const wxString name = wxString("XYZ"[axis]) + " Axis ";
                rows.push_back(channelRow(name + "Channel", edited.channels[axis]));
                rows.push_back(numberRow(name + "Filter Samples", edited.filters[axis],
                                         {.minimum = 1, .maximum = ScatterSettings::longestFilter}));
            }
            rows.push_back(numberRow("Point size", edited.pointSize,
                                     {.minimum = 1, .maximum = ScatterSettings::largestPoint}));
            return rows;
        });
        // The weak reference is tested after the dialog has closed, as it turns null when the plot
        // is destroyed meanwhile. Nothing of this window may be used from here on, since it can be
        // gone together with its plot.
        if (dialog.layoutAndShow(450, 180) && plot) plot->settings = edited;
    }

    eScatterPlot* m_plot;
};

} // namespace

// The subject goes unused: the plot reads the shared live data.
eChildFrame* openScatterWindow(MdiArea& area, const WindowSubject&) {
    return openChild<eScatterPlotWindow>(area);
}
