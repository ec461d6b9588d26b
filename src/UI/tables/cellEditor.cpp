#include "UI/tables/cellEditor.h"

#include "UI/framework/widgetStyle.h"

#include <utility>

eTableTextCtrl::eTableTextCtrl(wxWindow* grid, std::function<void(int)> moveOn)
    : wxTextCtrl(grid, wxID_ANY, "", wxDefaultPosition, wxDefaultSize, wxTE_PROCESS_ENTER),
      m_moveOn(std::move(moveOn)) {
    // A text field of the desktop is higher than a cell.
    addStyle(*this, "entry { min-height: 0; min-width: 0; padding: 0 2px; border-radius: 0; }");
    Hide();
    Bind(wxEVT_CHAR_HOOK, &eTableTextCtrl::onKey, this);
    Bind(wxEVT_IDLE, [this](wxIdleEvent&) {
        if (m_take && !HasFocus() && isKeyboardBeside(*this)) cancelEdit();
    });
}

void eTableTextCtrl::open(const wxRect& place, const wxFont& font, const wxString& text, bool selectAll,
                          Take take) {
    SetFont(font);
    ChangeValue(text);
    SetSize(place);
    Show();
    SetFocus(); // selects the text
    if (!selectAll) {
        SetInsertionPointEnd();
        MarkDirty(); // the text is what was typed
    }
    m_take = std::move(take);
    m_beganEmpty = !selectAll;
}

void eTableTextCtrl::cancelEdit() {
    if (!std::exchange(m_take, nullptr)) return;
    const bool hadFocus = HasFocus();
    UnsetToolTip();
    Hide();
    if (hadFocus) GetParent()->SetFocus();
}

bool eTableTextCtrl::commitEdit() {
    const Take take = m_take; // a window that is told of the change may end the edit
    if (take && !IsEmpty() && !take(GetValue())) {
        SelectAll();
        return false;
    }
    cancelEdit();
    return true;
}

/// Behind a number that has been typed, Right means the next cell; and Left, unless the cell's own text is
/// edited.
bool eTableTextCtrl::isArrowInText(int key) const {
    const bool isBehindNumber = IsModified() && !HasSelection() && GetInsertionPoint() == GetLastPosition();
    return (key == WXK_RIGHT || key == WXK_LEFT) && !(isBehindNumber && (key == WXK_RIGHT || m_beganEmpty));
}

void eTableTextCtrl::onKey(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    // As keys of the main menu they would change cells below the open editor.
    if (event.GetModifiers() == wxMOD_CONTROL && (key == 'Z' || key == 'Y')) return cancelEdit();
    switch (key) {
    case WXK_RETURN:
    case WXK_NUMPAD_ENTER:
        commitEdit();
        break;
    case WXK_ESCAPE:
        cancelEdit();
        break;
    case WXK_TAB:
    case WXK_UP:
    case WXK_DOWN:
    case WXK_RIGHT:
    case WXK_LEFT:
        if (isArrowInText(key)) return event.Skip();
        if (commitEdit()) m_moveOn(key);
        break;
    default:
        event.Skip();
    }
}
