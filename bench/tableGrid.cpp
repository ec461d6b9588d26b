#include "UI/tables/tableGrid.h"
#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/files/wholeFiles.h"
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/tabbedView.h"
#include "UI/explorer/windowOpener.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/shell/clientRun.h"
#include "UI/tables/curveGraph.h"
#include "UI/tables/surfaceGraph.h"
#include "support/common/paths.h"
#include "support/common/tempFolder.h"
#include "support/endToEnd/simulatedEcu.h"
#include "support/windows/controls.h"
#include "support/windows/tableWindows.h"
#include "toolkit.h"

#include <gtk/gtk.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <optional>

/// The whole client, connected to the simulated ECU while its engine drives. The VE table with its 16 × 20
/// cells is painted within 8 ms, and within 2 ms after one cell changed. The ECU has confirmed an edit 20 ms
/// after the key at the latest (`slowest`, in seconds). Following the engine in ten tables leaves the GUI
/// thread 80 % of its time (`load`).

namespace {

class ClientWithTables {
public:
    explicit ClientWithTables(int count) {
        const wxString devices = m_folder.path(getProductFolderName()) + "/devices.xml";
        const char* known = R"(<devices><device id="514f5253494d000000000001" name="Car"/></devices>)";
        if (!ensureFolder(wxPathOnly(devices)) || !writeWholeFile(devices, known)) std::abort();
        m_run.emplace(ClientSurroundings{.programFolder = programFolder(),
                                         .userValuesFile = m_folder.path("values.conf"),
                                         .documentsFolder = m_folder.path(),
                                         .wantedPorts = m_ecu.port()});
        m_run->show();
        while (!communication().isConnected() || frameStore().storedFrameCount() < 5 * logFrameRate)
            gtk_main_iteration();

        constexpr int emptyDesktop = 7;
        m_run->frame().desktopBar().selectTab(emptyDesktop);
        MdiArea& area = m_run->frame().area();
        for (const eParamBlock* node : configTree().collectTableNodes())
            if (static_cast<int>(area.shownChildren().size()) < count)
                windowOpener().bringToFront({.kind = eChildKind::table, .node = node});
        if (area.shownChildren().size() > 1) area.tile(wxVERTICAL);
        untilPainted(m_run->frame());
    }

    /// That of the window which was opened first.
    eTable3D& grid() { return *findAll<eTable3D>(*m_run->frame().area().shownChildren().front()).at(0); }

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

private:
    SimulatedEcu m_ecu{{"--engine=drive"}};
    TempFolder m_folder;
    std::optional<ClientRun> m_run;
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
BENCHMARK(paintTable)->ArgName("changedRows")->Arg(1)->Arg(20)->Unit(benchmark::kMillisecond)->UseRealTime();

void editByKey(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    ClientWithTables client(1);
    double slowest = 0;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        wxKeyEvent key(wxEVT_KEY_DOWN);
        key.m_keyCode = state.iterations() % 2 ? '=' : '-';
        client.grid().ProcessWindowEvent(key);
        const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
        slowest = std::max(slowest, time.count());
    }
    state.counters["slowest"] = slowest;
}
BENCHMARK(editByKey)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(500);

/// A picture of 800 × 600 takes less than 8 ms of processor time, that of OpenGL's own threads included.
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
    state.counters["pictures"] = graph.pictureCount() - before;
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

/// The time that this thread has been at work, in seconds.
double workingTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

void followEngine(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    ClientWithTables client(static_cast<int>(state.range(0)));
    const double before = workingTime();
    const auto start = std::chrono::steady_clock::now();
    std::chrono::duration<double> time{};
    for (auto _ : state)
        for (const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(5);
             std::chrono::steady_clock::now() < end;)
            gtk_main_iteration();
    time = std::chrono::steady_clock::now() - start;
    state.counters["load"] = (workingTime() - before) / time.count();
}
BENCHMARK(followEngine)
    ->ArgName("tables")
    ->Arg(0)
    ->Arg(10)
    ->Unit(benchmark::kSecond)
    ->UseRealTime()
    ->Iterations(1);

} // namespace
