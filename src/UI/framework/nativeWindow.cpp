#include "UI/framework/nativeWindow.h"

#include "UI/framework/displayScale.h"
#include "UI/framework/nativePainting.h"

#include <wx/frame.h>
#include <wx/stopwatch.h>
#include <wx/utils.h>
#include <wx/window.h>

#include <gdk/gdkx.h>
#include <gtk/gtk.h>

namespace {

void makeNative(GtkWidget* widget, void*) {
    gdk_window_ensure_native(gtk_widget_get_window(widget));
    bufferPainting(widget);
}

/// Lets the toolkit work until something holds. A desktop that never gets there is given up on.
template <typename Condition>
void await(const Condition& holds) {
    constexpr long patience = 2000; // milliseconds
    for (const wxStopWatch watch; !holds() && watch.Time() < patience;)
        if (!g_main_context_iteration(nullptr, FALSE)) wxMilliSleep(1);
}

bool hasTitleBar(GdkWindow* native) {
    long* sizes = nullptr; // left, right, top, bottom
    int bytes = 0;
    gdk_property_get(native, gdk_atom_intern("_NET_FRAME_EXTENTS", FALSE), GDK_NONE, 0, 16, FALSE, nullptr,
                     nullptr, &bytes, reinterpret_cast<guchar**>(&sizes));
    const bool isThere = bytes >= static_cast<int>(3 * sizeof(long)) && sizes[2] > 0;
    g_free(sizes);
    return isThere;
}

/// Some desktops take the title bar from a window that is hidden, or about to be shown again. The toolkit
/// would believe that of all windows to come.
GdkFilterReturn keepTitleBars(GdkXEvent* event, GdkEvent*, void*) {
    static const Atom frameSize = gdk_x11_get_xatom_by_name("_NET_FRAME_EXTENTS");
    const XPropertyEvent& change = static_cast<const XEvent*>(event)->xproperty;
    if (change.type != PropertyNotify || change.atom != frameSize) return GDK_FILTER_CONTINUE;
    for (const wxWindow* each : wxTopLevelWindows) {
        const auto* window = dynamic_cast<const wxTopLevelWindow*>(each);
        GdkWindow* native =
            window && window->GetHandle() ? gtk_widget_get_window(window->GetHandle()) : nullptr;
        if (!native || GDK_WINDOW_XID(native) != change.window) continue;
        const bool shouldHaveOne = window->HasFlag(wxCAPTION) && !window->IsFullScreen();
        if (shouldHaveOne && (!window->IsShown() || !hasTitleBar(native))) return GDK_FILTER_REMOVE;
    }
    return GDK_FILTER_CONTINUE;
}

} // namespace

void keepNative(wxWindow& window) {
    GtkWidget* widget = window.GetHandle();
    g_signal_connect_after(widget, "realize", G_CALLBACK(makeNative), nullptr);
    if (gtk_widget_get_realized(widget)) makeNative(widget, nullptr);
}

void raiseNative(wxWindow& window) {
    GdkWindow* native = gtk_widget_get_window(window.GetHandle());
    if (!native) return;
    gdk_window_raise(native);
    // The window would show holes where others covered it: only a move makes the toolkit forget them.
    int x = 0, y = 0;
    gdk_window_get_position(native, &x, &y);
    gdk_window_move(native, x + 1, y);
    gdk_window_move(native, x, y);
}

void slideNative(wxWindow& window, int x, int y) {
    GdkWindow* native = gtk_widget_get_window(window.GetHandle());
    const int scale = gdk_window_get_scale_factor(native);
    XMoveWindow(GDK_WINDOW_XDISPLAY(native), GDK_WINDOW_XID(native), x * scale, y * scale);
}

void learnTitleBars() {
    constexpr const char* request = "_NET_REQUEST_FRAME_EXTENTS";
    if (!gdk_x11_screen_supports_net_wm_hint(gdk_screen_get_default(), gdk_atom_intern(request, FALSE)))
        return;
    wxFrame frame(nullptr, wxID_ANY, wxString());
    gtk_widget_realize(frame.GetHandle());
    GdkWindow* native = gtk_widget_get_window(frame.GetHandle());
    XEvent question{};
    question.xclient.type = ClientMessage;
    question.xclient.window = GDK_WINDOW_XID(native);
    question.xclient.message_type = gdk_x11_get_xatom_by_name(request);
    question.xclient.format = 32;
    Display* display = GDK_WINDOW_XDISPLAY(native);
    XSendEvent(display, DefaultRootWindow(display), False, SubstructureNotifyMask | SubstructureRedirectMask,
               &question);
    await([&] { return frame.GetSize() != frame.GetClientSize(); });
    gdk_window_add_filter(nullptr, keepTitleBars, nullptr);
}

bool isOnScreen(const wxTopLevelWindow& window) {
    GdkWindow* native = gtk_widget_get_window(window.GetHandle());
    XWindowAttributes attributes;
    return native && XGetWindowAttributes(GDK_WINDOW_XDISPLAY(native), GDK_WINDOW_XID(native), &attributes) &&
           attributes.map_state == IsViewable;
}

void showMaximized(wxTopLevelWindow& window) {
    GtkWidget* userWaits = gtk_invisible_new();
    gtk_grab_add(userWaits);
    window.Show();
    await([&] { return isOnScreen(window); });
    window.Maximize();
    const wxSize nearlyAll = workArea(&window).GetSize() * 9 / 10;
    await([&] { return window.IsMaximized() && wxRect(window.GetSize()).Contains(wxRect(nearlyAll)); });
    gtk_widget_destroy(userWaits);
}
