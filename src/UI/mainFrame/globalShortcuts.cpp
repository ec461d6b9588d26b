#include "UI/mainFrame/globalShortcuts.h"

#include "Core/logs/frameRecorder.h"
#include "UI/framework/menuShortcuts.h"
#include "UI/tables/tableWindows.h"

#include <wx/dialog.h>
#include <wx/textentry.h>

#include <utility>

namespace {

constexpr char markerFunction[] = "Set log marker";
constexpr char historyFunction[] = "Toggle history lines";

/// Is the user typing, or busy with a dialog?
bool isTaken(const wxWindow* focus) {
    for (; focus && !focus->IsTopLevel(); focus = focus->GetParent())
        if (dynamic_cast<const wxTextEntry*>(focus)) return true;
    return !focus || dynamic_cast<const wxDialog*>(focus);
}

} // namespace

int GlobalShortcuts::FilterEvent(wxEvent& event) {
    const wxEventType type = event.GetEventType();
    if (type == wxEVT_ACTIVATE_APP) m_historyKey = 0;
    if (type == wxEVT_KEY_UP) {
        if (static_cast<wxKeyEvent&>(event).GetKeyCode() == m_historyKey) m_historyKey = 0;
        m_markerKeyDown = m_markerKeyDown && isPressed(shortcutTable(), markerFunction);
    }
    if (type == wxEVT_KEY_DOWN && !m_markerKeyDown && isPressed(shortcutTable(), markerFunction)) {
        m_markerKeyDown = true;
        frameRecorder().requestMarker();
    }
    if (type == wxEVT_CHAR_HOOK && toggleHistoryLines(static_cast<wxKeyEvent&>(event)))
        return Event_Processed;
    return Event_Skip;
}

bool GlobalShortcuts::toggleHistoryLines(const wxKeyEvent& event) {
    if (!shortcutTable().matches(historyFunction, keysOf(event)) || isTaken(wxWindow::FindFocus()))
        return false;
    if (std::exchange(m_historyKey, event.GetKeyCode()) == event.GetKeyCode()) return true;
    setHistoryLines(!historyLinesShown());
    return true;
}
