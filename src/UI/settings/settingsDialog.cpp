/*
 * Shows settings pages beside a list of their titles and decides when their values are written.
 * All pages share one sizer, and `selectCategory` shows one and hides the others. List and
 * `m_categories` are filled together, so a row of the list is also the index of its page. Add the
 * categories first, then call `execute`. On OK every page is checked before any is committed, so
 * the caller's variables change together or not at all.
 */
#include "UI/settings/settingsDialog.h"

#include "UI/framework/colours.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/settings/settingsSpinCtrl.h"

#include <wx/vlbox.h>

#include <stdexcept>
#include <vector>

namespace {

constexpr int indent = 12;

} // namespace

/// The list of categories at the left of the settings dialog. It grows with its longest title.
class eSettingsNavigation : public wxVListBox {
public:
    eSettingsNavigation(wxWindow* parent, const SettingsPalette& palette)
        : wxVListBox(parent, wxID_ANY, wxDefaultPosition, {scaled(178), -1}, wxBORDER_NONE,
                     "settings.categories"),
          m_palette(palette) {
        SetBackgroundColour(colourOf(palette.background));
        SetMinSize({scaled(178), 1});
        // The list keeps every key to itself.
        Bind(wxEVT_KEY_DOWN, [this](wxKeyEvent& event) { event.Skip(!HandleAsNavigationKey(event)); });
    }

    void addTitle(const wxString& title) {
        m_titles.push_back(title);
        SetItemCount(m_titles.size());
        // Measured in bold, since the selected row is drawn so. The list only ever grows: at
        // normal scale a title 200 wide makes it 224, while a short one leaves it at 178.
        const wxFont bold = GetFont().Bold();
        int width = 0;
        GetTextExtent(title, &width, nullptr, nullptr, nullptr, &bold);
        SetMinSize({std::max(GetMinWidth(), width + 2 * indent), 1});
    }

private:
    wxCoord OnMeasureItem(std::size_t) const override { return scaled(36); }

    void OnDrawBackground(wxDC& dc, const wxRect& rect, std::size_t row) const override {
        if (!IsSelected(row)) return;
        dc.SetPen(*wxTRANSPARENT_PEN);
        dc.SetBrush(colourOf(m_palette.selection));
        dc.DrawRoundedRectangle(rect.Deflate(0, 2), 5);
        dc.SetBrush(colourOf(m_palette.accent));
        // The accent strip at the left edge. In a row 36 high it is 16 high and starts 10 below
        // the top.
        dc.DrawRoundedRectangle(rect.x + 2, rect.y + 10, 3, rect.height - 20, 1);
    }

    void OnDrawItem(wxDC& dc, const wxRect& rect, std::size_t row) const override {
        dc.SetFont(IsSelected(row) ? GetFont().Bold() : GetFont());
        dc.SetTextForeground(colourOf(m_palette.text));
        dc.DrawLabel(m_titles[row], rect.Deflate(indent, 0), wxALIGN_CENTER_VERTICAL);
    }

    const SettingsPalette& m_palette;
    std::vector<wxString> m_titles;
};

eSettingsDialog::eSettingsDialog(wxWindow* parent, const wxString& title, bool darkMode)
    : wxDialog(parent, wxID_ANY, title, wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_palette(darkMode ? darkSettingsPalette : lightSettingsPalette),
      m_navigation(new eSettingsNavigation(this, m_palette)), m_pages(new wxBoxSizer(wxVERTICAL)) {
    SetOwnBackgroundColour(colourOf(m_palette.background));
    auto* body = new wxBoxSizer(wxHORIZONTAL);
    body->Add(m_navigation, 0, wxEXPAND | wxALL, scaled(12));
    body->Add(m_pages, 1, wxEXPAND | wxTOP | wxBOTTOM | wxRIGHT, scaled(12));
    SetSizer(new wxBoxSizer(wxVERTICAL));
    GetSizer()->Add(body, 1, wxEXPAND);
    GetSizer()->Add(new DialogButtons(*this), 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, scaled(16));
    // Sent only when the user selects. `SetSelection` in `selectCategory` sends no such event, so
    // the two do not call each other in a circle.
    m_navigation->Bind(wxEVT_LISTBOX,
                       [this](wxCommandEvent& event) { selectCategory(event.GetSelection()); });
}

eSettingsCategory& eSettingsDialog::addCategory(const wxString& id, const wxString& title,
                                                const wxString& description) {
    // The ID is part of the window names and must be unique. It is checked before the page is
    // made, so a refused category leaves nothing behind.
    if (std::ranges::count(m_categories, id, &eSettingsCategory::id))
        throw std::logic_error("Duplicate settings category ID");
    auto* page = new eSettingsCategory(this, m_palette, id, title, description);
    // The dialog's buttons were made in the constructor. Without this move, Tab would reach them
    // before the page.
    page->MoveAfterInTabOrder(m_navigation);
    m_pages->Add(page, 1, wxEXPAND);
    m_categories.push_back(page);
    m_navigation->addTitle(title);
    return *page;
}

void eSettingsDialog::selectCategory(std::size_t index) {
    // This also covers a dialog without categories, and a selection of -1, which becomes a huge
    // number as `std::size_t`.
    if (index >= m_categories.size()) return;
    for (eSettingsCategory* page : m_categories)
        page->Show(page == m_categories[index]);
    m_navigation->SetSelection(static_cast<int>(index));
    Layout();
    // Comes after `Layout`, which gives the page its size; the page then works out how far it has
    // to scroll.
    m_categories[index]->FitInside();
}

bool eSettingsDialog::execute() {
    SetMinSize(scaled(wxSize(580, 360)));
    // The width of the list is added to that of the rest, so long titles widen the dialog and do
    // not narrow the pages. With a list of 178 it is 820 wide at normal scale.
    SetSize(scaled(642) + m_navigation->GetMinWidth(), scaled(580));
    selectCategory(0);
    m_navigation->SetFocus();
    return ShowModal() == wxID_OK;
}

// The toolkit calls this on OK, and false keeps the dialog open.
bool eSettingsDialog::TransferDataFromWindow() {
    for (std::size_t index = 0; index < m_categories.size(); ++index) {
        SettingsSpinCtrl* const invalid = m_categories[index]->findInvalid();
        if (!invalid) continue;
        // The page is brought to the front first, or the refusal would concern a number that the
        // user cannot see.
        selectCategory(index);
        invalid->explainRefusal();
        return false;
    }
    for (eSettingsCategory* page : m_categories)
        page->commit();
    return true;
}
