#include "UI/framework/darkTheme.h"

#include <gtk/gtk.h>

void useDarkTheme() {
    g_object_set(gtk_settings_get_default(), "gtk-application-prefer-dark-theme", TRUE, nullptr);
}

void showMenuPictures() {
    g_object_set(gtk_settings_get_default(), "gtk-menu-images", TRUE, nullptr);
}
