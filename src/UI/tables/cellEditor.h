#pragma once

#include "UI/framework/typedEntry.h"

#include <wx/textctrl.h>

#include <functional>

/// The field that opens over a cell or breakpoint of a table grid while the user types its new value.
///
/// Enter and Tab take the text, as do arrows that lead out of it; one that is no value stays in the field.
/// Escape, Ctrl+Z, a click elsewhere and everything else that leads to another control of the frame leave the
/// value as it was.
class eTableTextCtrl : public wxTextCtrl, public TypedEntry {
public:
    /// Answers whether the text was a value.
    using Take = std::function<bool(const wxString& text)>;

    /// `moveOn` hears of the arrow that has taken a text.
    eTableTextCtrl(wxWindow* grid, std::function<void(int arrowKey)> moveOn);

    /// With `selectAll` the next key replaces the text; without, it goes on behind it.
    void open(const wxRect& place, const wxFont& font, const wxString& text, bool selectAll, Take take);
    bool commitEdit() override;
    void cancelEdit() override;
    bool hasTypedValue() const override { return m_take && IsModified(); }

private:
    void onKey(wxKeyEvent& event);
    bool isArrowInText(int key) const;

    Take m_take;
    bool m_beganEmpty = false; ///< and not with the cell's present value
    std::function<void(int)> m_moveOn;
};
