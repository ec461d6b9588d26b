#include "Foundation/settings/appSettings.h"
#include "UI/framework/nativeWindow.h"
#include "UI/gauges/gauge.h"
#include "toolkit.h"

#include <benchmark/benchmark.h>
#include <wx/frame.h>

// One gauge adds less than 1 ms to a picture without any; 30 of them, 25 times a second, take less than a
// quarter of the window thread.
//
// Gauges whose value changes at every turn, until they stand on the screen. The column "CPU" is what the
// window thread works for that; the rest of the time it waits for the next picture. Needs a display, see
// toolkit.h.

namespace {

GaugeContent contentWith(float value) {
    return {.name = "Engine speed",
            .unit = "rpm",
            .scale = {0, 8000, 1000, 1000, 0, 7000, AlarmCondition::greater},
            .hasValue = true,
            .value = value,
            .text = wxString::Format("%.0f", value),
            .widest = "8000"};
}

class Gauges {
public:
    Gauges(GaugeType type, int count, int side) : m_type(type) {
        for (int i = 0; i < count; ++i) {
            auto* window =
                new wxPanel(m_frame, wxID_ANY, wxPoint(i % 6 * 210, i / 6 * 160), wxSize(side, side));
            keepNative(*window);
            m_gauges.push_back(new eGauge(window));
            m_gauges.back()->SetSize(side, side);
        }
        m_frame->Show();
        showNext();
    }
    ~Gauges() { delete m_frame; }

    void showNext() {
        m_value = std::fmod(m_value + 17, 8000.0f);
        for (eGauge* gauge : m_gauges)
            gauge->show(m_type, contentWith(m_value), false);
        untilPainted(*m_frame);
    }

private:
    eAppSettings m_settings;
    ProgramObject<eAppSettings> m_installed{m_settings};
    wxFrame* m_frame = new wxFrame(nullptr, wxID_ANY, "Gauges", wxDefaultPosition, wxSize(1400, 900));
    std::vector<eGauge*> m_gauges;
    GaugeType m_type;
    float m_value = 0;
};

/// Arguments: the type of the gauges, their number, and their side in pixels.
void GaugesShowNewValue(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    Gauges gauges(static_cast<GaugeType>(state.range(0)), static_cast<int>(state.range(1)),
                  static_cast<int>(state.range(2)));
    for (auto _ : state)
        gauges.showNext();
}

BENCHMARK(GaugesShowNewValue)
    ->Args({0, 0, 198})
    ->ArgsProduct({{0, 1, 2}, {1, 30}, {198}})
    ->Iterations(100)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK(GaugesShowNewValue)
    ->ArgsProduct({{0}, {1}, {128, 400}})
    ->Iterations(100)
    ->Unit(benchmark::kMicrosecond);

} // namespace
