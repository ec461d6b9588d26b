/*
 * Reads pixels back from the screen through GDK and judges by them whether a window was really
 * painted. Both public functions use the same reader, which yields one string of bytes per pixel
 * row. The painting check picks the widget to look at, asks for a redraw, and polls until a draw
 * signal has come and two neighbouring rows differ.
 */
#include "support/windows/screenPicture.h"

#include "support/windows/windowTest.h"

#include <gtk/gtk.h>

#include <algorithm>

namespace {

std::vector<std::string> linesOf(GtkWidget* widget) {
    GdkRectangle place;
    gtk_widget_get_allocation(widget, &place);
    // The allocation counts from the GDK window the widget draws in. A widget with a window of its
    // own starts at 0, 0 there; one without sits at an offset in its parent's.
    if (gtk_widget_get_has_window(widget)) place.x = place.y = 0;
    GdkPixbuf* picture = gdk_pixbuf_get_from_window(gtk_widget_get_window(widget), place.x, place.y,
                                                    place.width, place.height);
    if (!picture) return {};
    const auto* pixels = reinterpret_cast<const char*>(gdk_pixbuf_read_pixels(picture));
    std::vector<std::string> lines;
    // Rows start a row stride apart, which may exceed the bytes of their pixels, so padding stays
    // out of the strings.
    for (int y = 0; y < place.height; ++y)
        lines.emplace_back(pixels + y * gdk_pixbuf_get_rowstride(picture), 3 * place.width);
    g_object_unref(picture);
    return lines;
}

/// Of a child window that is not its caption or toolbar, but the largest thing in it.
wxWindow& contentOf(wxWindow& window) {
    if (window.IsTopLevel()) return window;
    // Hidden children and dialogs count as 0, so a 600 by 400 grid wins with 240000 over a 600 by
    // 30 toolbar with 18000.
    const auto area = [](const wxWindow* child) {
        return child->IsShown() && !child->IsTopLevel() ? child->GetSize().x * child->GetSize().y : 0;
    };
    const wxWindowList& children = window.GetChildren();
    return *std::ranges::max(std::vector<wxWindow*>(children.begin(), children.end()), {}, area);
}

gboolean noteDrawing(GtkWidget*, cairo_t*, bool* isDrawn) {
    *isDrawn = true;
    // FALSE lets the widget's own drawing go on after this handler.
    return FALSE;
}

} // namespace

std::vector<std::string> screenLines(wxWindow& window) {
    return linesOf(window.GetHandle());
}

testing::AssertionResult isPainted(wxWindow& window) {
    // The reference keeps the widget valid even if the window is destroyed while waitFor handles
    // events.
    GtkWidget* const widget = GTK_WIDGET(g_object_ref(contentOf(window).GetHandle()));
    bool isDrawn = false;
    g_signal_connect(widget, "draw", G_CALLBACK(noteDrawing), &isDrawn);
    gtk_widget_queue_draw(widget);
    const bool showsSomething = waitFor([&] {
        if (!isDrawn || !gtk_widget_get_mapped(widget)) return false;
        const std::vector<std::string> lines = linesOf(widget);
        // Rows that are all alike count as plain ground, and so does an empty picture.
        return std::ranges::adjacent_find(lines, std::not_equal_to()) != lines.end();
    });
    // The handler holds the address of a local variable, so it must go before this function
    // returns.
    g_signal_handlers_disconnect_by_data(widget, &isDrawn);
    g_object_unref(widget);
    if (showsSomething) return testing::AssertionSuccess();
    return testing::AssertionFailure() << (isDrawn ? "it shows nothing" : "it is never drawn");
}
