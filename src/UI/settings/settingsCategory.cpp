/*
 * Builds a settings page from rows and writes their values back. Each `add` method makes a control
 * from the present value and hands `addRow` a function that copies the control's value into the
 * caller's variable. `commit` runs these functions, so the variables must live until then. Before
 * it, `findInvalid` must have answered null, since the number rows take their value without asking
 * whether there is one.
 */
#include "UI/settings/settingsCategory.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/labelWrapping.h"
#include "UI/settings/settingsButtons.h"
#include "UI/settings/settingsChoice.h"
#include "UI/settings/settingsSpinCtrl.h"

namespace {

wxSizerFlags acrossPage(int further = 0) {
    return wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | further, scaled(18));
}

} // namespace

eSettingsCategory::eSettingsCategory(wxWindow* parent, const SettingsPalette& palette, const wxString& id,
                                     const wxString& title, const wxString& description)
    : wxScrolledWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxVSCROLL | wxTAB_TRAVERSAL,
                       "settings.page." + id),
      m_palette(palette), m_id(id) {
    SetBackgroundColour(colourOf(palette.page));
    SetFont(parent->GetFont());
    SetScrollRate(0, scaled(16));
    // The page may be smaller than its rows and then scrolls, instead of forcing its height on the
    // dialog.
    SetMinSize({1, 1});
    SetSizer(new wxBoxSizer(wxVERTICAL));

    wxWindow* heading = createLabel(title, palette.text);
    heading->SetFont(GetFont().Scaled(1.45f).Bold());
    GetSizer()->Add(heading, acrossPage(wxTOP));
    GetSizer()->Add(createLabel(description, palette.secondaryText), acrossPage(wxTOP));
    GetSizer()->AddSpacer(scaled(10));
}

wxWindow* eSettingsCategory::createLabel(const wxString& text, Rgb colour) {
    auto* label =
        new wxStaticText(this, wxID_ANY, text, wxDefaultPosition, wxDefaultSize, wxST_NO_AUTORESIZE);
    label->SetForegroundColour(colourOf(colour));
    // Lets the label become narrower than its text; otherwise it would never have to wrap.
    label->SetMinSize({1, -1});
    // The handler keeps the unwrapped text and the last width. Each new width wraps the full text
    // again, since the breaks made for the old width would otherwise stay in it.
    label->Bind(wxEVT_SIZE, [this, label, text, width = 0](wxSizeEvent& event) mutable {
        event.Skip();
        // A wrap changes the height, which brings another size event. Only a new width matters
        // here.
        if (std::exchange(width, event.GetSize().x) == event.GetSize().x) return;
        const wxString before = label->GetLabel();
        label->SetLabel(text);
        wrapLabel(*label, std::max(width, scaled(100)));
        // With the same breaks as before, the page needs no new layout.
        if (label->GetLabel() == before) return;
        label->InvalidateBestSize();
        // The rows are laid out again after this size event, not within it.
        CallAfter([this] { FitInside(); });
    });
    return label;
}

void eSettingsCategory::addRow(wxWindow* label, wxWindow* control, bool stacked,
                               std::function<void()> commit) {
    // The `add` methods make the control before its label, so the label would otherwise come
    // behind it in the tab order.
    label->MoveBeforeInTabOrder(control);
    // The label is read here before a size event can put line breaks into it, so the name holds
    // the plain text.
    control->SetName(m_id + "." + label->GetLabel());
    auto* row = new wxBoxSizer(stacked ? wxVERTICAL : wxHORIZONTAL);
    row->SetMinSize(1, scaled(28));
    // `!stacked` serves as the proportion: side by side, label and control share the width
    // equally; stacked, each keeps its own height.
    row->Add(label, !stacked, stacked ? wxEXPAND | wxBOTTOM : wxALIGN_CENTER_VERTICAL | wxRIGHT, scaled(12));
    row->Add(control, !stacked, wxEXPAND);

    auto* divider = new wxWindow(this, wxID_ANY, wxDefaultPosition, {1, 1});
    divider->SetBackgroundColour(colourOf(m_palette.divider));
    divider->Disable(); // takes no focus
    for (wxSizerItem* item : {new wxSizerItem(row, acrossPage()), new wxSizerItem(divider, acrossPage())}) {
        GetSizer()->Add(item);
        GetSizer()->AddSpacer(scaled(6));
    }
    m_commits.push_back(std::move(commit));
}

void eSettingsCategory::addCheckBox(const wxString& label, bool* value) {
    auto* box = new SettingsCheckBox(this, m_palette, *value);
    addRow(createLabel(label, m_palette.text), box, false, [=] { *value = box->isChecked(); });
}

// Any value but 0 shows as checked, and `commit` writes 1 or 0. A 2 thus comes back as 1, even if
// the box was not touched.
void eSettingsCategory::addCheckBox(const wxString& label, int* value) {
    auto* box = new SettingsCheckBox(this, m_palette, *value != 0);
    addRow(createLabel(label, m_palette.text), box, false, [=] { *value = box->isChecked(); });
}

void eSettingsCategory::addChoice(const wxString& label, const ePropertyEnumList& items, int* value,
                                  bool stacked) {
    wxArrayString labels;
    int selected = wxNOT_FOUND;
    for (const ePropertyEnumItem& item : items) {
        // The size before the label is added is the index of this item. With the values 10, 20, 30
        // and a present value of 20, `selected` becomes 1. If two items share the value, the later
        // one is selected.
        if (item.value == *value) selected = static_cast<int>(labels.size());
        labels.Add(item.label);
    }
    auto* choice = new SettingsChoice(this, m_palette, labels, selected);
    // The function copies `items` itself, not the reference, as it runs after this method has
    // returned.
    addRow(createLabel(label, m_palette.text), choice, stacked, [=] {
        if (choice->GetSelection() != wxNOT_FOUND) *value = items[choice->GetSelection()].value;
    });
}

void eSettingsCategory::addColour(const wxString& label, Rgb* value) {
    auto* button = new SettingsColourButton(this, m_palette, *value);
    addRow(createLabel(label, m_palette.text), button, false, [=] { *value = button->colour(); });
}

void eSettingsCategory::addDirectory(const wxString& label, wxString* value) {
    auto* picker = new SettingsDirectoryPicker(this, m_palette, *value, label);
    addRow(createLabel(label, m_palette.text), picker, true, [=] { *value = picker->path(); });
}

void eSettingsCategory::addNumber(const wxString& label, int* value, int min, int max, int step) {
    auto* number = new SettingsSpinCtrl(this, m_palette, *value, min, max, step);
    // Remembered apart from the rows, because only numbers can be refused by `findInvalid`.
    m_numbers.push_back(number);
    addRow(createLabel(label, m_palette.text), number, false, [=] { *value = *number->value(); });
}

SettingsSpinCtrl* eSettingsCategory::findInvalid() {
    SettingsSpinCtrl* first = nullptr;
    for (SettingsSpinCtrl* number : m_numbers)
        if (!number->validateNumber() && !first) first = number;
    return first;
}

void eSettingsCategory::commit() {
    // Runs in the order of the rows, so of two rows with the same variable the later one wins.
    for (const auto& commitRow : m_commits)
        commitRow();
}
