#include "UI/tables/tableGrid.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/tables/curveGraph.h"
#include "UI/tables/surfaceGraph.h"
#include "client.h"
#include "clocks.h"
#include "support/windows/controls.h"
#include "support/windows/tableWindows.h"

#include <gtk/gtk.h>

#include <algorithm>

/// The whole client, connected to the simulated ECU while its engine drives. The VE table with its 16 × 20
/// cells is painted within 8 ms, and within 2 ms after one cell changed. The ECU has confirmed an edit 20 ms
/// after the key at the latest (`slowest`, in seconds). Following the engine in ten tables leaves the GUI
/// thread 80 % of its time (`load`).

namespace {

struct ClientWithTables : DrivingClient {
    explicit ClientWithTables(int count) {
        MdiArea& area = run.frame().area();
        for (const eParamBlock* node : configTree().collectTableNodes())
            if (static_cast<int>(area.shownChildren().size()) < count)
                windowOpener().bringToFront({.kind = eChildKind::table, .node = node});
        if (area.shownChildren().size() > 1) area.tile(wxVERTICAL);
        untilPainted(run.frame());
    }

    /// That of the window which was opened first.
    eTable3D& grid() { return *findAll<eTable3D>(*run.frame().area().shownChildren().front()).at(0); }

    /// Opens another table, and gives its graph this size.
    template <typename Graph>
    Graph& graphOf(const wxString& table, const wxSize& size) {
        eChildFrame* window = openTableWindow(table);
        untilPainted(*window);
        Graph& graph = *findAll<Graph>(*window).at(0);
        window->Move(0, 0);
        for (int i = 0; i < 10; ++i) { // the grid takes its share of what is added
            window->SetSize(window->GetSize() + size - graph.GetSize());
            untilPainted(*window);
        }
        return graph;
    }
};

void paintNow(wxWindow& window) {
    window.Refresh(false);
    window.Update();
    gdk_display_sync(gdk_display_get_default());
}

void paintTable(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    ClientWithTables client(1);
    eMemoryMapTblEntry& table = *mainMemoryMap().getTable("veTable");
    const int changedRows = static_cast<int>(state.range(0));
    int raw = 0;
    for (auto _ : state) {
        ++raw;
        for (int y = 0; y < changedRows; ++y)
            for (int x = 0; x < (changedRows == 1 ? 1 : table.width); ++x)
                table.setRawCell(x, y, 500 + raw % 500);
        paintNow(client.grid());
    }
}
BENCHMARK(paintTable)
    ->Iterations(500)
    ->ArgName("changedRows")
    ->Arg(1)
    ->Arg(20)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

void editByKey(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    ClientWithTables client(1);
    double slowest = 0;
    for (auto _ : state) {
        const double start = wallSeconds();
        wxKeyEvent key(wxEVT_KEY_DOWN);
        key.m_keyCode = state.iterations() % 2 ? '=' : '-';
        client.grid().ProcessWindowEvent(key);
        slowest = std::max(slowest, wallSeconds() - start);
    }
    state.counters["slowest"] = slowest;
}
BENCHMARK(editByKey)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(500);

/// A picture of 800 × 600 takes less than 8 ms of processor time, that of OpenGL's own threads included.
/// While nothing changes there is none.
void turnSurface(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    ClientWithTables client(0);
    eGraph3D& graph = client.graphOf<eGraph3D>("veTable", {800, 600});
    while (graph.pictureCount() == 0)
        gtk_main_iteration();
    const int before = graph.pictureCount();
    for (auto _ : state) {
        wxKeyEvent key(wxEVT_KEY_DOWN);
        key.m_keyCode = WXK_LEFT;
        key.SetAltDown(true);
        graph.ProcessWindowEvent(key);
        graph.GetChildren().front()->Update();
    }
    if (graph.pictureCount() - before < state.iterations()) state.SkipWithError("not painted");
    loadDuring(0.2);
    const int turned = graph.pictureCount();
    loadDuring(1);
    state.counters["picturesAtRest"] = graph.pictureCount() - turned;
}
BENCHMARK(turnSurface)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(300);

/// Graph and grid follow a dragged point within 20 ms.
void dragCurve(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    ClientWithTables client(0);
    eGraph2D& graph = client.graphOf<eGraph2D>("fuelIATCorr", {800, 400});
    const PixelPoint point = graph.points()[2];
    const auto send = [&](wxEventType type, int up) {
        wxMouseEvent event(type);
        event.SetPosition({point.x, point.y - up});
        event.SetLeftDown(type != wxEVT_LEFT_UP);
        graph.ProcessWindowEvent(event);
    };
    send(wxEVT_LEFT_DOWN, 0);
    int steps = 0;
    for (auto _ : state) {
        send(wxEVT_MOTION, ++steps % 2 ? 40 : -40);
        graph.GetParent()->Update();
        gdk_display_sync(gdk_display_get_default());
    }
    send(wxEVT_LEFT_UP, 0);
}
BENCHMARK(dragCurve)->Unit(benchmark::kMillisecond)->Iterations(300);

void followEngine(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    ClientWithTables client(static_cast<int>(state.range(0)));
    for (auto _ : state)
        state.counters["load"] = loadDuring(5);
}
BENCHMARK(followEngine)->ArgName("tables")->Arg(10)->Unit(benchmark::kSecond)->UseRealTime()->Iterations(1);

} // namespace
