#include "UI/framework/darkTheme.h"

#include <gtk/gtk.h>

void useDarkTheme() {
    GtkSettings* settings = gtk_settings_get_default();
    g_object_set(settings, "gtk-application-prefer-dark-theme", TRUE, nullptr);
    // The toolkit keeps the system colours that it was asked for, and forgets them only with the theme's
    // name.
    g_object_notify(G_OBJECT(settings), "gtk-theme-name");
}
