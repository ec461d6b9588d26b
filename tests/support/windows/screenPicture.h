#pragma once

#include <wx/window.h>

#include <gtk/gtk.h>

#include <string>
#include <vector>

/// The picture of a child window as it stands on the screen, line by line, three bytes for each pixel.
inline std::vector<std::string> screenLines(wxWindow& window) {
    const wxSize size = window.GetSize();
    GdkPixbuf* picture =
        gdk_pixbuf_get_from_window(gtk_widget_get_window(window.GetHandle()), 0, 0, size.x, size.y);
    const auto* pixels = reinterpret_cast<const char*>(gdk_pixbuf_read_pixels(picture));
    std::vector<std::string> lines;
    for (int y = 0; y < size.y; ++y)
        lines.emplace_back(pixels + y * gdk_pixbuf_get_rowstride(picture), 3 * size.x);
    g_object_unref(picture);
    return lines;
}
