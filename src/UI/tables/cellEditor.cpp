#include "UI/tables/cellEditor.h"

#include "UI/framework/widgetStyle.h"

#include <utility>

eTableTextCtrl::eTableTextCtrl(wxWindow* grid)
    : wxTextCtrl(grid, wxID_ANY, "", wxDefaultPosition, wxDefaultSize, wxTE_PROCESS_ENTER) {
    // A text field of the desktop is higher than a cell.
    addStyle(*this, "entry { min-height: 0; min-width: 0; padding: 0 2px; border-radius: 0; }");
    Hide();
    Bind(wxEVT_KEY_DOWN, &eTableTextCtrl::onKeyDown, this);
    Bind(wxEVT_KILL_FOCUS, [this](wxFocusEvent& event) {
        event.Skip();
        cancelEdit();
    });
}

void eTableTextCtrl::open(const wxRect& place, const wxFont& font, const wxString& text, bool selectAll,
                          Take take) {
    SetFont(font);
    ChangeValue(text);
    SetSize(place);
    Show();
    SetFocus(); // selects the text
    if (!selectAll) SetInsertionPointEnd();
    m_take = std::move(take);
}

void eTableTextCtrl::cancelEdit() {
    if (!std::exchange(m_take, nullptr)) return;
    const bool hadFocus = HasFocus();
    UnsetToolTip();
    Hide();
    if (hadFocus) GetParent()->SetFocus();
}

void eTableTextCtrl::onKeyDown(wxKeyEvent& event) {
    switch (event.GetKeyCode()) {
    case WXK_RETURN:
    case WXK_NUMPAD_ENTER: {
        const Take take = m_take;
        const wxString text = GetValue();
        cancelEdit();
        if (take) take(text);
        break;
    }
    case WXK_ESCAPE:
        cancelEdit();
        break;
    case WXK_UP: // would lead to another window
    case WXK_DOWN:
        break;
    default:
        event.Skip();
    }
}
