#include "UI/framework/nativeWindow.h"

#include "UI/framework/nativePainting.h"

#include <wx/window.h>

#include <gdk/gdkx.h>
#include <gtk/gtk.h>

namespace {

void makeNative(GtkWidget* widget, void*) {
    gdk_window_ensure_native(gtk_widget_get_window(widget));
    bufferPainting(widget);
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

void keepScrollBarsVisible(wxWindow& window) {
    gtk_scrolled_window_set_overlay_scrolling(GTK_SCROLLED_WINDOW(window.GetHandle()), false);
}
