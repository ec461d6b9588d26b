/*
 * Wraps a page of rows and a line of buttons into a modal dialog that sizes itself to its rows.
 * `layoutAndShow` lays out, fills and measures the page before it starts the modal loop; from then
 * on the page reports changed rows and the dialog grows. OK and the added buttons first commit the
 * edit in progress and do nothing if that fails.
 */
#include "UI/properties/propertyWindow.h"

#include "Foundation/texts/textNames.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/messageBoxes.h"

#include <wx/sizer.h>

namespace {

/// The window's title stands above the rows that bring none of their own.
PropertyRows withTitle(PropertyRows rows, const wxString& title) {
    // The test for emptiness comes first, since `front` of an empty vector is undefined; a page
    // without rows still gets its title.
    if (rows.empty() || !std::holds_alternative<CategoryTitle>(rows.front().value))
        rows.insert(rows.begin(), categoryRow(title));
    return rows;
}

} // namespace

ePropertyWindow::ePropertyWindow(wxWindow* parent, const wxString& title, PropertyPage::Description rows,
                                 const DialogLabels& buttons)
    : wxDialog(parent, wxID_ANY, title),
      m_page(new PropertyPage(this, [title, rows = std::move(rows)] { return withTitle(rows(), title); })),
      m_buttons(new DialogButtons(*this, buttons)) {
    SetBackgroundColour(colourOf(Colours::ground));
    m_page->onAccept = [this] {
        // Return takes the same path as a click, so the edit is committed there too, and a
        // disabled OK stays without effect. The queued event is handled after the present key
        // event has finished.
        const wxWindow* ok = FindWindow(wxID_OK);
        if (ok && ok->IsEnabled()) QueueEvent(new wxCommandEvent(wxEVT_BUTTON, wxID_OK));
    };
    Bind(
        wxEVT_BUTTON,
        [this](wxCommandEvent&) {
            if (m_page->commitEdit()) onOk();
        },
        wxID_OK);
    Bind(
        wxEVT_BUTTON, [this](wxCommandEvent&) { onCancel(); }, wxID_CANCEL);
}

wxButton* ePropertyWindow::addButton(const wxString& label, std::function<void()> action) {
    return m_buttons->addButton(label, [this, action = std::move(action)] {
        if (m_page->commitEdit()) action();
    });
}

void ePropertyWindow::addClearAllButton() {
    addButton(localizedText(Text::clearAll), [this] {
        if (confirm(this, {.text = Text::askClearAllChannels, .caption = Text::clearAll, .isHarmless = true}))
            m_page->clearAll();
    });
}

bool ePropertyWindow::layoutAndShow(int width, int labelWidth) {
    const int margin = scaled(8);
    auto* content = new wxBoxSizer(wxVERTICAL);
    content->Add(m_page, wxSizerFlags(1).Expand().Border(wxALL, margin));
    content->Add(m_buttons, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, margin));
    SetSizer(content);

    m_page->setLabelWidth(labelWidth);
    m_page->refresh();
    // With a given label width only the buttons can widen the dialog, otherwise the rows can as
    // well. At 96 DPI, a width of 450, a need of 600 and a work area of 1920 give 600; a need of
    // 2000 is cut to 1280.
    const int needed = labelWidth > 0 ? m_buttons->CalcMin().x + 2 * margin : content->CalcMin().x;
    SetClientSize(std::max(scaled(width), std::min(needed, workArea(GetParent()).width * 2 / 3)),
                  wantedHeight());
    // Set only after the first `refresh`, whose rows are already covered by the size set above.
    m_page->onRowsChanged = [this] { grow(); };
    m_page->SetFocus();
    return ShowModal() == wxID_OK;
}

int ePropertyWindow::wantedHeight() {
    return std::min(GetSizer()->CalcMin().y, workArea(GetParent()).height - scaled(128));
}

void ePropertyWindow::grow() {
    const wxSize size = GetClientSize();
    // The dialog never shrinks when rows vanish. If its new bottom edge lies 60 pixels below the
    // work area, it moves up by 60.
    if (wantedHeight() <= size.y) return;
    SetClientSize(size.x, wantedHeight());
    const int beyond = GetRect().GetBottom() - workArea(this).GetBottom();
    if (beyond > 0) Move(GetPosition() - wxSize(0, beyond));
}

void ePropertyWindow::onOk() {
    EndModal(wxID_OK);
}

void ePropertyWindow::onCancel() {
    // Without `mayClose` it closes at once and the edit is not stored. Otherwise the edit is left
    // first, so that the question is asked about the final values.
    if (!mayClose || (m_page->leaveEdit() && mayClose())) EndModal(wxID_CANCEL);
}
