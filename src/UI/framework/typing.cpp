#include "UI/framework/typing.h"

#include "UI/framework/typedEntry.h"

#include <wx/event.h>

#include <gtk/gtk.h>

#include <chrono>
#include <utility>

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::chrono::seconds pauseBetweenValues{2}, pauseWithinValue{10};
constexpr guint32 pauseBetweenKeys = 700; ///< milliseconds

Clock::time_point lastKey;
guint32 timeOfLastKey = 0; ///< by the window system's clock, whatever has held up the client
int shields = 0;
bool isTypingOn = false; ///< since the box has come; once somebody has looked up, he means the box
int heldKey = 0;         ///< 0: none
bool isRepeating = false;

/// A true answer ends the way of the key.
int onKey(GtkWidget*, GdkEventKey* event, void*) {
    const int key = event->type == GDK_KEY_PRESS ? event->hardware_keycode : 0;
    const bool isHandedOn = key == heldKey && event->time == timeOfLastKey; // by a control that held it
    isRepeating = std::exchange(heldKey, key) == key && key != 0 && !isHandedOn;
    if (event->type != GDK_KEY_PRESS) return false;
    lastKey = Clock::now();
    isTypingOn &= event->time - std::exchange(timeOfLastKey, event->time) < pauseBetweenKeys;
    const bool isFree =
        event->keyval == GDK_KEY_Escape || (event->keyval >= GDK_KEY_F1 && event->keyval <= GDK_KEY_F12);
    return shields > 0 && isTypingOn && !isFree;
}

} // namespace

bool isUserTyping() {
    const auto pause = Clock::now() - lastKey;
    return pause < pauseBetweenValues || (pause < pauseWithinValue && isValueBeingTyped());
}

bool isKeyRepeating() {
    return isRepeating;
}

bool TypedWord::goesOnWith(const wxKeyEvent& key) {
    const int code = key.GetKeyCode();
    const bool isText =
        !key.HasModifiers() && (code == WXK_RETURN || (code >= WXK_SPACE && code < WXK_DELETE));
    isStray &= isText && m_sinceKey.Time() < pauseBetweenKeys;
    m_sinceKey.Start();
    return isStray;
}

// Nothing else hears the keys of the toolkit's own message boxes before they do.
G_GNUC_BEGIN_IGNORE_DEPRECATIONS
KeyWatch::KeyWatch() : m_snooper(gtk_key_snooper_install(onKey, nullptr)) {}

KeyWatch::~KeyWatch() {
    gtk_key_snooper_remove(m_snooper);
}
G_GNUC_END_IGNORE_DEPRECATIONS

TypingShield::TypingShield() {
    ++shields;
    isTypingOn = true;
}

TypingShield::~TypingShield() {
    --shields;
}
