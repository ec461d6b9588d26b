#include "UI/framework/listPopup.h"

#include <wx/odcombo.h>
#include <wx/stopwatch.h>

namespace {

class ListPopup : public wxVListBoxComboPopup {
public:
    bool Create(wxWindow* parent) override {
        // The toolkit's own handler would put the highlight back on the present value.
        Bind(wxEVT_CHAR, [this](wxKeyEvent& event) { OnComboCharEvent(event); });
        Bind(wxEVT_KEY_DOWN, [this](wxKeyEvent& event) { // nor would it let go of a blank
            event.GetKeyCode() == WXK_SPACE ? highlight(' ') : event.Skip();
        });
        // Neither does a double click choose what its first half has uncovered.
        Bind(wxEVT_LEFT_UP, [this](wxMouseEvent& event) { event.Skip(m_sinceOpened.Time() > 500); });
        return wxVListBoxComboPopup::Create(parent);
    }

    void OnPopup() override {
        m_typed.clear();
        m_sinceOpened.Start();
        wxVListBoxComboPopup::OnPopup();
    }

    /// Since it has the popup, a child that takes the focus, the toolkit lets the list itself have none: the
    /// next keys would go to the window that had it before.
    void OnDismiss() override {
        m_combo->SetCanFocus(true);
        wxVListBoxComboPopup::OnDismiss();
    }

    bool isEntryTyped() const {
        const int entry = m_typed.empty() ? wxNOT_FOUND : find(m_typed, 0);
        return entry != wxNOT_FOUND && entry == wxVListBox::GetSelection() &&
               find(m_typed, entry + 1) == entry;
    }

    /// While the list is closed.
    void OnComboKeyEvent(wxKeyEvent& event) override {
        event.Skip(!event.IsKeyInCategory(WXK_CATEGORY_NAVIGATION));
    }

    void OnComboCharEvent(wxKeyEvent& event) override {
        const wxUniChar typed = event.GetUnicodeKey();
        if (event.HasModifiers() || !wxIsprint(typed)) return event.Skip();
        if (!m_combo->IsPopupShown()) m_combo->Popup();
        highlight(typed);
    }

private:
    /// What is typed in quick succession is the start of an entry, and one letter again and again leads from
    /// entry to entry. When there is none, the present value is highlighted, so that Return changes nothing.
    void highlight(wxUniChar letter) {
        constexpr long pause = 2000; // milliseconds
        const wxString lower = wxString(letter).Lower();
        if (m_sinceLetter.Time() > pause) m_typed.clear();
        if (m_typed.empty() && letter == ' ') return; // it opens the list
        m_sinceLetter.Start();
        m_typed += lower;

        const int present = wxVListBox::GetSelection();
        int entry = find(m_typed, m_typed == lower ? present + 1 : present);
        if (entry == wxNOT_FOUND && m_typed.find_first_not_of(lower) == wxString::npos)
            entry = find(lower, present + 1);
        wxVListBox::SetSelection(entry == wxNOT_FOUND ? m_value : entry);
    }

    int find(const wxString& start, int from) const {
        const int count = static_cast<int>(GetCount()), first = std::max(from, 0);
        for (int i = first; i < first + count; ++i)
            if (GetString(i % count).Lower().StartsWith(start)) return i % count;
        return wxNOT_FOUND;
    }

    wxString m_typed;
    wxStopWatch m_sinceLetter;
    wxStopWatch m_sinceOpened;
};

} // namespace

void fillList(wxOwnerDrawnComboBox& list, const wxArrayString& entries, int selected) {
    list.SetPopupControl(new ListPopup);
    list.Set(entries);
    list.SetSelection(selected);
}

bool isEntryTyped(wxOwnerDrawnComboBox& list) {
    return list.IsPopupShown() && dynamic_cast<ListPopup&>(*list.GetPopupControl()).isEntryTyped();
}
