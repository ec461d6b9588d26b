/*
 * Times how long the scatter plot takes to draw a whole log, to take in a new frame and to place
 * the cross hair, and how long the dyno chart takes to repaint. The scatter benchmarks share one
 * picture size and one choice of axes, on logs built before the timed loop. The dyno view sits in
 * a real frame, as the toolkit has to ask it for each picture.
 */
#include "Application/dyno/dynoChart.h"
#include "Application/dyno/steadyPull.h"
#include "Application/scatter/scatterPicture.h"
#include "UI/plot/chartView.h"
#include "UI/plot/pixelPainting.h"
#include "longLog.h"
#include "toolkit.h"

#include <wx/frame.h>

// A scatter plot of ten hours takes at most 20 times as long as `sumOneWordOfEachFrame`, and a new frame
// costs only its own point. Moving the cross hair costs the same at any length of the log. The dyno is
// repainted in under 8 ms.

namespace {

constexpr ChartFormat format{1200, 800};

ScatterSettings lambdaOverLoad(const eLogMap& map) {
    return {{map.findChannelIndex("MAP"), map.findChannelIndex("RPM"), map.findChannelIndex("wboLambda")}};
}

void scatterOfTenHours(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    const LongLog log(LongLog::tenHours);
    ScreenTypefaces faces;
    // A new picture in each turn has nothing drawn that it could keep, so the whole log is drawn
    // again.
    for (auto _ : state)
        ScatterPicture().update(log.live, lambdaOverLoad(log.live.liveMap), format, faces);
}
BENCHMARK(scatterOfTenHours)->Unit(benchmark::kMillisecond);

// The base holds the log and is constructed first, so its map is there when the axes look their
// channels up. The picture lives on between calls of follow, so an update can build on the one
// before.
struct PlottedLog : LongLog {
    ScatterSettings axes = lambdaOverLoad(live.liveMap);
    ScreenTypefaces faces;
    ScatterPicture plot;

    explicit PlottedLog(int minutes) : LongLog(minutes) { follow(); }
    void follow() { plot.update(live, axes, format, faces); }
};

void scatterOfNewFrame(benchmark::State& state) {
    if (hasToolkit(state)) timeNewFrames<PlottedLog>(state);
}
BENCHMARK(scatterOfNewFrame)->UseManualTime()->Iterations(3000)->Unit(benchmark::kMicrosecond);

/// The cross hair at the log graph's cursor, which is at the end of the log.
void scatterOfNewCursor(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    const PlottedLog shortLog(20), longLog(24 * 60);
    const auto timeOn = [](const PlottedLog& log) {
        const double start = workingSeconds();
        // Counting back starts at 1, since the last of n frames has the index n - 1.
        for (int i = 1; i <= 1000; ++i)
            benchmark::DoNotOptimize(
                log.plot.placeOf(log.live.frames, log.live.frames.recordedFrameCount() - i));
        return workingSeconds() - start;
    };
    double onShort = 0, onLong = 0;
    for (auto _ : state) {
        onShort += timeOn(shortLog);
        const double time = timeOn(longLog);
        onLong += time;
        // timeOn covers 1000 places, so 0.002 s in all is reported as 2 µs for one.
        state.SetIterationTime(time / 1000);
    }
    // Near 1 if the length of the log, 20 minutes against 1440, does not matter.
    state.counters["longAgainstShort"] = onLong / onShort;
}
BENCHMARK(scatterOfNewCursor)->UseManualTime()->Iterations(20)->Unit(benchmark::kMicrosecond);

class DynoView : public ChartView {
public:
    using ChartView::ChartView;

private:
    void paint(wxDC& dc) override {
        drawDynoChart(m_picture, format(), faces(), m_result,
                      {1000, 7000, DynoDisplay::Mixture::lambda, DynoDisplay::Pressure::boost, true});
        paintPixels(dc, m_picture);
    }

    // Worked out once with the view, so a repaint is timed without the evaluation of the pull.
    const DynoRows m_result = DynoRows::of(steadyPull(), plainCar);
    PixelBuffer m_picture;
};

void dynoRepaint(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    eAppSettings settings;
    const ProgramObject installed(settings);
    const auto frame = std::make_unique<wxFrame>(nullptr, wxID_ANY, "Dyno", wxDefaultPosition,
                                                 wxSize(format.width, format.height));
    auto* view = new DynoView(frame.get());
    frame->Show();
    untilPainted(*frame);
    for (auto _ : state) {
        // Refresh only marks the view as out of date; the paint comes while untilPainted waits.
        view->Refresh(false);
        untilPainted(*frame);
    }
}
BENCHMARK(dynoRepaint)->Iterations(100)->Unit(benchmark::kMillisecond);

} // namespace
