/*
 * Lays eight input-only GDK windows over a wxWidgets window, one per edge and corner, and reports
 * the mouse events on them to a handler with the edges concerned and the position on the screen.
 * place creates them when first needed, which requires a realized widget, and moves them to the
 * current edges. When the widget is unrealized they are destroyed, and the next place makes new
 * ones.
 */
#include "UI/childWindows/sizingGrips.h"

#include <wx/window.h>

#include <gtk/gtk.h>

#include <algorithm>
#include <cmath>

namespace {

struct GripKind {
    int edges;
    const char* cursor;
};
// Row i describes m_grips[i]: create takes the edges from here and showArrows the cursor. The
// number of rows therefore has to match the size of that array.
constexpr GripKind gripKinds[] = {
    {SizingEdge::left, "ew-resize"},       {SizingEdge::right, "ew-resize"},
    {SizingEdge::top, "ns-resize"},        {SizingEdge::bottom, "ns-resize"},
    {SizingEdge::topLeft, "nwse-resize"},  {SizingEdge::bottomRight, "nwse-resize"},
    {SizingEdge::topRight, "nesw-resize"}, {SizingEdge::bottomLeft, "nesw-resize"},
};

/// Where a grip lies on one axis: at the low end, at the high end or in between.
void alongAxis(bool atStart, bool atEnd, int length, int thickness, int& place, int& extent) {
    // With length 100 and thickness 6, the low end covers 0 to 5, the high end 94 to 99 and the
    // middle 6 to 93, so grips do not overlap.
    place = atStart ? 0 : atEnd ? length - thickness : thickness;
    extent = atStart || atEnd ? thickness : length - 2 * thickness;
}

wxRect placeOf(int edges, const wxSize& window, int thickness) {
    wxRect place;
    // A corner is at an end on both axes and becomes a square. An edge such as `left` has no flag
    // on the other axis, so it fills the stretch between the corners.
    alongAxis(edges & SizingEdge::left, edges & SizingEdge::right, window.x, thickness, place.x, place.width);
    alongAxis(edges & SizingEdge::top, edges & SizingEdge::bottom, window.y, thickness, place.y,
              place.height);
    return place;
}

wxPoint screenPoint(const GdkEvent* event) {
    double x = 0, y = 0;
    gdk_event_get_root_coords(event, &x, &y);
    // Rounds down rather than towards zero: -0.5 becomes -1, not 0.
    return {static_cast<int>(std::floor(x)), static_cast<int>(std::floor(y))};
}

} // namespace

SizingGrips::SizingGrips(wxWindow& window, Handler handler)
    : m_window(window), m_handler(std::move(handler)) {
    g_signal_connect(m_window.GetHandle(), "event", G_CALLBACK(onEvent), this);
    g_signal_connect(m_window.GetHandle(), "unrealize", G_CALLBACK(onUnrealize), this);
}

SizingGrips::~SizingGrips() {
    // Removes both handlers, as both were connected with `this` as data. The window's handle must
    // still exist, so this object has to go before the window.
    g_signal_handlers_disconnect_by_data(m_window.GetHandle(), this);
    destroy();
}

void SizingGrips::create() {
    GtkWidget* widget = m_window.GetHandle();
    for (size_t i = 0; i < m_grips.size(); ++i) {
        GdkWindowAttr attributes{};
        attributes.window_type = GDK_WINDOW_CHILD;
        attributes.wclass = GDK_INPUT_ONLY;
        // A provisional size; place sets the real one.
        attributes.width = attributes.height = 1;
        attributes.event_mask =
            GDK_BUTTON_PRESS_MASK | GDK_BUTTON_RELEASE_MASK | GDK_POINTER_MOTION_MASK | GDK_ENTER_NOTIFY_MASK;
        m_grips[i] = {gdk_window_new(gtk_widget_get_window(widget), &attributes, 0), gripKinds[i].edges};
        // Makes GTK deliver the events of the grip to the widget, where the "event" signal passes
        // them to onEvent.
        gtk_widget_register_window(widget, m_grips[i].window);
        gdk_window_ensure_native(m_grips[i].window); // else a graphics canvas would lie above it
    }
}

void SizingGrips::destroy() {
    for (Grip& grip : m_grips) {
        if (!grip.window) continue;
        gtk_widget_unregister_window(m_window.GetHandle(), grip.window);
        gdk_window_destroy(grip.window);
        // The null lets destroy run again from the destructor after an unrealize, and tells place
        // to create the grips anew.
        grip.window = nullptr;
    }
}

void SizingGrips::onUnrealize(GtkWidget*, void* grips) {
    static_cast<SizingGrips*>(grips)->destroy();
}

void SizingGrips::place(int thickness) {
    const wxSize size = m_window.GetSize();
    // At a length of 12 and a thickness of 6 the middle strip would be 12 - 2 * 6 = 0 long.
    if (!gtk_widget_get_realized(m_window.GetHandle()) || std::min(size.x, size.y) <= 2 * thickness) return;
    // The eight are created and destroyed together, so the first one speaks for all.
    if (!m_grips[0].window) create();
    for (const Grip& grip : m_grips) {
        const wxRect place = placeOf(grip.edges, size, thickness);
        gdk_window_move_resize(grip.window, place.x, place.y, place.width, place.height);
        gdk_window_show(grip.window); // raises it too
    }
}

void SizingGrips::hide() {
    for (const Grip& grip : m_grips)
        if (grip.window) gdk_window_hide(grip.window);
}

void SizingGrips::showArrows(bool show) {
    for (size_t i = 0; i < m_grips.size(); ++i) {
        GdkCursor* cursor =
            show ? gdk_cursor_new_from_name(gdk_window_get_display(m_grips[i].window), gripKinds[i].cursor)
                 : nullptr;
        // With a null cursor the grip shows that of its parent window. GDK takes its own
        // reference, so the one held here is released.
        gdk_window_set_cursor(m_grips[i].window, cursor);
        if (cursor) g_object_unref(cursor);
    }
}

int SizingGrips::onEvent(GtkWidget*, GdkEvent* event, void* data) {
    auto& self = *static_cast<SizingGrips*>(data);
    const auto grip = std::ranges::find(self.m_grips, event->any.window, &Grip::window);
    // The signal brings all events of the widget; false lets those outside the grips take their
    // usual way. The null check is needed because an event without a window would match a
    // destroyed grip.
    if (!event->any.window || grip == self.m_grips.end()) return false;

    const int edges = grip->edges;
    const auto report = [&](Action action) { self.m_handler(action, edges, screenPoint(event)); };
    switch (event->type) {
    case GDK_ENTER_NOTIFY:
        report(Action::enter);
        break;
    case GDK_BUTTON_PRESS:
        if (event->button.button == GDK_BUTTON_PRIMARY) report(Action::press);
        break;
    case GDK_MOTION_NOTIFY:
        // Motion without the primary button held is not reported.
        if (event->motion.state & GDK_BUTTON1_MASK) report(Action::move);
        break;
    case GDK_BUTTON_RELEASE:
        report(Action::release);
        break;
    default:
        break;
    }
    // Ends the handling of every event on a grip, reported or not, so the content below does not
    // react to it.
    return true;
}
