#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/scope/scopeData.h"
#include "Simulator/scopeSignal.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/childrenManager.h"
#include "UI/quickTune/quickTuneDisplay.h"
#include "UI/scope/scopeGraph.h"
#include "UI/scope/scopeWindow.h"
#include "client.h"

#include <random>

// The scope and the tune display, until they stand on the screen. The column "CPU" is what the window thread
// works for that. The scope is to repaint in under 8 ms. The tune display looks at its values every 94 ms,
// and is to take under a tenth of that. Needs a display, see toolkit.h.

namespace {

template <typename Window>
Window& openMaximized() {
    auto* window = openChild<Window>(childrenManager().area());
    window->toggleMaximized();
    untilPainted(*window);
    return *window;
}

void ScopeRepaints(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    Client client;
    client.showEmptyDesktop();
    scopeData().show(recordScope(Calibration(mainMemoryMap()), 900, 12, 3, 4).bytes);
    eScopeWindow& window = openMaximized<eScopeWindow>();
    for (auto _ : state) {
        for (wxWindow* child : window.GetChildren())
            if (dynamic_cast<eScopeGraph*>(child)) child->Refresh(false);
        untilPainted(window);
    }
    state.SetLabel(wxString::Format("%d x %d", window.GetSize().x, window.GetSize().y).ToStdString());
}
BENCHMARK(ScopeRepaints)->Unit(benchmark::kMillisecond)->Iterations(100);

/// All 25 cells and the mixture change at every turn.
void TuneDisplayShowsNewValues(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    Client client;
    client.showEmptyDesktop();
    appSettings().quickTuneGridWidth = appSettings().quickTuneGridHeight = 5;
    for (int cell = 0; cell < eAppSettings::quickTuneCells; ++cell)
        appSettings().quickTuneChannels[cell] = liveLogMap().getChannelId(cell + 1);
    eQuickTuneDisplay& window = openMaximized<eQuickTuneDisplay>();
    std::mt19937 random;
    for (auto _ : state) {
        eLogFrame frame;
        std::ranges::generate(frame.bytes, std::ref(random));
        frameStore().record({&frame, 1});
        window.rebuild();
        untilPainted(window);
    }
    state.SetLabel(wxString::Format("%d x %d", window.GetSize().x, window.GetSize().y).ToStdString());
}
BENCHMARK(TuneDisplayShowsNewValues)->Unit(benchmark::kMillisecond)->Iterations(100);

} // namespace
