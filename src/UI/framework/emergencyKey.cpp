#include "UI/framework/emergencyKey.h"

#include "UI/framework/inputGrab.h"

#include <wx/defs.h>
#include <wx/window.h>

#include <gtk/gtk.h>

struct EmergencyKey::Watch : std::enable_shared_from_this<EmergencyKey::Watch> {
    GtkWidget* frame = nullptr;
    unsigned key = 0;
    std::function<void()> work;
    gulong hook = 0;
    bool isRunning = false; ///< or about to
};

namespace {

gboolean run(void* data) {
    const auto watch = static_cast<EmergencyKey::Watch*>(data)->shared_from_this();
    watch->work(); // may show a box, and outlive the frame
    watch->isRunning = false;
    return G_SOURCE_REMOVE;
}

/// Every widget that a key passes on its way asks here.
gboolean onKey(GSignalInvocationHint*, guint, const GValue* values, void* data) {
    auto& watch = *static_cast<EmergencyKey::Watch*>(data);
    auto* const widget = GTK_WIDGET(g_value_get_object(values));
    const auto* event = static_cast<const GdkEventKey*>(g_value_get_boxed(values + 1));
    const bool isInFrame = gtk_widget_get_toplevel(widget) == watch.frame && !gtk_grab_get_current();
    if (event->keyval == watch.key && !isInFrame && !isKeyBeingAssigned() && !watch.isRunning) {
        watch.isRunning = true;
        g_idle_add_full(G_PRIORITY_HIGH, run, data, nullptr);
    }
    return true; // stays installed
}

} // namespace

EmergencyKey::EmergencyKey(wxWindow& frame, int functionKey, std::function<void()> work)
    : m_watch(std::make_shared<Watch>()) {
    m_watch->frame = frame.GetHandle();
    m_watch->key = GDK_KEY_F1 + functionKey - WXK_F1;
    m_watch->work = std::move(work);
    m_watch->hook = g_signal_add_emission_hook(g_signal_lookup("key-press-event", GTK_TYPE_WIDGET), 0, onKey,
                                               m_watch.get(), nullptr);
}

EmergencyKey::~EmergencyKey() {
    g_signal_remove_emission_hook(g_signal_lookup("key-press-event", GTK_TYPE_WIDGET), m_watch->hook);
    g_idle_remove_by_data(m_watch.get());
}
