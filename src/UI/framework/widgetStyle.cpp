#include "UI/framework/widgetStyle.h"

#include <wx/window.h>

#include <gtk/gtk.h>

void addStyle(wxWindow& control, const char* rules) {
    GtkCssProvider* style = gtk_css_provider_new();
    gtk_css_provider_load_from_data(style, rules, -1, nullptr);
    gtk_style_context_add_provider(gtk_widget_get_style_context(control.GetHandle()),
                                   GTK_STYLE_PROVIDER(style), GTK_STYLE_PROVIDER_PRIORITY_APPLICATION);
    g_object_unref(style);
}
