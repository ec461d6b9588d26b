#include "UI/explorer/explorerSearchBox.h"

#include "UI/explorer/mainTreeView.h"

ExplorerSearchBox::ExplorerSearchBox(wxWindow* parent, eMainTreeView& explorer)
    : TextField(parent), m_explorer(explorer) {
    Bind(wxEVT_TEXT, &ExplorerSearchBox::onText, this);
    Bind(wxEVT_CHAR_HOOK, &ExplorerSearchBox::onKey, this);
    m_pause.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { search(); });
}

void ExplorerSearchBox::onText(wxCommandEvent&) {
    constexpr int pause = 150; // milliseconds
    if (IsEmpty())
        search();
    else
        m_pause.StartOnce(pause);
}

void ExplorerSearchBox::onKey(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    // Meant for the text: as the main menu's key it would take back the last edit of the engine's settings.
    if (event.GetModifiers() == wxMOD_CONTROL && (key == 'Z' || key == 'Y')) return;
    if (key != WXK_DOWN && key != WXK_TAB && key != WXK_RETURN && key != WXK_NUMPAD_ENTER)
        return event.Skip();
    if (m_pause.IsRunning()) search();
    m_explorer.SetFocus();
    if (key == WXK_RETURN || key == WXK_NUMPAD_ENTER) m_explorer.openSelected();
}

void ExplorerSearchBox::search() {
    m_pause.Stop();
    m_explorer.filterByText(GetValue());
}
