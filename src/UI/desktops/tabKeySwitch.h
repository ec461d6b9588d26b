#pragma once

#include "UI/framework/eventFilter.h"

class DesktopsHost;
class eChildrenManager;

/// The Tab key as a way between windows.
///
/// Pressed and released in a child window it leads to the explorer, and from there back. Held down, it lets
/// the arrow keys go from one child window to the next.
class TabKeySwitch : private EventFilter {
public:
    TabKeySwitch(eChildrenManager& manager, DesktopsHost& host) : m_manager(manager), m_host(host) {}

    /// Handlers for the keys that reach a child window, and those that reach the explorer.
    void onCharHookChild(wxKeyEvent& event);
    void onCharHookTreeView(wxKeyEvent& event);

private:
    int FilterEvent(wxEvent& event) override;

    eChildrenManager& m_manager;
    DesktopsHost& m_host;
    bool m_pending = false; ///< Tab is down
    bool m_switched = false;
};
