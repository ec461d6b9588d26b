/*
 * Filters the explorer tree while the user types, with a short pause to collect keystrokes, and
 * hands the keyboard over to the tree on certain keys.
 */
#include "UI/explorer/explorerSearchBox.h"

#include "Application/shell/commandTable.h"
#include "UI/explorer/mainTreeView.h"

#include <wx/frame.h>

ExplorerSearchBox::ExplorerSearchBox(wxWindow* parent, eMainTreeView& explorer)
    : TextField(parent), m_explorer(explorer) {
    Bind(wxEVT_TEXT, &ExplorerSearchBox::onText, this);
    Bind(wxEVT_CHAR_HOOK, &ExplorerSearchBox::onKey, this);
    m_pause.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { search(); });
}

// Each keystroke starts the 150 ms anew, so the tree is filtered after the last one. Clearing the
// box takes effect at once.
void ExplorerSearchBox::onText(wxCommandEvent&) {
    constexpr int pause = 150; // milliseconds
    if (IsEmpty())
        search();
    else
        m_pause.StartOnce(pause);
}

void ExplorerSearchBox::onKey(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    if (event.GetModifiers() == wxMOD_CONTROL) {
        // These the toolkit would keep for the text.
        const int command = key == WXK_TAB ? Command::switchFocus : key == '\\' ? Command::collapseTree : 0;
        if (command) static_cast<wxFrame*>(wxGetTopLevelParent(this))->ProcessCommand(command);
        // Other Ctrl combinations are passed on to the text field.
        return event.Skip(!command);
    }
    if (key != WXK_DOWN && key != WXK_TAB && key != WXK_RETURN && key != WXK_NUMPAD_ENTER)
        return event.Skip();
    // A search still waiting runs first; otherwise Enter could open an item selected under the old
    // filter.
    if (m_pause.IsRunning()) search();
    m_explorer.SetFocus();
    if (key == WXK_RETURN || key == WXK_NUMPAD_ENTER) m_explorer.openSelected();
}

void ExplorerSearchBox::search() {
    // Keeps a waiting timer from filtering by the same text again.
    m_pause.Stop();
    m_explorer.filterByText(GetValue());
}
