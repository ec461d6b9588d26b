#include "UI/framework/nativeWindow.h"

#include "UI/framework/displayScale.h"

#include <wx/frame.h>
#include <wx/stopwatch.h>
#include <wx/utils.h>
#include <wx/window.h>

#include <gdk/gdkx.h>
#include <gtk/gtk.h>

#include <vector>

namespace {

/// What GTK does not remember for a native child window.
class Painting {
public:
    explicit Painting(GtkWidget* widget) {
        const auto match = static_cast<GSignalMatchType>(G_SIGNAL_MATCH_ID | G_SIGNAL_MATCH_UNBLOCKED);
        const guint draw = g_signal_lookup("draw", GTK_TYPE_WIDGET);
        while (const gulong found =
                   g_signal_handler_find(widget, match, draw, 0, nullptr, nullptr, nullptr)) {
            m_toolkitHandlers.push_back(found);
            g_signal_handler_block(widget, found);
        }
        g_signal_connect(widget, "draw", G_CALLBACK(paint), this);
    }
    ~Painting() { cairo_region_destroy(m_changed); }
    Painting(const Painting&) = delete;
    Painting& operator=(const Painting&) = delete;

    void add(const cairo_region_t* changed) { cairo_region_union(m_changed, changed); }

private:
    /// Stands before the toolkit's own handlers and lets them paint into a buffer.
    static gboolean paint(GtkWidget* widget, cairo_t* cr, Painting* painting) {
        if (painting->m_inside) return FALSE;
        const bool isWanted = gtk_cairo_should_draw_window(cr, gtk_widget_get_window(widget));
        if (isWanted) painting->paintBuffered(widget, cr);
        return TRUE;
    }
    void paintBuffered(GtkWidget* widget, cairo_t* cr) {
        gdk_cairo_region(cr, m_changed);
        cairo_clip(cr);
        cairo_region_subtract(m_changed, m_changed);

        cairo_push_group(cr);
        m_inside = true;
        switchHandlers(widget, g_signal_handler_unblock);
        gboolean done = FALSE;
        g_signal_emit_by_name(widget, "draw", cr, &done);
        switchHandlers(widget, g_signal_handler_block);
        m_inside = false;
        cairo_pop_group_to_source(cr);
        cairo_paint(cr);
    }

    /// The toolkit takes its handlers away before it deletes the widget.
    void switchHandlers(GtkWidget* widget, void (*change)(gpointer, gulong)) {
        for (const gulong handler : m_toolkitHandlers)
            if (g_signal_handler_is_connected(widget, handler)) change(widget, handler);
    }

    cairo_region_t* m_changed = cairo_region_create();
    std::vector<gulong> m_toolkitHandlers;
    bool m_inside = false;
};

Painting& paintingOf(GtkWidget* widget) {
    constexpr char key[] = "painting";
    if (!g_object_get_data(G_OBJECT(widget), key))
        g_object_set_data_full(G_OBJECT(widget), key, new Painting(widget),
                               [](gpointer painting) { delete static_cast<Painting*>(painting); });
    return *static_cast<Painting*>(g_object_get_data(G_OBJECT(widget), key));
}

void onInvalidated(GdkWindow* window, cairo_region_t* changed) {
    gpointer widget = nullptr;
    gdk_window_get_user_data(window, &widget);
    if (widget) paintingOf(GTK_WIDGET(widget)).add(changed);
}

/// Lets a native child window paint as the main window does: only what changed, and in one piece.
///
/// GTK buffers and clips the painting of top-level windows only. A child with a native window of its own
/// would paint all its content, straight onto the screen, whenever one value in it changes.
/// The widget must be realized.
void bufferPainting(GtkWidget* widget) {
    gdk_window_set_invalidate_handler(gtk_widget_get_window(widget), onInvalidated);
}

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
