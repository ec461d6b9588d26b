#include "Application/channels/logChannelSettings.h"
#include "Application/desktops/sharedChannels.h"
#include "Application/math/mathChannelStore.h"
#include "UI/framework/nativeWindow.h"
#include "UI/logGraph/graphLog.h"
#include "UI/plot/pixelPainting.h"
#include "clocks.h"
#include "longLog.h"
#include "toolkit.h"

#include <wx/dcclient.h>
#include <wx/frame.h>
#include <wx/panel.h>

#include <gdk/gdkx.h>
#include <malloc.h>
#include <sys/socket.h>

// A log graph of 1800 × 900 with 16 traces, until it stands on the screen. "Time" is the processor time of
// the window thread and the display server together. Needs a display of that size.
//
// A full repaint takes at most 6 times a bare blit, and on ten hours at most 1.2 times what it takes on
// twenty minutes; a move of the mouse half of it. A live graph paints 25 times a second, so 8 ms of "CPU" are
// a fifth of the window thread.

namespace {

const wxSize graphSize(1800, 900);

/// Times every turn of a benchmark by the work of this thread and of the display server.
void measure(benchmark::State& state, wxWindow& window, const std::function<void()>& turn) {
    ucred server{};
    socklen_t size = sizeof server;
    getsockopt(ConnectionNumber(gdk_x11_get_default_xdisplay()), SOL_SOCKET, SO_PEERCRED, &server, &size);
    clockid_t serverClock{};
    if (clock_getcpuclockid(server.pid, &serverClock) != 0)
        return state.SkipWithError("no clock of the server");
    const auto work = [&] { return workingSeconds() + secondsOf(serverClock); };
    for (auto _ : state) {
        const double start = work();
        turn();
        untilPainted(window);
        state.SetIterationTime(work() - start);
    }
}

/// Stands for a child window.
struct Screen {
    Screen() {
        keepNative(*child);
        frame->Show();
        untilPainted(*frame);
    }
    ~Screen() { delete frame; }
    wxFrame* frame = new wxFrame(nullptr, wxID_ANY, "Graph", {0, 0}, graphSize + wxSize(20, 60));
    wxPanel* child = new wxPanel(frame);
};

struct Graph : LongLog {
    Graph(int minutes, int zoomLevels) : LongLog(minutes) {
        int slot = 0;
        for (const char* name :
             {"RPM", "vssSpeed", "MAP", "TPS", "wboLambda", "lambdaTarget", "pulseWidth", "IgnAngle", "CLT",
              "IAT", "oilPressure", "fuelPressure", "Batt", "VE", "knockLevel", "Boost"})
            shared.pages.pages[0].channels[slot++] = live.liveMap.findChannel(name)->guid;
        heapBefore = heapInUse();
        panel = new eGraphLog(screen.child);
        panel->SetSize(graphSize);
        panel->zoomBy(zoomLevels);
        panel->follow(true);
    }
    static double heapInUse() { return double(mallinfo2().uordblks + mallinfo2().hblkhd); }

    ProgramObject<LiveData> installedLive{live};
    LogChannelSettings channelSettings{live};
    ProgramObject<LogChannelSettings> installedChannelSettings{channelSettings};
    MathChannelStore math{live};
    ProgramObject<MathChannelStore> installedMath{math};
    SharedChannels shared;
    ProgramObject<SharedChannels> installedShared{shared};
    Screen screen;
    eGraphLog* panel;
    double heapBefore;
};

constexpr int widest = -4, onePixel = 1, asOpened = 0; ///< zoom levels from the first

void GraphBareBlit(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    const Screen screen;
    PixelBuffer picture;
    picture.resize(graphSize.x, graphSize.y);
    auto* window = new wxWindow(screen.child, wxID_ANY, {0, 0}, graphSize);
    window->SetBackgroundStyle(wxBG_STYLE_PAINT);
    window->Bind(wxEVT_PAINT, [&](wxPaintEvent&) {
        wxPaintDC dc(window);
        paintPixels(dc, picture);
    });
    measure(state, *window, [&] { window->Refresh(false); });
}
BENCHMARK(GraphBareBlit)->UseManualTime()->Iterations(100)->Unit(benchmark::kMillisecond);

/// Arguments: the minutes of the log, and the zoom. The first paint is among the turns.
void GraphFullRepaint(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    Graph graph(static_cast<int>(state.range(0)), static_cast<int>(state.range(1)));
    measure(state, *graph.panel, [&] { graph.panel->scrollBy(-10); });
    state.counters["heapMB"] = (Graph::heapInUse() - graph.heapBefore) / 1e6;
}
BENCHMARK(GraphFullRepaint)
    ->ArgsProduct({{20, LongLog::tenHours}, {widest, onePixel}})
    ->UseManualTime()
    ->Iterations(100)
    ->Unit(benchmark::kMillisecond);

void GraphMouseMove(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    Graph graph(LongLog::tenHours, onePixel);
    untilPainted(*graph.panel);
    wxMouseEvent motion(wxEVT_MOTION);
    measure(state, *graph.panel, [&] {
        motion.SetPosition({(motion.GetX() + 17) % graphSize.x, 50});
        graph.panel->ProcessWindowEvent(motion);
    });
}
BENCHMARK(GraphMouseMove)->UseManualTime()->Iterations(100)->Unit(benchmark::kMillisecond);

void GraphLiveFrame(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    Graph graph(20, asOpened);
    int next = 0;
    measure(state, *graph.panel, [&] {
        const eLogFrame frame = graph.live.frames.getLogFrame(next++);
        graph.live.frames.record({&frame, 1});
        graph.panel->follow(true);
    });
}
BENCHMARK(GraphLiveFrame)->UseManualTime()->Iterations(100)->Unit(benchmark::kMillisecond);

} // namespace
