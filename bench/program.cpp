#include "client.h"
#include "clocks.h"

#include <X11/Xutil.h>
#include <glib.h>
#include <sys/wait.h>

#include <csignal>
#include <set>

/// The program itself, watched from outside. From its start to a main frame that has painted its desktop and
/// answers it takes less than 0.6 s. A 3D graph comes a moment later (`complete`, in seconds). While no ECU
/// is there the program uses less than 1 % of a core (`load`, of all its threads).

namespace {

class RunningProgram {
public:
    RunningProgram(const Home& home, const wxString& port) {
        char** environment = g_get_environ();
        for (const auto& [name, value] :
             {std::pair("HOME", home.path()), {"XDG_CONFIG_HOME", home.path()}, {"QOR_ECU_PORT", port}})
            environment = g_environ_setenv(environment, name, value.utf8_str(), true);
        char program[] = QOR_BUILD_DIR "/qor-client", edition[] = "-nerox";
        char* arguments[] = {program, edition, nullptr};
        const auto flags = GSpawnFlags(G_SPAWN_DO_NOT_REAP_CHILD | G_SPAWN_STDERR_TO_DEV_NULL |
                                       G_SPAWN_LEAVE_DESCRIPTORS_OPEN); // spares a copy of this large process
        m_started = wallSeconds();
        if (!g_spawn_async(nullptr, arguments, environment, flags, nullptr, nullptr, &m_process, nullptr) ||
            clock_getcpuclockid(m_process, &m_clock) != 0)
            std::abort();
        g_strfreev(environment);
    }
    ~RunningProgram() {
        kill(m_process, SIGTERM);
        waitpid(m_process, nullptr, 0);
        XCloseDisplay(m_display);
    }

    /// In seconds from the start.
    struct Start {
        double usable;   ///< the child windows are painted, and the frame answers
        double complete; ///< it has nothing left to do
    };
    /// Nothing when the program never gets there.
    std::optional<Start> awaitStart() {
        constexpr int threePictures = 50'000; // microseconds
        constexpr double nextToNothing = 0.005;
        Window frame = None;
        while (isPatient() && (frame = frameWithDesktop()) == None)
            g_usleep(5000);
        std::optional<Start> start;
        for (double worked = 0; answers(frame); g_usleep(threePictures)) {
            const double before = std::exchange(worked, secondsOf(m_clock)), now = wallSeconds() - m_started;
            if (start && worked - before < nextToNothing) return start;
            start = Start{start ? start->usable : now, now};
        }
        return std::nullopt;
    }

    double loadDuring(int seconds) const {
        const double start = wallSeconds(), worked = secondsOf(m_clock);
        sleep(seconds);
        return (secondsOf(m_clock) - worked) / (wallSeconds() - start);
    }

private:
    bool isPatient() const { return wallSeconds() < m_started + 30; }
    Atom atom(const char* name) const { return XInternAtom(m_display, name, False); }

    std::vector<unsigned long> property(Window window, const char* name) const {
        Atom type = None;
        int format = 0;
        unsigned long count = 0, rest = 0, *words = nullptr;
        XGetWindowProperty(m_display, window, atom(name), 0, 100, False, AnyPropertyType, &type, &format,
                           &count, &rest, reinterpret_cast<unsigned char**>(&words));
        const std::vector<unsigned long> found(words, words + count);
        XFree(words);
        return found;
    }

    /// Its caption has letters, and so many shades.
    bool isPainted(Window child) const {
        constexpr int width = 80, height = 20;
        XImage* corner = XGetImage(m_display, child, 0, 0, width, height, AllPlanes, ZPixmap);
        if (!corner) return false;
        std::set<unsigned long> shades;
        for (int pixel = 0; pixel < width * height; ++pixel)
            shades.insert(XGetPixel(corner, pixel % width, pixel / width));
        XDestroyImage(corner);
        return shades.size() > 10;
    }

    /// Of all that a frame holds only child windows are known to the display, and the status bar, which is as
    /// wide as the frame.
    bool showsChildWindows(Window frame) const {
        Window root = None, parent = None, *first = nullptr;
        unsigned count = 0;
        XQueryTree(m_display, frame, &root, &parent, &first, &count);
        std::vector<Window> children(first, first + count);
        XFree(first);
        const auto attributesOf = [&](Window window) {
            XWindowAttributes attributes{};
            XGetWindowAttributes(m_display, window, &attributes);
            return attributes;
        };
        const int frameWidth = attributesOf(frame).width;
        std::erase_if(children, [&](Window child) {
            const XWindowAttributes its = attributesOf(child);
            return its.c_class != InputOutput || its.map_state != IsViewable || its.width == frameWidth;
        });
        return !children.empty() &&
               std::ranges::all_of(children, [&](Window child) { return isPainted(child); });
    }

    Window frameWithDesktop() const {
        const std::vector<unsigned long> process{static_cast<unsigned long>(m_process)};
        for (const Window window : property(m_root, "_NET_CLIENT_LIST"))
            if (property(window, "_NET_WM_PID") == process && showsChildWindows(window)) return window;
        return None;
    }

    /// Asks as a window manager does to find out whether a program hangs.
    bool answers(Window frame) const {
        const long ping = static_cast<long>(atom("_NET_WM_PING"));
        XEvent event{.xclient = {.type = ClientMessage,
                                 .window = frame,
                                 .message_type = atom("WM_PROTOCOLS"),
                                 .format = 32,
                                 .data = {.l = {ping, CurrentTime, static_cast<long>(frame)}}}};
        XSelectInput(m_display, m_root, SubstructureNotifyMask);
        XSendEvent(m_display, frame, False, NoEventMask, &event);
        for (; isPatient(); g_usleep(1000))
            while (XCheckTypedEvent(m_display, ClientMessage, &event))
                if (event.xclient.data.l[0] == ping) return true;
        return false;
    }

    Display* m_display = XOpenDisplay(nullptr);
    Window m_root = DefaultRootWindow(m_display);
    double m_started = 0;
    GPid m_process = 0;
    clockid_t m_clock{};
};

/// The argument tells whether it is the user's first start.
void programStarts(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    const Home used;
    RunningProgram(used, used.path("no ECU")).awaitStart();
    double complete = 0;
    for (auto _ : state) {
        const Home fresh;
        const auto start = RunningProgram(state.range(0) ? fresh : used, used.path("no ECU")).awaitStart();
        if (!start) return state.SkipWithError("no usable frame");
        state.SetIterationTime(start->usable);
        complete += start->complete;
    }
    state.counters["complete"] = {complete, benchmark::Counter::kAvgIterations};
}
BENCHMARK(programStarts)
    ->ArgName("first")
    ->DenseRange(0, 1)
    ->UseManualTime()
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);

/// On the desktop with which it starts. The argument tells whether an ECU is there, in a car that drives.
void programIsLeftAlone(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    const Home home;
    const SimulatedEcu ecu({"--engine=drive"});
    RunningProgram program(home, state.range(0) ? ecu.port() : home.path("no ECU"));
    if (!state.range(0) && !program.awaitStart()) return state.SkipWithError("no usable frame");
    sleep(11); // the start picture goes, and the text cursor stops blinking
    for (auto _ : state)
        state.counters["load"] = program.loadDuring(10);
}
BENCHMARK(programIsLeftAlone)
    ->ArgName("connected")
    ->DenseRange(0, 1)
    ->UseRealTime()
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

} // namespace
