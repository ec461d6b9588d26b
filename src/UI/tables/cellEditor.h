#pragma once

#include "Application/entry/entryKeys.h"
#include "Application/tables/cellRange.h"
#include "UI/framework/typedEntry.h"

#include <wx/textctrl.h>

#include <functional>

class EditedTable;

/// To the right and upwards for the arrow keys; Tab leads to the next cell, with Shift back. Nothing for any
/// other key.
std::optional<TableCell> stepOfKey(const wxKeyEvent& event);

/// The field that opens over a cell or breakpoint of a table grid while the user types its new value.
///
/// Its keys are those of every place where a value is entered. A text that he has not changed changes
/// nothing, nor what the grid's commands do, and the first click into it leaves it selected, so that the next
/// number replaces it. One that is refused stays until he goes on, with a key or a click elsewhere; Escape
/// and Ctrl+Z leave the value as it was.
class eTableTextCtrl : public wxTextCtrl, public TypedEntry {
public:
    /// Answers whether the text was a value.
    using Take = std::function<bool(const wxString& text)>;

    /// `runCommand` answers whether a key has run one. `moveOn` hears of the key that leads on, and whether
    /// that is behind something typed.
    eTableTextCtrl(wxWindow* grid, EditedTable& table, std::function<bool(const wxKeyEvent& key)> runCommand,
                   std::function<void(const wxKeyEvent& key, bool isTyped)> moveOn);

    /// `opened` shows a value, and the next key replaces it; `typing` goes on behind what was typed.
    void open(const wxRect& place, const wxFont& font, const wxString& text, EntryState state, Take take);
    bool commitEdit() override;
    void cancelEdit() override;
    bool hasTypedValue() const override { return m_take && IsModified(); }
    bool isRefused() const override { return m_take && m_refused == GetValue(); }
    void selectNothing() override;
    /// Stores the text or drops it. The reason for that stays, and the next undo has nothing to take back.
    void endEdit();

private:
    void onKey(wxKeyEvent& event);
    EntryState state() const;

    EditedTable& m_table;
    std::function<bool(const wxKeyEvent&)> m_runCommand;
    std::function<void(const wxKeyEvent&, bool)> m_moveOn;
    Take m_take;
    bool m_isTypedAnew = false; ///< in place of the value
    bool m_isClicked = false;
    std::optional<wxString> m_refused;
};
