#pragma once

#include "Project/files/partialProject.h"

#include <wx/dialog.h>
#include <wx/treelist.h>

#include <vector>

class eUserFunctions;
struct ImportSource;
struct eTreeNode;

/// The configuration tree with check boxes: the user ticks the parameters, tables and user functions that he
/// wants to take from one project to another. It changes no data. Space ticks, Return is OK.
class eExportSelectedDataDialog : public wxDialog {
public:
    /// Offers all that the explorer shows of the open project.
    explicit eExportSelectedDataDialog(wxWindow* parent);
    /// Offers of that only what the file holds, with the names that the functions have there.
    eExportSelectedDataDialog(wxWindow* parent, ImportSource& source);

    /// Ticks what a window of this node edits, and takes the keyboard there; nothing for null.
    void preselect(const eTreeNode* node);

    ProjectSelection selection() const;

private:
    /// A row that the user can take: one variable, table or function.
    struct Leaf {
        wxTreeListItem item;
        ProjectSelection data;
    };

    void build(const wxString& message, const eUserFunctions& functions, const ProjectSelection* offered);
    void onTicked(wxTreeListEvent& event);
    void tick(wxTreeListItem item, wxCheckBoxState state);

    wxTreeListCtrl* m_tree = nullptr;
    std::vector<Leaf> m_leaves;
};
