#include "UI/framework/toolkitSetup.h"

#include "UI/framework/nativeWindow.h"

#include <wx/window.h>

#include <gtk/gtk.h>

#include <algorithm>
#include <utility>

namespace {

/// By itself the toolkit leaves out the pictures of menu items, and hides scroll bars until the mouse is over
/// them, so that a window with more content than room looks complete.
void showPicturesAndScrollBars() {
    g_object_set(gtk_settings_get_default(), "gtk-menu-images", TRUE, "gtk-overlay-scrolling", FALSE,
                 nullptr);
}

using LayOut = void (*)(GtkWidget* part, GtkAllocation* room);

/// Replaces how all parts of a kind lay themselves out. Returns the usual way.
LayOut replaceLayOut(GType kind, LayOut other) {
    return std::exchange(GTK_WIDGET_CLASS(g_type_class_ref(kind))->size_allocate, other);
}

LayOut layOutScrollBarUsually, layOutToolBarUsually;

/// The user may make a window so small that its scroll bar is shorter than the bar's slider. GTK complains of
/// that, so the bar keeps its least length, and is shown as far as there is room.
void layOutScrollBar(GtkWidget* bar, GtkAllocation* room) {
    GtkRequisition least;
    gtk_widget_get_preferred_size(bar, &least, nullptr);
    GtkAllocation whole = *room;
    whole.width = std::max(whole.width, least.width);
    whole.height = std::max(whole.height, least.height);
    layOutScrollBarUsually(bar, &whole);
    if (!gdk_rectangle_equal(&whole, room)) gtk_widget_set_clip(bar, room);
}

/// A toolbar that is too narrow for its tools ends in an arrow that leads to the others. GTK shows the arrow
/// only after it has given away all room, and so in no room at all.
void layOutToolBar(GtkWidget* bar, GtkAllocation* room) {
    layOutToolBarUsually(bar, room);
    layOutToolBarUsually(bar, room);
}

void (*constructEntryUsually)(GObject*);

/// A line break stays unseen in a field of one line, and nobody can type it: a password would be lost with
/// it.
void constructEntry(GObject* entry) {
    constructEntryUsually(entry);
    g_object_set(entry, "truncate-multiline", TRUE, nullptr);
}

/// What goes on while a dialog or a menu has taken the input, the toolkit keeps to itself. But a window has
/// to know that the mouse is no longer in it.
gboolean reportLeaving(GSignalInvocationHint*, guint, const GValue* values, void*) {
    GdkEventCrossing& leaving = static_cast<GdkEvent*>(g_value_get_boxed(&values[1]))->crossing;
    if (leaving.mode == GDK_CROSSING_GTK_GRAB) leaving.mode = GDK_CROSSING_NORMAL;
    return TRUE;
}

bool isUnderMouse(GtkWidget* widget) {
    GdkDevice* const mouse = gdk_seat_get_pointer(gdk_display_get_default_seat(gdk_display_get_default()));
    GdkWindow* window = gdk_device_get_window_at_position(mouse, nullptr, nullptr);
    while (window && window != gtk_widget_get_window(widget))
        window = gdk_window_get_parent(window);
    return window != nullptr;
}

bool hasInput(GtkWidget* widget) {
    GtkWidget* const dialogOrMenu = gtk_grab_get_current();
    return !dialogOrMenu || dialogOrMenu == widget || gtk_widget_is_ancestor(widget, dialogOrMenu);
}

/// GTK looks for the tooltip at a place, and when a dialog closes it finds that of a window which another one
/// covers.
gboolean askForTooltip(GtkWidget* widget, int x, int y, gboolean byKey, GtkTooltip* tooltip) {
    if (!byKey && !(isUnderMouse(widget) && hasInput(widget))) return FALSE;
    gboolean hasTooltip = FALSE;
    g_signal_chain_from_overridden_handler(widget, x, y, byKey, tooltip, &hasTooltip);
    return hasTooltip;
}

void addToAll(GtkWidget* widget, void* style) {
    gtk_style_context_add_provider(gtk_widget_get_style_context(widget), GTK_STYLE_PROVIDER(style),
                                   GTK_STYLE_PROVIDER_PRIORITY_APPLICATION);
    if (GTK_IS_CONTAINER(widget)) gtk_container_forall(GTK_CONTAINER(widget), addToAll, style);
}

} // namespace

void setUpToolkit() {
    showPicturesAndScrollBars();
    layOutScrollBarUsually = replaceLayOut(GTK_TYPE_SCROLLBAR, layOutScrollBar);
    layOutToolBarUsually = replaceLayOut(GTK_TYPE_TOOLBAR, layOutToolBar);
    constructEntryUsually = std::exchange(G_OBJECT_CLASS(g_type_class_ref(GTK_TYPE_ENTRY))->constructed,
                                          constructEntry); // also for the toolkit's own dialogs
    g_signal_add_emission_hook(g_signal_lookup("leave-notify-event", GTK_TYPE_WIDGET), 0, reportLeaving,
                               nullptr, nullptr);
    for (const GType kind : {GTK_TYPE_CONTAINER, GTK_TYPE_ENTRY})
        g_signal_override_class_handler("query-tooltip", kind, G_CALLBACK(askForTooltip));
    learnTitleBars();
}

void useDarkTheme() {
    GtkSettings* settings = gtk_settings_get_default();
    g_object_set(settings, "gtk-application-prefer-dark-theme", TRUE, nullptr);
    // The toolkit keeps the system colours that it was asked for, and forgets them only with the theme's
    // name.
    g_object_notify(G_OBJECT(settings), "gtk-theme-name");
}

void addStyle(wxWindow& control, const char* rules) {
    GtkCssProvider* style = gtk_css_provider_new();
    gtk_css_provider_load_from_data(style, rules, -1, nullptr);
    addToAll(control.GetHandle(), style);
    g_object_unref(style);
}
