#include "UI/properties/listEditor.h"

#include "Foundation/helpers/textHelpers.h"

#include <wx/odcombo.h>
#include <wx/propgrid/editors.h>
#include <wx/propgrid/propgrid.h>
#include <wx/stopwatch.h>

namespace {

class ListPopup : public wxVListBoxComboPopup {
public:
    bool Create(wxWindow* parent) override {
        // The toolkit's own handler would put the highlight back on the present value.
        Bind(wxEVT_CHAR, [this](wxKeyEvent& event) { OnComboCharEvent(event); });
        return wxVListBoxComboPopup::Create(parent);
    }

    /// While the list is closed.
    void OnComboKeyEvent(wxKeyEvent& event) override {
        event.Skip(!event.IsKeyInCategory(WXK_CATEGORY_NAVIGATION));
    }

    void OnComboCharEvent(wxKeyEvent& event) override {
        const wxUniChar typed = event.GetUnicodeKey();
        if (event.HasModifiers() || !wxIsprint(typed)) return event.Skip();
        if (!m_combo->IsPopupShown()) {
            m_typed.clear();
            m_combo->Popup();
        }
        highlight(typed);
    }

private:
    /// Letters typed in quick succession are the start of an entry; the same letter again leads to the next.
    void highlight(wxUniChar letter) {
        constexpr long pause = 1000; // milliseconds
        const wxString lower = inLowerCase(wxString(letter));
        if (m_sinceLetter.Time() > pause || m_typed == lower) m_typed.clear();
        m_sinceLetter.Start();
        m_typed += lower;

        const int count = static_cast<int>(GetCount());
        const int from = std::max(wxVListBox::GetSelection() + (m_typed.length() == 1), 0);
        for (int i = from; i < from + count; ++i)
            if (inLowerCase(GetString(i % count)).StartsWith(m_typed))
                return wxVListBox::SetSelection(i % count);
    }

    wxString m_typed;
    wxStopWatch m_sinceLetter;
};

class ListEditor : public wxPGChoiceEditor {
public:
    wxString GetName() const override { return "List"; }

    wxPGWindowList CreateControls(wxPropertyGrid* grid, wxPGProperty* property, const wxPoint& position,
                                  const wxSize& size) const override {
        const wxPGWindowList controls = wxPGChoiceEditor::CreateControls(grid, property, position, size);
        if (auto* list = dynamic_cast<wxOwnerDrawnComboBox*>(controls.GetPrimary())) {
            list->SetPopupControl(new ListPopup);
            list->Set(property->GetChoices().GetLabels());
            list->SetSelection(property->GetChoiceSelection());
        }
        return controls;
    }
};

} // namespace

const wxPGEditor* listEditor() {
    static const wxPGEditor* const editor = wxPropertyGrid::RegisterEditorClass(new ListEditor);
    return editor;
}
