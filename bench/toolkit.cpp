/*
 * Runs wxWidgets inside a program whose main loop belongs to the benchmarks, and waits for GTK's
 * frame clock instead of a fixed time; hasToolkit has to return true before a window can be given
 * to untilPainted.
 */
#include "toolkit.h"

#include <gtk/gtk.h>
#include <wx/app.h>
#include <wx/log.h>
#include <wx/window.h>

bool hasToolkit(benchmark::State& state) {
    static const bool started = [] {
        int argc = 0;
        wxApp::SetInstance(new wxApp);
        if (!wxEntryStart(argc, static_cast<char**>(nullptr))) return false;
        delete wxLog::SetActiveTarget(new wxLogStderr); // the default one opens boxes
        return wxTheApp->CallOnInit();
    }();
    if (!started) state.SkipWithError("no display");
    return started;
}

void untilPainted(wxWindow& window) {
    GdkFrameClock* clock = gtk_widget_get_frame_clock(wxGetTopLevelParent(&window)->GetHandle());
    bool painted = false;
    const gulong handler = g_signal_connect(
        clock, "after-paint", G_CALLBACK(+[](GdkFrameClock*, bool* done) { *done = true; }), &painted);
    // Without this request a window with nothing to redraw might start no frame, and the loop
    // below would not end.
    gdk_frame_clock_request_phase(clock, GDK_FRAME_CLOCK_PHASE_PAINT);
    while (!painted)
        gtk_main_iteration();
    // The handler writes to the local `painted`, so it has to go before the function returns.
    g_signal_handler_disconnect(clock, handler);
    gdk_display_sync(gdk_display_get_default());
}
