#pragma once

#include "Application/entry/entryKeys.h"
#include "Application/tables/cellRange.h"
#include "UI/framework/typedEntry.h"

#include <wx/textctrl.h>

#include <functional>

/// To the right and upwards for the arrow keys; Tab leads to the next cell, with Shift back. Nothing for any
/// other key.
std::optional<TableCell> stepOfKey(const wxKeyEvent& event);

/// The field that opens over a cell or breakpoint of a table grid while the user types its new value.
///
/// Its keys are those of every place where a value is entered. A text that he has not changed changes
/// nothing, and the first click into it leaves it selected, so that the next number replaces it. One that is
/// refused stays, also when he goes to another window; Escape, Ctrl+Z and a click into the table leave the
/// value as it was.
class eTableTextCtrl : public wxTextCtrl, public TypedEntry {
public:
    /// Answers whether the text was a value.
    using Take = std::function<bool(const wxString& text)>;

    /// `moveOn` hears of the key that has taken a text and leads on.
    eTableTextCtrl(wxWindow* grid, std::function<void(const wxKeyEvent&)> moveOn);

    /// `opened` shows a value, and the next key replaces it; `typing` goes on behind what was typed.
    void open(const wxRect& place, const wxFont& font, const wxString& text, EntryState state, Take take);
    bool commitEdit() override;
    void cancelEdit() override;
    bool hasTypedValue() const override { return m_take && IsModified(); }

private:
    void onKey(wxKeyEvent& event);
    EntryState state() const;

    std::function<void(const wxKeyEvent&)> m_moveOn;
    Take m_take;
    bool m_isTypedAnew = false; ///< in place of the value
    bool m_isClicked = false;
    std::optional<wxString> m_refused;
};
