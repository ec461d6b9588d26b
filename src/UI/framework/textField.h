#pragma once

#include <wx/textctrl.h>
#include <wx/textdlg.h>
#include <wx/weakref.h>

#include <functional>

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

    /// The field says when it has cut a text.
    void SetMaxLength(unsigned long longest) override;

protected:
    /// Shows the reason until the text changes.
    bool refuse(const wxString& reason);

private:
    void explain(const wxString& reason, bool stays = false);
    wxSize DoGetSizeFromTextSize(int textWidth, int textHeight) const override;

    wxWeakRef<NoticeLine> m_reason;
};

/// Cuts off what is typed or pasted beyond so many characters, and calls `say` with a notice for the user.
/// The toolkit's own limit is silent, and takes nothing at all of a longer text.
void limitLength(wxTextCtrl& field, int longest, std::function<void(const wxString& notice)> say);

/// Asks for one line of text.
///
///     TextDialog dialog(this, "Enter new name", "Rename", name);
///     if (dialog.ShowModal() == wxID_OK) rename(dialog.GetValue());
class TextDialog : public wxTextEntryDialog {
public:
    TextDialog(wxWindow* parent, const wxString& question, const wxString& caption, const wxString& text);
};
