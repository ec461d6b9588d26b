/*
 * Watches the key events of all GTK widgets through emission hooks and runs the work from the
 * event loop. `onKey` drops other keys, repeats and presses that the frame receives itself, then
 * queues `run`. Hooks and queued calls hold a plain pointer to the `Watch`, so the destructor
 * removes both before giving up its share.
 */
#include "UI/framework/emergencyKey.h"

#include "UI/framework/inputGrab.h"

#include <wx/defs.h>
#include <wx/window.h>

#include <gtk/gtk.h>

struct EmergencyKey::Watch : std::enable_shared_from_this<EmergencyKey::Watch> {
    GtkWidget* frame = nullptr;
    unsigned key = 0;
    std::function<void()> work;
    gulong pressed = 0, released = 0; ///< hooks
    bool isDown = false;
    guint32 lastTime = 0; ///< of its events, in milliseconds
};

namespace {

gboolean run(void* data) {
    // Holds the `Watch` while the work runs, even if that destroys the `EmergencyKey`.
    const auto watch = static_cast<EmergencyKey::Watch*>(data)->shared_from_this();
    watch->work(); // may show a box, and outlive the frame
    return G_SOURCE_REMOVE;
}

/// Every widget that a key passes on its way asks here.
gboolean onKey(GSignalInvocationHint*, guint, const GValue* values, void* data) {
    auto& watch = *static_cast<EmergencyKey::Watch*>(data);
    auto* const widget = GTK_WIDGET(g_value_get_object(values));
    const auto* event = static_cast<const GdkEventKey*>(g_value_get_boxed(values + 1));
    if (event->keyval != watch.key) return true; // stays installed
    constexpr guint32 longestRepeat = 1000;      // a release can get lost
    // After a press at 5000, one at 5030 is a repeat, and so is the same event seen by the next
    // widget, with a difference of 0. A press at 7000 counts again even without a release between.
    const bool isRepeat = watch.isDown && event->time - watch.lastTime < longestRepeat;
    watch.isDown = event->type == GDK_KEY_PRESS;
    watch.lastTime = event->time;
    // A grab, as an open menu has, keeps the key from the frame even if the widget lies in it.
    const bool isInFrame = gtk_widget_get_toplevel(widget) == watch.frame && !gtk_grab_get_current();
    if (watch.isDown && !isRepeat && !isInFrame && !isKeyBeingAssigned())
        g_idle_add_full(G_PRIORITY_HIGH, run, data, nullptr);
    return true;
}

guint signalOf(const char* name) {
    return g_signal_lookup(name, GTK_TYPE_WIDGET);
}

} // namespace

EmergencyKey::EmergencyKey(wxWindow& frame, int functionKey, std::function<void()> work)
    : m_watch(std::make_shared<Watch>()) {
    m_watch->frame = frame.GetHandle();
    // Both libraries number the function keys in sequence: WXK_F3 is 2 above WXK_F1 and gives
    // GDK_KEY_F3.
    m_watch->key = GDK_KEY_F1 + functionKey - WXK_F1;
    m_watch->work = std::move(work);
    m_watch->pressed =
        g_signal_add_emission_hook(signalOf("key-press-event"), 0, onKey, m_watch.get(), nullptr);
    m_watch->released =
        g_signal_add_emission_hook(signalOf("key-release-event"), 0, onKey, m_watch.get(), nullptr);
}

EmergencyKey::~EmergencyKey() {
    g_signal_remove_emission_hook(signalOf("key-press-event"), m_watch->pressed);
    g_signal_remove_emission_hook(signalOf("key-release-event"), m_watch->released);
    // Each call removes one queued run, and several presses may be waiting.
    while (g_idle_remove_by_data(m_watch.get())) {
    }
}
