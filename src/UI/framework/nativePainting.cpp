/*
 * Makes a native window repaint only its changed parts, through a buffer. GDK reports each
 * invalidated region to a handler, which adds it to a record created on first use and kept with
 * the widget. When "draw" comes, that record clips to the collected region, opens a cairo group
 * and emits "draw" a second time, now with the toolkit's handlers unblocked, before the group is
 * painted in one step.
 */
#include "UI/framework/nativePainting.h"

#include <vector>

namespace {

/// What GTK does not remember for a native child window.
class Painting {
public:
    explicit Painting(GtkWidget* widget) {
        const auto match = static_cast<GSignalMatchType>(G_SIGNAL_MATCH_ID | G_SIGNAL_MATCH_UNBLOCKED);
        const guint draw = g_signal_lookup("draw", GTK_TYPE_WIDGET);
        // Only unblocked handlers match, so blocking each one lets the search reach the next.
        // Without that the loop would find the first one forever.
        while (const gulong found =
                   g_signal_handler_find(widget, match, draw, 0, nullptr, nullptr, nullptr)) {
            m_toolkitHandlers.push_back(found);
            g_signal_handler_block(widget, found);
        }
        // Connected after the loop, so this handler is neither blocked nor listed among the
        // toolkit's.
        g_signal_connect(widget, "draw", G_CALLBACK(paint), this);
    }
    ~Painting() { cairo_region_destroy(m_changed); }
    Painting(const Painting&) = delete;
    Painting& operator=(const Painting&) = delete;

    void add(const cairo_region_t* changed) { cairo_region_union(m_changed, changed); }

private:
    /// Stands before the toolkit's own handlers and lets them paint into a buffer.
    static gboolean paint(GtkWidget* widget, cairo_t* cr, Painting* painting) {
        // The nested emission arrives here too. FALSE passes it on to the toolkit's handlers
        // instead of starting another buffer.
        if (painting->m_inside) return FALSE;
        const bool isWanted = gtk_cairo_should_draw_window(cr, gtk_widget_get_window(widget));
        if (isWanted) painting->paintBuffered(widget, cr);
        // TRUE ends the outer emission, so the widget's default drawing runs in the nested one
        // only.
        return TRUE;
    }
    void paintBuffered(GtkWidget* widget, cairo_t* cr) {
        gdk_cairo_region(cr, m_changed);
        cairo_clip(cr);
        // Emptied before the handlers run: what they invalidate while painting is kept for the
        // next draw.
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
    // The widget owns the record and deletes it through the callback. GLib looks keys up by
    // content, so a local array will do.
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

} // namespace

void bufferPainting(GtkWidget* widget) {
    gdk_window_set_invalidate_handler(gtk_widget_get_window(widget), onInvalidated);
}
