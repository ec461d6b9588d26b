#pragma once

#include <wx/textctrl.h>
#include <wx/textdlg.h>
#include <wx/weakref.h>

class NoticeLine;

/// A field for text. The toolkit's own of one line has the same height for every font, and cuts large
/// letters.
class TextField : public wxTextCtrl {
public:
    explicit TextField(wxWindow* parent, const wxString& text = {}, const wxSize& size = wxDefaultSize,
                       long style = 0);

    /// The height that the letters of such a field need.
    static int heightOf(const wxTextCtrl& field);

    /// For the OK of a dialog whose text the ECU is to hold. When it cannot, the field says why and has the
    /// keyboard.
    [[nodiscard]] bool commitForEcu();

protected:
    /// Shows the reason until the text changes.
    bool refuse(const wxString& reason);

private:
    void explain(const wxString& reason);
    wxSize DoGetSizeFromTextSize(int textWidth, int textHeight) const override;

    wxWeakRef<NoticeLine> m_reason;
};

/// Asks for one line of text.
///
///     TextDialog dialog(this, "Enter new name", "Rename", name);
///     if (dialog.ShowModal() == wxID_OK) rename(dialog.GetValue());
class TextDialog : public wxTextEntryDialog {
public:
    TextDialog(wxWindow* parent, const wxString& question, const wxString& caption, const wxString& text);
};
