/*
 * Edits one value of a table grid in a text field that is hidden between edits and used again.
 * open fills it and keeps the function that takes the text; while that function is set, an edit is
 * under way. Keys go first to the grid's commands if the text is untouched, then by their meaning
 * to commitEdit, endEdit or cancelEdit.
 */
#include "UI/tables/cellEditor.h"

#include "UI/framework/toolkitSetup.h"
#include "UI/tables/editedTable.h"
#include "UI/undo/undoGuard.h"

#include <utility>

std::optional<TableCell> stepOfKey(const wxKeyEvent& event) {
    switch (event.GetKeyCode()) {
    case WXK_TAB:
        return TableCell{event.ShiftDown() ? -1 : 1, 0};
    case WXK_LEFT:
        return TableCell{-1, 0};
    case WXK_RIGHT:
        return TableCell{1, 0};
    case WXK_UP:
        // Rows count upwards, so the key Up adds one.
        return TableCell{0, 1};
    case WXK_DOWN:
        return TableCell{0, -1};
    default:
        return std::nullopt;
    }
}

eTableTextCtrl::eTableTextCtrl(wxWindow* grid, EditedTable& table,
                               std::function<bool(const wxKeyEvent&)> runCommand,
                               std::function<void(const wxKeyEvent&, bool)> moveOn)
    : wxTextCtrl(grid, wxID_ANY, "", wxDefaultPosition, wxDefaultSize, wxTE_PROCESS_ENTER), m_table(table),
      m_runCommand(std::move(runCommand)), m_moveOn(std::move(moveOn)) {
    // A text field of the desktop is higher than a cell.
    addStyle(*this, "entry { min-height: 0; min-width: 0; padding: 0 2px; border-radius: 0; }");
    Hide();
    Bind(wxEVT_CHAR_HOOK, &eTableTextCtrl::onKey, this);
    Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) {
        // The first click is kept from the toolkit while the whole text is selected, as it would
        // drop the selection. Later clicks place the caret as usual.
        const bool isFirst = !std::exchange(m_isClicked, true);
        event.Skip(!isFirst || GetStringSelection() != GetValue());
    });
    Bind(wxEVT_TEXT, [this](wxCommandEvent&) {
        // One character or none means that the old text was replaced: over a selected "12.5" the
        // key 7 leaves "7".
        if (GetLastPosition() <= 1) m_isTypedAnew = true;
    });
    Bind(wxEVT_IDLE, [this](wxIdleEvent&) {
        if (m_take && !HasFocus() && isKeyboardBeside(*this)) endEdit();
    });
}

void eTableTextCtrl::open(const wxRect& place, const wxFont& font, const wxString& text, EntryState state,
                          Take take) {
    cancelEdit();
    SetFont(font);
    // ChangeValue sends no text event, so a short value is not taken for a typed one. DiscardEdits
    // then makes it count as unmodified.
    ChangeValue(text);
    DiscardEdits();
    SetSize(place);
    Show();
    SetFocus(); // selects the text
    m_isClicked = false;
    m_isTypedAnew = state == EntryState::typing;
    if (m_isTypedAnew) {
        SetInsertionPointEnd();
        // The text came from a key, not from the cell, so it has to count as changed or commitEdit
        // would not store it.
        MarkDirty();
    }
    m_take = std::move(take);
}

void eTableTextCtrl::cancelEdit() {
    // Cleared before the field hides and the focus moves, so that a call caused by either finds no
    // edit.
    if (!std::exchange(m_take, nullptr)) return;
    // Asked before Hide, which takes the focus away.
    const bool hadFocus = HasFocus();
    UnsetToolTip();
    Hide();
    if (hadFocus) GetParent()->SetFocus();
    m_refused.reset();
}

bool eTableTextCtrl::commitEdit() {
    const Take take = m_take; // a window that is told of the change may end the edit
    const wxString text = GetValue();
    // Unmodified or empty text is not handed over and counts as accepted: clearing the field and
    // storing leaves the value as it was.
    const bool isRefused = take && IsModified() && !text.empty() && !take(text);
    m_refused = isRefused ? std::optional(text) : std::nullopt;
    if (isRefused)
        SelectAll();
    else
        cancelEdit();
    return !isRefused;
}

void eTableTextCtrl::selectNothing() {
    cancelEdit();
    m_table.selectNothing();
}

void eTableTextCtrl::endEdit() {
    if (commitEdit()) return;
    cancelEdit();
    undoGuard().noteRefusal();
}

EntryState eTableTextCtrl::state() const {
    // Once the caret has moved back into the text, the keys mean what they do in an opened value.
    const bool isBehind = !HasSelection() && GetInsertionPoint() == GetLastPosition();
    return m_isTypedAnew && isBehind ? EntryState::typing : EntryState::opened;
}

void eTableTextCtrl::onKey(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    // As keys of the main menu they would change cells below the open editor.
    if (event.GetModifiers() == wxMOD_CONTROL && (key == 'Z' || key == 'Y')) return cancelEdit();
    const bool selectsAll = event.GetModifiers() == wxMOD_CONTROL && key == 'A'; // of the text
    // Ctrl+A is kept out, or the grid's commands would get it first.
    const bool isUntouched = !selectsAll && !IsModified() && GetStringSelection() == GetValue();
    if (isUntouched && m_runCommand(event)) return cancelEdit();
    const bool selectsText = event.ShiftDown() && (key == WXK_LEFT || key == WXK_RIGHT);
    if (event.HasModifiers() || selectsText) return event.Skip();
    switch (meaningOf(key, state())) {
    case EntryKey::store:
        commitEdit();
        break;
    case EntryKey::storeAndMove: {
        // Asked first, because endEdit clears what hasTypedValue looks at.
        const bool isTyped = hasTypedValue();
        endEdit();
        m_moveOn(event, isTyped);
        break;
    }
    case EntryKey::cancel:
        cancelEdit();
        break;
    default:
        event.Skip();
    }
}
