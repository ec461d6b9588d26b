#pragma once

#include <wx/stc/stc.h>

/// The field in which a body is written. Parts for one edition stand on a colour of their own.
class MarkupText : public wxStyledTextCtrl {
public:
    explicit MarkupText(wxWindow* parent);

    /// Another item's text: no change, and nothing to undo.
    void load(const wxString& text);
    void setPointSize(int points);

    /// Writes in the place of the selection. The caret ends up before `behindCaret`.
    void insertText(const wxString& text, const wxString& behindCaret = wxString());
    /// Puts a marker such as "**" around the selection, or takes it away.
    void toggleMarker(const wxString& marker);

    std::function<void()> onChanged = [] {};

private:
    void highlightEditionParts();
    /// The control counts bytes.
    int positionOf(long character) { return PositionRelative(0, static_cast<int>(character)); }

    bool m_isLoading = false;
};
