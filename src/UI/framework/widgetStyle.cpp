/*
 * Turns style rules into a GTK provider and attaches it to a control's widget and, by recursion,
 * to the widgets inside it.
 */
#include "UI/framework/widgetStyle.h"

#include <wx/window.h>

#include <gtk/gtk.h>

namespace {

void addToAll(GtkWidget* widget, void* style) {
    gtk_style_context_add_provider(gtk_widget_get_style_context(widget), GTK_STYLE_PROVIDER(style),
                                   GTK_STYLE_PROVIDER_PRIORITY_APPLICATION);
    if (GTK_IS_CONTAINER(widget)) gtk_container_forall(GTK_CONTAINER(widget), addToAll, style);
}

} // namespace

void addStyle(wxWindow& control, const char* rules) {
    GtkCssProvider* style = gtk_css_provider_new();
    gtk_css_provider_load_from_data(style, rules, -1, nullptr);
    addToAll(control.GetHandle(), style);
    // Each style context holds its own reference, so this one can go.
    g_object_unref(style);
}
