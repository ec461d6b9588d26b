/*
 * Runs a modal dialog with dead help items on the left and the living tree on the right. Text
 * carried from left to right goes through the living text box into a draft, so nothing is written
 * to the help files before OK. OK asks for confirmation with a summary, saves the drafts and then
 * deletes the ticked items together with those never edited. The columns must be created before
 * the tree is filled, since they create the controls.
 */
#include "UI/helpEditor/deadItemsOverview.h"

#include "Application/help/deadHelpItems.h"
#include "Application/help/helpDrafts.h"
#include "Application/help/helpEntries.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/messageBoxes.h"
#include "UI/help/helpTree.h"
#include "UI/helpEditor/confirmStep.h"

#include <wx/button.h>
#include <wx/checklst.h>
#include <wx/dialog.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

namespace {

wxSizerFlags withBorder(int proportion) {
    return wxSizerFlags(proportion).Expand().Border(wxALL, scaled(5));
}

wxTextCtrl* createText(wxWindow* parent, const wxString& name) {
    return new wxTextCtrl(parent, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize, wxTE_MULTILINE,
                          wxDefaultValidator, name);
}

void addLabelled(wxSizer& column, const wxString& label, wxWindow* control) {
    column.Add(new wxStaticText(control->GetParent(), wxID_ANY, label),
               wxSizerFlags().Border(wxTOP | wxLEFT | wxRIGHT, scaled(5)));
    control->SetMinSize(scaled(wxSize(100, 60)));
    column.Add(control, withBorder(1));
}

class eHelpDeadItemsOverview : public wxDialog {
public:
    eHelpDeadItemsOverview(wxWindow* parent, HelpFiles& files, const std::vector<eHelpDeadItem>& dead,
                           const HelpEntries& living)
        : wxDialog(parent, wxID_ANY, "Dead items overview", wxDefaultPosition, scaled(wxSize(853, 618)),
                   wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
          m_files(files) {
        // Splits the items by whether someone has worked on them. The edited ones get a row to
        // tick; the others appear in the final summary alone.
        for (const eHelpDeadItem& item : dead)
            (item.isEdited ? m_edited : m_neverEdited).push_back(item);

        auto* const columns = new wxBoxSizer(wxHORIZONTAL);
        columns->Add(createDeadColumn(), wxSizerFlags(1).Expand());
        columns->Add(createButton(this, ">>", [this] { carryOver(); }), wxSizerFlags().Centre());
        columns->Add(createLivingColumn(), wxSizerFlags(1).Expand());
        auto* const all = new wxBoxSizer(wxVERTICAL);
        all->Add(columns, withBorder(1));
        all->Add(new DialogButtons(*this),
                 wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, scaled(10)));
        SetSizer(all);

        // Filling does not call onSelected, so the text box stays empty until the user selects an
        // item.
        m_tree->fill(living);
        // The event is not skipped, so the dialog does not close by itself: onOk ends it after
        // everything has succeeded.
        Bind(
            wxEVT_BUTTON, [this](wxCommandEvent&) { onOk(); }, wxID_OK);
    }

private:
    wxSizer* createDeadColumn() {
        auto* const buttons = new wxBoxSizer(wxHORIZONTAL);
        buttons->Add(createButton(this, "Select all", [this] { tickAll(true); }), withBorder(1));
        buttons->Add(createButton(this, "Deselect all", [this] { tickAll(false); }), withBorder(1));
        m_list = new wxCheckListBox(this, wxID_ANY);
        m_list->SetName("listBox");
        // Rows are appended in the order of m_edited and not sorted, so a row number is also an
        // index into that vector.
        for (const eHelpDeadItem& item : m_edited)
            m_list->Append(item.label());
        // This event follows the highlighted row, not the ticks: highlighting shows a text,
        // ticking chooses what is deleted.
        m_list->Bind(wxEVT_LISTBOX, [this](wxCommandEvent&) { showDeadText(); });
        m_deadText = createText(this, "deadText");

        auto* const column = new wxBoxSizer(wxVERTICAL);
        column->Add(buttons, wxSizerFlags().Expand());
        addLabelled(*column, "Found dead items:", m_list);
        addLabelled(*column, "Dead item content:", m_deadText);
        return column;
    }

    wxSizer* createLivingColumn() {
        m_tree = new HelpTree(this, false);
        m_tree->onSelected = [this] { showLivingText(); };
        m_livingText = createText(this, "livingText");
        m_livingText->Bind(wxEVT_TEXT, [this](wxCommandEvent&) { onLivingTextChanged(); });

        auto* const column = new wxBoxSizer(wxVERTICAL);
        // Stands in for the row of buttons on the other side: the height of a button plus its
        // border of 5 above and 5 below, so that both trees of controls start level.
        column->AddSpacer(wxButton::GetDefaultSize(this).y + scaled(10));
        addLabelled(*column, "Current items:", m_tree);
        addLabelled(*column, "Current item content:", m_livingText);
        return column;
    }

    void tickAll(bool ticked) {
        for (unsigned row = 0; row < m_list->GetCount(); ++row)
            m_list->Check(row, ticked);
    }

    void showDeadText() {
        const int row = m_list->GetSelection();
        // An item that stands for a whole file has no single body to show, so its box is left
        // empty.
        const bool hasText = row != wxNOT_FOUND && !m_edited[row].isWholeFile;
        m_deadText->ChangeValue(hasText ? m_drafts.stored(m_edited[row].topic).body : wxString());
    }

    void showLivingText() {
        const auto topic = m_tree->selectedTopic();
        // ChangeValue sends no text event. With SetValue, merely selecting an item would run
        // onLivingTextChanged and store the shown text as a draft.
        m_livingText->ChangeValue(topic ? m_drafts.texts(*topic).body : wxString());
    }

    void onLivingTextChanged() {
        const auto topic = m_tree->selectedTopic();
        // Without a selected topic there is no draft to write to. An empty box is not stored
        // either, so the draft keeps the body it had.
        if (!topic || m_livingText->IsEmpty()) return;
        m_drafts.setBody(*topic, m_livingText->GetValue());
        // Whether the star is shown depends on the draft, so typing a change and undoing it can
        // take the star away again.
        m_tree->markChanged(*topic, m_drafts.isChanged(*topic));
    }

    void carryOver() {
        // SetValue is used for its text event, which passes the text on to the draft of the
        // selected topic. The text is taken from the box, including anything the user has altered
        // there.
        m_livingText->SetValue(m_deadText->GetValue());
        // The item whose text was taken is ticked for deletion; the user can still untick it
        // before OK.
        if (const int row = m_list->GetSelection(); row != wxNOT_FOUND) m_list->Check(row);
    }

    std::vector<eHelpDeadItem> tickedItems() const {
        std::vector<eHelpDeadItem> items;
        for (unsigned row = 0; row < m_edited.size(); ++row)
            if (m_list->IsChecked(row)) items.push_back(m_edited[row]);
        return items;
    }

    wxString summary() const {
        wxString changed, ticked, neverEdited;
        // Labels come from the tree as shown, so a changed topic is listed with its star.
        for (const HelpTopic& topic : m_drafts.getChangedItems())
            changed += m_tree->labelOf(topic) + "\n";
        for (const eHelpDeadItem& item : tickedItems())
            ticked += item.label() + "\n";
        for (const eHelpDeadItem& item : m_neverEdited)
            neverEdited += item.label() + "\n";
        // The headings for changed and for never edited items are left out when their lists are
        // empty.
        return (changed.empty() ? changed : localizedText(Text::itemsWillBeChanged) + changed) +
               localizedText(Text::itemsWillBeDeleted) + ticked +
               (neverEdited.empty() ? neverEdited
                                    : localizedText(Text::uneditedItemsWillBeDeleted) + neverEdited);
    }

    void onOk() {
        if (!confirmStep(this, summary(), localizedText(Text::changesFound))) return;
        // The order protects the texts: each step runs only if the one before succeeded, so a
        // failed save deletes nothing.
        Result<void> done = m_drafts.saveAll();
        if (done) done = removeDeadItems(m_files, tickedItems());
        if (done) done = removeDeadItems(m_files, m_neverEdited);
        // After a failure the dialog stays open with its drafts and ticks, so the user can try
        // again.
        if (!showFailure(this, done)) EndModal(wxID_OK);
    }

    HelpFiles& m_files;
    // Must be declared after m_files, because members are initialized in the order of declaration
    // and the drafts are built from it.
    HelpDrafts m_drafts{m_files};
    std::vector<eHelpDeadItem> m_edited; ///< one for each row of the list
    std::vector<eHelpDeadItem> m_neverEdited;

    wxCheckListBox* m_list = nullptr;
    wxTextCtrl* m_deadText = nullptr;
    HelpTree* m_tree = nullptr;
    wxTextCtrl* m_livingText = nullptr;
};

} // namespace

void reviewDeadItems(wxWindow* parent, HelpFiles& files, const std::vector<eHelpDeadItem>& dead,
                     const HelpEntries& living) {
    eHelpDeadItemsOverview(parent, files, dead, living).ShowModal();
}
