/*
 * Follows the Tab key from press to release and moves the focus between the explorer and the child
 * windows. One of two key handlers notes the press, and an event filter catches the release
 * wherever the focus is by then. A second flag says that the press has already led somewhere, so
 * that the release does nothing more.
 */
#include "UI/desktops/tabKeySwitch.h"

#include "Foundation/helpers/trace.h"
#include "UI/desktops/childrenManager.h"
#include "UI/desktops/desktopsHost.h"

namespace {

std::optional<Direction> directionOf(int keyCode) {
    switch (keyCode) {
    case WXK_RIGHT:
        return Direction::right;
    case WXK_DOWN:
        return Direction::down;
    case WXK_LEFT:
        return Direction::left;
    case WXK_UP:
        return Direction::up;
    default:
        return {};
    }
}

} // namespace

void TabKeySwitch::onCharHookChild(wxKeyEvent& event) {
    // Where Tab leads from value to value, it arrives here with Ctrl.
    const std::optional<Direction> direction = directionOf(event.GetKeyCode());
    if (event.GetKeyCode() == WXK_TAB) {
        m_pending = true;
        m_switched = false;
    } else if (m_pending && direction) {
        // One successful step is enough to keep the release from leading to the explorer; if none
        // succeeds, it still does.
        if (m_manager.switchChild(*direction)) m_switched = true;
    } else {
        event.Skip();
    }
}

void TabKeySwitch::onCharHookTreeView(wxKeyEvent& event) {
    if (event.GetKeyCode() != WXK_TAB) return event.Skip();
    traceText("onCharHookTreeView: WXK_TAB\n");
    m_pending = true;
    // From the explorer the focus moves on the press already. The flag keeps the release, which
    // then arrives elsewhere, from leading straight back.
    m_switched = m_host.explorerHasFocus();
    if (m_switched) m_host.switchFocus();
}

int TabKeySwitch::FilterEvent(wxEvent& event) {
    if (event.GetEventType() == wxEVT_ACTIVATE_APP)
        m_pending = false; // another program hears the key come up
    if (!m_pending || event.GetEventType() != wxEVT_KEY_UP) return Event_Skip;
    if (static_cast<wxKeyEvent&>(event).GetKeyCode() != WXK_TAB) return Event_Skip;
    m_pending = false;
    if (!m_switched) m_host.switchFocus();
    return Event_Skip;
}
