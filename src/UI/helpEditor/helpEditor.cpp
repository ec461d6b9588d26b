/*
 * Edits help texts in a modal dialog: a tree of topics, the body and description table of the
 * selected one, and a preview. Edits go into drafts at once, and the preview follows after a pause
 * in typing; the files change on saving. Selecting, saving and reverting first close an open table
 * cell, so that its text reaches the draft of the right topic. Stars in the tree follow the
 * drafts, while the mark icons are read anew from the files after saving.
 */
#include "UI/helpEditor/helpEditor.h"

#include "Application/help/helpDatabase.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/messageBoxes.h"
#include "UI/help/helpPage.h"
#include "UI/help/helpTree.h"
#include "UI/helpEditor/confirmStep.h"
#include "UI/helpEditor/descriptionGrid.h"
#include "UI/helpEditor/markupText.h"

#include <wx/listctrl.h>
#include <wx/sizer.h>
#include <wx/textctrl.h>
#include <wx/wupdlock.h>

namespace {

// Each change starts the wait again, so the preview is not rendered for every key.
constexpr int typingPause = 350; ///< milliseconds without a change, after which the preview follows

/// First and last of each run; the three that texts about engines need most come first.
constexpr std::pair<wchar_t, wchar_t> symbols[] = {
    {L'°', L'°'}, {L'λ', L'λ'}, {L'Ω', L'Ω'}, {L'α', L'ω'}, {L'Α', L'Ω'}};

/// Offers the degree sign and the Greek letters. It is a pane of the help editor, since a window of its own
/// would get no input beside a modal dialog.
class SymbolList : public wxListCtrl {
public:
    /// `insert` gets the character reference of each symbol that the writer activates.
    SymbolList(wxWindow* editor, std::function<void(const wxString&)> insert)
        : wxListCtrl(editor, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLC_REPORT | wxLC_SINGLE_SEL) {
        AppendColumn("Symbols", wxLIST_FORMAT_LEFT, scaled(80));
        // The code of each symbol is kept as item data, from which the reference is made later.
        // Symbols that stand alone at the top appear again within their alphabet.
        for (const auto& [first, last] : symbols)
            for (wchar_t code = first; code <= last; ++code)
                SetItemData(InsertItem(GetItemCount(), wxString(code)), code);
        Bind(wxEVT_LIST_ITEM_ACTIVATED, [this, insert](wxListEvent& event) {
            // Written in hexadecimal: λ has the code 3bb and is inserted as "&#x3bb;".
            insert(wxString::Format("&#x%lx;", static_cast<unsigned long>(GetItemData(event.GetIndex()))));
        });
    }
};

} // namespace

eHelpEditor::eHelpEditor(wxWindow* parent, const std::optional<HelpTopic>& selected)
    : wxDialog(parent, wxID_ANY, "Help Editor", wxDefaultPosition, scaled(wxSize(884, 635)),
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER | wxMAXIMIZE_BOX),
      m_files(helpDatabase().files().folders()), m_tree(new HelpTree(this, true)),
      m_body(new MarkupText(this)), m_grid(new DescriptionGrid(this)),
      m_tableText(new wxTextCtrl(this, wxID_ANY, wxString(), wxDefaultPosition, scaled(wxSize(100, 100)),
                                 wxTE_MULTILINE | wxTE_READONLY)),
      m_symbols(new SymbolList(this, [this](const wxString& text) { m_body->insertText(text); })),
      m_preview(new HelpPage(this)) {
    layOut(buildToolBar());
    Maximize();

    m_tree->onSelected = [this] { loadSelectedItem(); };
    m_tree->Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent& event) {
        // The press may select another item and load it. The topic and the caret are noted before
        // that, while they still belong to the item being written; Skip then lets the tree handle
        // the press.
        m_beforePress = {m_topic, m_body->GetCurrentPos()};
        event.Skip();
    });
    m_tree->Bind(wxEVT_TREE_BEGIN_DRAG,
                 [this](wxTreeEvent& event) { copyLinkTo(m_tree->topicOf(event.GetItem())); });
    // Body and table share one handler, which stores both each time.
    m_body->onChanged = m_grid->onChanged = [this] { onEdited(); };
    Bind(wxEVT_TIMER, [this](wxTimerEvent&) { refreshPreview(); });
    Bind(wxEVT_CHAR_HOOK, &eHelpEditor::onKey, this);
    Bind(wxEVT_CLOSE_WINDOW, &eHelpEditor::onClose, this);

    populateTree();
    // Comes after the handler is set and the tree is filled, so that selecting the topic also
    // loads it.
    if (selected) m_tree->selectTopic(*selected);
    m_tree->SetFocus();
}

void eHelpEditor::layOut(wxSizer* toolRow) {
    const auto add = [](wxSizer* sizer, wxWindow* window, int proportion) {
        window->SetMinSize(scaled(wxSize(100, 100)));
        sizer->Add(window, wxSizerFlags(proportion).Expand().Border(wxALL, scaled(5)));
    };
    auto* const texts = new wxBoxSizer(wxVERTICAL);
    add(texts, m_body, 1);
    add(texts, m_grid, 1);
    add(texts, m_tableText, 0);
    auto* const columns = new wxBoxSizer(wxHORIZONTAL);
    add(columns, m_tree, 2);
    columns->Add(texts, wxSizerFlags(3).Expand());
    add(columns, m_symbols, 0);
    m_symbols->Hide();
    add(columns, m_preview, 3);
    auto* const all = new wxBoxSizer(wxVERTICAL);
    all->Add(toolRow);
    all->Add(columns, wxSizerFlags(1).Expand());
    SetSizer(all);
}

void eHelpEditor::populateTree() {
    m_tree->fill(editorEntries(m_files, helpDatabase().subjects()));
    // Filling the tree does not report a selection, so the item is loaded here.
    loadSelectedItem();
}

void eHelpEditor::loadSelectedItem() {
    // Must come before m_topic changes: closing the cell can call onEdited, which would otherwise
    // store the old item's rows under the new topic.
    m_grid->finishEditing();
    m_topic = m_tree->selectedTopic();
    const HelpItemTexts texts = m_topic ? m_drafts.texts(*m_topic) : HelpItemTexts();
    m_body->load(texts.body);
    m_body->Enable(m_topic.has_value());
    // Shows the rows of the draft but compares them with the stored ones, so unsaved descriptions
    // are still yellow when the writer returns to an item.
    m_grid->show(texts.rows, m_topic ? m_drafts.stored(*m_topic).rows : HelpRows());
    // An item without rows has no table to fill in; the layout that follows gives its room to the
    // body.
    m_grid->Show(!texts.rows.empty());
    Layout();
    refreshPreview();
    // refreshPreview keeps the scroll position, which suits typing but not a newly loaded item, so
    // the page is moved to its top here.
    m_preview->Scroll(0, 0);
}

void eHelpEditor::onEdited() {
    if (!m_topic) return;
    m_drafts.setBody(*m_topic, m_body->GetText());
    m_drafts.setRows(*m_topic, m_grid->rows());
    // A text typed back to what is stored no longer counts as changed and loses its star.
    m_tree->markChanged(*m_topic, m_drafts.isChanged(*m_topic));
    m_previewTimer.StartOnce(typingPause);
}

void eHelpEditor::refreshPreview() {
    // Drops a waiting refresh, which would render the same page a second time.
    m_previewTimer.Stop();
    const HelpItemTexts texts = m_topic ? m_drafts.texts(*m_topic) : HelpItemTexts();
    // With rows, the table is built from the draft, so it shows descriptions not yet saved;
    // without rows, the generated text of the item is used.
    const wxString table = texts.rows.empty()
                               ? texts.generated
                               : buildDescriptionTable(texts.rows, m_files.folders().language());
    m_tableText->ChangeValue(table);
    wxString markup = texts.header + "--" + texts.body;
    // Puts the table where the body has its marker. Without a table the marker is left in the
    // markup.
    if (!table.empty()) markup.Replace(includeMarker(1), table);

    const wxWindowUpdateLocker still(m_preview);
    // Read before SetPage, which starts the new page at the top; the position is restored
    // afterwards.
    const int scrolled = m_preview->GetViewStart().y;
    m_preview->SetPage(HelpPage::render(markup, true));
    m_preview->Scroll(0, scrolled);
}

void eHelpEditor::onKey(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    // The modifiers must match exactly, so Ctrl+Shift+S saves everything and is not also taken for
    // Ctrl+S.
    const bool control = event.GetModifiers() == wxMOD_CONTROL;
    if (key == 'S' && event.GetModifiers() == (wxMOD_CONTROL | wxMOD_SHIFT))
        saveChanges();
    else if (key == 'S' && control)
        saveSelected();
    else if ((key == 'B' || key == 'I') && control && m_topic && !m_grid->IsCellEditControlEnabled())
        m_body->toggleMarker(key == 'B' ? "**" : "__");
    else
        event.Skip();
}

void eHelpEditor::onClose(wxCloseEvent& event) {
    // saveChanges answers false when the writer cancels or saving fails, and then the editor stays
    // open. A close that cannot be vetoed goes through all the same.
    if (!saveChanges() && event.CanVeto())
        event.Veto();
    else
        EndDialog(wxID_CANCEL);
}

void eHelpEditor::saveSelected() {
    m_grid->finishEditing();
    if (!m_topic) return;
    // The save happens while the arguments are evaluated, so afterSaving already sees the new
    // state of the drafts.
    if (m_drafts.isChanged(*m_topic))
        afterSaving({*m_topic}, m_drafts.save(*m_topic));
    else
        showFailure(this, m_drafts.save(*m_topic)); // its mark in the tree stays
}

bool eHelpEditor::saveChanges() {
    m_grid->finishEditing();
    // Taken before saving, because topics that have been saved are no longer changed and their
    // stars could not be found afterwards.
    const std::vector<HelpTopic> changed = m_drafts.getChangedItems();
    if (changed.empty()) return true;
    wxString message = localizedText(Text::itemsWereChanged);
    for (const HelpTopic& topic : changed)
        message += m_tree->labelOf(topic) + "\n";
    if (!confirmStep(this, message, localizedText(Text::changesFound))) return false;
    const auto saved = m_drafts.saveAll();
    afterSaving(changed, saved);
    return static_cast<bool>(saved);
}

void eHelpEditor::afterSaving(const std::vector<HelpTopic>& topics, const Result<void>& saved) {
    // Asks each draft again instead of assuming success: after a failure, topics that are still
    // changed keep their stars.
    for (const HelpTopic& topic : topics)
        m_tree->markChanged(topic, m_drafts.isChanged(topic));
    m_tree->showMarks(editorEntries(m_files, helpDatabase().subjects()));
    // Puts the same rows back with the newly stored ones to compare with, which turns saved
    // descriptions from yellow to green.
    if (m_topic) m_grid->show(m_grid->rows(), m_drafts.stored(*m_topic).rows);
    showFailure(this, saved);
}

void eHelpEditor::revertSelected() {
    // Closing the cell before the revert matters: closed later, it would write its text back into
    // the reverted draft.
    m_grid->finishEditing();
    if (!confirmStep(this, localizedText(Text::askRestoreCurrentFile),
                     localizedText(Text::restoreCurrentFile)))
        return;
    if (!m_topic) return;
    m_drafts.revert(*m_topic);
    m_tree->markChanged(*m_topic, false);
    // Loads body, table and preview again, since they still show the discarded texts.
    loadSelectedItem();
}

void eHelpEditor::revertAll() {
    m_grid->finishEditing();
    if (!confirmStep(this, localizedText(Text::askRestoreAllFiles), localizedText(Text::restoreAllFiles)))
        return;
    for (const HelpTopic& topic : m_drafts.getChangedItems()) {
        m_drafts.revert(topic);
        m_tree->markChanged(topic, false);
    }
    // One reload is enough after the loop, as the texts of a single topic are on show.
    loadSelectedItem();
}
