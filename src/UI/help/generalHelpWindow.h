#pragma once

#include <wx/frame.h>

class HelpTree;
class eHelpViewer;

/// "General Help": the topics that belong to no setting on the left, and a viewer on the right.
class eCustomHelpWindow : public wxFrame {
public:
    explicit eCustomHelpWindow(wxWindow* parent);

    /// Shows an item of the general help. One that the contents lack changes nothing.
    void selectTopic(const wxString& itemId);

    HelpTree& tree() const { return *m_tree; }
    eHelpViewer& viewer() const { return *m_viewer; }

private:
    void fillTree();

    HelpTree* m_tree;
    eHelpViewer* m_viewer;
};
