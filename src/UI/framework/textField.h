#pragma once

#include <wx/textctrl.h>
#include <wx/textdlg.h>

/// A field for one line of text. The toolkit's own has the same height for every font, and cuts large
/// letters.
class TextField : public wxTextCtrl {
public:
    explicit TextField(wxWindow* parent, const wxString& text = {}, const wxSize& size = wxDefaultSize,
                       long style = 0);

    /// The height that the letters of such a field need.
    static int heightOf(const wxTextCtrl& field);

private:
    wxSize DoGetSizeFromTextSize(int textWidth, int textHeight) const override;
};

/// Asks for one line of text.
///
///     TextDialog dialog(this, "Enter new name", "Rename", name);
///     if (dialog.ShowModal() == wxID_OK) rename(dialog.GetValue());
class TextDialog : public wxTextEntryDialog {
public:
    TextDialog(wxWindow* parent, const wxString& question, const wxString& caption, const wxString& text);
};
