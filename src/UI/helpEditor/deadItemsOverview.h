#pragma once

#include "Application/help/deadHelpItems.h"
#include "Application/help/helpDrafts.h"
#include "Application/help/helpEntries.h"

#include <wx/dialog.h>

class HelpTree;
class wxCheckListBox;
class wxTextCtrl;

/// Lists the dead items that may hold a writer's work, and lets him carry their texts over to living ones.
///
/// OK saves those texts, and only when all are saved deletes the ticked items and all that were never edited.
class eHelpDeadItemsOverview : public wxDialog {
public:
    eHelpDeadItemsOverview(wxWindow* parent, HelpFiles& files, const std::vector<eHelpDeadItem>& dead,
                           const HelpEntries& living);

private:
    wxSizer* createDeadColumn();
    wxSizer* createLivingColumn();
    void tickAll(bool ticked);
    void showDeadText();
    void showLivingText();
    void onLivingTextChanged();
    void carryOver();
    std::vector<eHelpDeadItem> tickedItems() const;
    wxString summary() const;
    void onOk();

    HelpFiles& m_files;
    HelpDrafts m_drafts{m_files};
    std::vector<eHelpDeadItem> m_edited; ///< one for each row of the list
    std::vector<eHelpDeadItem> m_neverEdited;

    wxCheckListBox* m_list = nullptr;
    wxTextCtrl* m_deadText = nullptr;
    HelpTree* m_tree = nullptr;
    wxTextCtrl* m_livingText = nullptr;
};
