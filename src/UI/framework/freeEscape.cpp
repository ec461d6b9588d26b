#include "UI/framework/freeEscape.h"

#include <wx/toplevel.h>

#include <gtk/gtk.h>

namespace {

using Work = std::function<void()>;

gboolean onFreeKey(GtkWidget*, const GdkEventKey* key, const Work* work) {
    if (key->keyval == GDK_KEY_Escape) (*work)();
    return FALSE;
}

} // namespace

void bindFreeEscape(wxTopLevelWindow& window, std::function<void()> work) {
    // The key goes from the widget with the focus to those around it, until one has taken it. The toolkit
    // keeps it from the window itself, so this is the last one.
    GtkWidget* const outermost = gtk_bin_get_child(GTK_BIN(window.GetHandle()));
    g_signal_connect_data(
        outermost, "key-press-event", G_CALLBACK(onFreeKey), new Work(std::move(work)),
        [](gpointer data, GClosure*) { delete static_cast<Work*>(data); }, G_CONNECT_AFTER);
}
