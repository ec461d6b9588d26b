/*
 * Runs whole clients against a simulated ECU and measures what a user would notice: the delay from
 * plugging in to live data, the share of time for which live windows keep the GUI thread busy, and
 * the time of a desktop switch. The benchmarks turn the GTK loop themselves, in loadDuring or
 * while they wait, since the GUI needs it to move on. Figures beside the plain time go out as
 * counters.
 */
#include "Application/configTree/windowSubject.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/tabbedView.h"
#include "UI/explorer/windowOpener.h"
#include "client.h"
#include "clocks.h"
#include "wire.h"

#include <gtk/gtk.h>

#include <filesystem>

/// Live data comes less than a second later after the ECU is plugged in than the line needs for its images
/// (`beyondWire`, in seconds). With 20 windows that follow the engine the GUI thread is busy for less than
/// 15 % of the time (`load`).

namespace {

void plugIn(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    double beyondWire = 0;
    for (auto _ : state) {
        // The client is declared last and so is destroyed first, while the ECU and the folder with
        // its port still exist.
        const SimulatedEcu ecu({"--pace", "--engine=drive"});
        const TempFolder sockets;
        const Client client(sockets.path("port"));
        loadDuring(0.3); // it has looked for an ECU in vain
        const double start = wallSeconds();
        // The client was given this path while nothing was there; the link makes the running ECU
        // appear at it, as a plugged cable would.
        std::filesystem::create_symlink(ecu.port().utf8_string(), sockets.path("port").utf8_string());
        while (!communication().isConnected() || !frameStore().hasFrames())
            gtk_main_iteration();
        const double time = wallSeconds() - start;
        state.SetIterationTime(time);
        // The worst turn counts: 4.6 s for images that need 4 s on the line leave 0.6.
        beyondWire = std::max(beyondWire, time - wireSeconds(mainMemoryMap()));
    }
    state.counters["beyondWire"] = beyondWire;
}
BENCHMARK(plugIn)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);

void twentyLiveWindows(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    DrivingClient client;
    using enum eChildKind;
    std::vector<WindowSubject> subjects = {
        {.kind = graphLog, .number = 1}, {.kind = tuneDisplay}, {.kind = logGroup, .name = "Engine"}};
    for (const char* name :
         {"RPM", "MAP", "TPS", "wboLambda", "CLT", "IAT", "Batt", "oilPressure", "IgnAngle"})
        subjects.push_back({.kind = gauge, .number = liveLogMap().findChannelIndex(name), .name = name});
    for (const auto& [kind, item, name] : {std::tuple(table, "Fueling", "VE table 1"),
                                           {table, "Ignition", "Ignition table 1"},
                                           {table, "Fueling", "IAT correction"},
                                           {table, "Fueling", "Injector dead time"},
                                           {table, "Fueling", "Short pulse correction"},
                                           {table, "Fueling", "Injection angle"},
                                           {variables, "Fueling", "Fueling general"},
                                           {variables, "Sensors and inputs", "Other temperatures"}})
        subjects.push_back({.kind = kind, .node = configTree().findParamBlock(item, name)});
    windowOpener().openAll(subjects);
    MdiArea& area = client.run.frame().area();
    // The list holds 3 displays, 9 gauges, 6 tables and 2 parameter pages. The desktop was empty
    // before, so fewer than 20 means that one did not open.
    if (area.shownChildren().size() != 20) return state.SkipWithError("not all windows are open");
    area.tile(wxVERTICAL);
    // Lets the windows settle, so that opening and tiling them is not part of the load.
    loadDuring(1);
    for (auto _ : state)
        state.counters["load"] = loadDuring(5);
}
BENCHMARK(twentyLiveWindows)->UseRealTime()->Iterations(1)->Unit(benchmark::kSecond);

/// The busiest of the delivered desktops, and the slowest switch to one that was shown before, in seconds.
void deliveredDesktops(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    DrivingClient client;
    std::vector<int> used;
    for (int desktop = 0; desktop < client.run.frame().desktopBar().tabCount(); ++desktop) {
        // Shows each desktop once, so that the switches timed later go to one that was shown
        // before. Those without windows are left out.
        client.showDesktop(desktop);
        if (!client.run.frame().area().shownChildren().empty()) used.push_back(desktop);
    }
    double busiest = 0, slowest = 0;
    for (auto _ : state) {
        for (const int desktop : used) {
            const double start = wallSeconds();
            client.showDesktop(desktop);
            // showDesktop waits for the paint, so the switch includes it; the load is taken
            // afterwards.
            slowest = std::max(slowest, wallSeconds() - start);
            // Loads of 0.05, 0.12 and 0.08 leave 0.12 and the name of the second desktop.
            if (const double load = loadDuring(3); load > busiest) {
                busiest = load;
                state.SetLabel(client.run.frame().desktopBar().tab(desktop).name.utf8_string());
            }
        }
    }
    state.counters["load"] = busiest;
    state.counters["switch"] = slowest;
}
BENCHMARK(deliveredDesktops)->UseRealTime()->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
