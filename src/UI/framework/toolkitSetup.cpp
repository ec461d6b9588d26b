#include "UI/framework/toolkitSetup.h"

#include "UI/framework/nativeWindow.h"

#include <gtk/gtk.h>

#include <algorithm>

namespace {

/// By itself the toolkit leaves out the pictures of menu items, and hides scroll bars until the mouse is over
/// them, so that a window with more content than room looks complete.
void showPicturesAndScrollBars() {
    g_object_set(gtk_settings_get_default(), "gtk-menu-images", TRUE, "gtk-overlay-scrolling", FALSE,
                 nullptr);
}

void (*layOutUsually)(GtkWidget*, GtkAllocation*);

/// The user may make a window so small that its scroll bar is shorter than the bar's slider. GTK complains of
/// that, so the bar keeps its least length, and is shown as far as there is room.
void layOutScrollBar(GtkWidget* bar, GtkAllocation* room) {
    GtkRequisition least;
    gtk_widget_get_preferred_size(bar, &least, nullptr);
    GtkAllocation whole = *room;
    whole.width = std::max(whole.width, least.width);
    whole.height = std::max(whole.height, least.height);
    layOutUsually(bar, &whole);
    if (!gdk_rectangle_equal(&whole, room)) gtk_widget_set_clip(bar, room);
}

void allowShortScrollBars() {
    auto* scrollBars = GTK_WIDGET_CLASS(g_type_class_ref(GTK_TYPE_SCROLLBAR));
    layOutUsually = scrollBars->size_allocate;
    scrollBars->size_allocate = layOutScrollBar;
}

/// What goes on while a dialog or a menu has taken the input, the toolkit keeps to itself. But a window has
/// to know that the mouse is no longer in it.
gboolean reportLeaving(GSignalInvocationHint*, guint, const GValue* values, void*) {
    GdkEventCrossing& leaving = static_cast<GdkEvent*>(g_value_get_boxed(&values[1]))->crossing;
    if (leaving.mode == GDK_CROSSING_GTK_GRAB) leaving.mode = GDK_CROSSING_NORMAL;
    return TRUE;
}

} // namespace

void setUpToolkit() {
    showPicturesAndScrollBars();
    allowShortScrollBars();
    g_signal_add_emission_hook(g_signal_lookup("leave-notify-event", GTK_TYPE_WIDGET), 0, reportLeaving,
                               nullptr, nullptr);
    learnTitleBars();
}
