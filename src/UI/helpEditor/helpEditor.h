#pragma once

#include "Application/help/helpDrafts.h"

#include <wx/dialog.h>
#include <wx/timer.h>

class DescriptionGrid;
class HelpPage;
class HelpTree;
class MarkupText;
class wxTextCtrl;
struct ChildTool;

/// Where the help is written: all items on the left, the selected one's body and rows in the middle, and its
/// page on the right.
///
/// Every key goes into the item's draft at once, whatever is selected next. A draft ends only by being saved
/// or reverted, and the editor does not close while one is left.
class eHelpEditor : public wxDialog {
public:
    eHelpEditor(wxWindow* parent, const std::optional<HelpTopic>& selected);

    HelpTree& tree() const { return *m_tree; }
    MarkupText& body() const { return *m_body; }
    DescriptionGrid& grid() const { return *m_grid; }
    HelpPage& preview() const { return *m_preview; }

private:
    void layOut(wxSizer* toolRow);
    void populateTree();
    void loadSelectedItem();
    void onEdited();
    void refreshPreview();
    void onKey(wxKeyEvent& event);
    void onClose(wxCloseEvent& event);

    void saveSelected();
    /// Asks first. False when a draft is left.
    bool saveChanges();
    /// Shows what became of these drafts.
    void afterSaving(const std::vector<HelpTopic>& topics, const Result<void>& saved);
    void revertSelected();
    void revertAll();

    // The tools, in helpEditorTools.cpp
    wxSizer* buildToolBar();
    std::vector<ChildTool> tools();
    void onInsertImage();
    void onRemoveDeadItems();
    void onUpgradeHelp();
    void copyLinkTo(const std::optional<HelpTopic>& topic);

    HelpFiles m_files;
    HelpDrafts m_drafts{m_files};
    std::optional<HelpTopic> m_topic; ///< whose texts the controls hold
    /// The same, with the caret, when the mouse went down in the tree. A press selects, also where it begins
    /// to drag a link into the item that is being written.
    struct {
        std::optional<HelpTopic> topic;
        int caret = 0;
    } m_beforePress;
    wxTimer m_previewTimer{this};

    HelpTree* m_tree;
    MarkupText* m_body;
    DescriptionGrid* m_grid;
    wxTextCtrl* m_tableText;
    wxWindow* m_symbols;
    HelpPage* m_preview;
};
