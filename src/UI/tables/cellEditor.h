#pragma once

#include <wx/textctrl.h>

#include <functional>

/// The field that opens over a cell or breakpoint of a table grid while the user types its new value.
///
/// Enter takes the text. Escape, a click elsewhere and everything else that takes the focus away leave the
/// value as it was.
class eTableTextCtrl : public wxTextCtrl {
public:
    using Take = std::function<void(const wxString& text)>;

    explicit eTableTextCtrl(wxWindow* grid);

    /// With `selectAll` the next key replaces the text; without, it goes on behind it.
    void open(const wxRect& place, const wxFont& font, const wxString& text, bool selectAll, Take take);
    void cancelEdit();

private:
    void onKeyDown(wxKeyEvent& event);

    Take m_take;
};
