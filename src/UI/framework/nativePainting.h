#pragma once

#include <gtk/gtk.h>

/// Lets a native child window paint as the main window does: only what changed, and in one piece.
///
/// GTK buffers and clips the painting of top-level windows only. A child with a native window of its own
/// would paint all its content, straight onto the screen, whenever one value in it changes.
/// The widget must be realized.
void bufferPainting(GtkWidget* widget);
