#include "UI/projects/selectionDialog.h"

#include "Application/configTree/configTree.h"
#include "Application/configTree/strategyFilter.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/selectedDataTransfer.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/dialogFitting.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/labelWrapping.h"
#include "UI/framework/treeKeys.h"

#include <wx/button.h>
#include <wx/dataview.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>

namespace {

bool holds(const ProjectSelection& whole, const ProjectSelection& part) {
    return std::ranges::includes(whole.variables, part.variables) &&
           std::ranges::includes(whole.tables, part.tables) &&
           std::ranges::includes(whole.functions, part.functions);
}

ProjectSelection variableNamed(const wxString& name) {
    const eMemoryMapEntry* variable = mainMemoryMap().getVariable(name);
    if (!variable || isDevicePassword(*variable)) return {};
    return {.variables = {variable->name}};
}

/// What a window of the node edits.
ProjectSelection dataOf(const eTreeNode& node) {
    const auto* block = dynamic_cast<const eParamBlock*>(&node);
    if (!block) return {};
    if (node.kind == eTreeNodeKind::table && mainMemoryMap().getTable(block->variable))
        return {.tables = {block->variable}};
    if (node.kind == eTreeNodeKind::function)
        if (const int index = functionIndexFromName(node.name); index >= 0) return {.functions = {index}};
    ProjectSelection data;
    for (const eParamBlockItem& row : block->params)
        if (row.isAvailable()) data.variables.merge(variableNamed(row.variable).variables);
    return data;
}

/// Fills the tree from the configuration tree, and leaves out every branch in which there is nothing to take.
class TreeBuilder {
public:
    using AddLeaf =
        std::function<void(wxTreeListItem branch, const wxString& label, const ProjectSelection& data)>;

    TreeBuilder(wxTreeListCtrl& tree, const eUserFunctions& functions, AddLeaf addLeaf)
        : m_tree(tree), m_functions(functions), m_addLeaf(std::move(addLeaf)) {}

    void addGroup(wxTreeListItem parent, const eTreeGroup& group) {
        if (!group.isAvailable()) return;
        const wxTreeListItem branch = m_tree.AppendItem(parent, group.name);
        for (const auto& child : group.children)
            if (child->isGroup())
                addGroup(branch, static_cast<const eTreeGroup&>(*child));
            else
                addNode(branch, static_cast<const eParamBlock&>(*child));
        dropEmpty(branch);
    }

private:
    void addNode(wxTreeListItem parent, const eParamBlock& node) {
        if (!node.isAvailable()) return;
        if (node.kind == eTreeNodeKind::paramblock) {
            const wxTreeListItem branch = m_tree.AppendItem(parent, node.windowName);
            for (const eParamBlockItem& row : node.params)
                if (row.isAvailable()) m_addLeaf(branch, row.name, variableNamed(row.variable));
            dropEmpty(branch);
        } else if (node.kind == eTreeNodeKind::function) {
            const int index = functionIndexFromName(node.name);
            m_addLeaf(parent, index < 0 ? node.name : m_functions.functionLabel(index), dataOf(node));
        } else {
            m_addLeaf(parent, node.windowName, dataOf(node));
        }
    }

    void dropEmpty(wxTreeListItem branch) {
        if (!m_tree.GetFirstChild(branch).IsOk()) m_tree.DeleteItem(branch);
    }

    wxTreeListCtrl& m_tree;
    const eUserFunctions& m_functions;
    AddLeaf m_addLeaf;
};

} // namespace

eExportSelectedDataDialog::eExportSelectedDataDialog(wxWindow* parent)
    : wxDialog(parent, wxID_ANY, commandTitle(Command::exportSelectedData, "Export selected data"),
               wxDefaultPosition, wxDefaultSize, wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER) {
    build(localizedText(Text::selectDataToExport), eUserFunctions(mainMemoryMap()), nullptr);
}

eExportSelectedDataDialog::eExportSelectedDataDialog(wxWindow* parent, ImportSource& source)
    : wxDialog(parent, wxID_ANY, localizedText(Text::importSelectedData), wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER) {
    build(localizedText(Text::selectDataToImport), eUserFunctions(source.map), &source.content);
}

void eExportSelectedDataDialog::build(const wxString& message, const eUserFunctions& functions,
                                      const ProjectSelection* offered) {
    constexpr int border = 10, width = 460, height = 460;
    auto* explanation = new wxStaticText(this, wxID_ANY, message);
    wrapLabel(*explanation, scaled(width));
    m_tree = new wxTreeListCtrl(this, wxID_ANY, wxDefaultPosition, scaled(wxSize(width, height)),
                                wxTL_3STATE | wxTL_NO_HEADER);
    m_tree->AppendColumn("");

    TreeBuilder builder(
        *m_tree, functions, [&](wxTreeListItem branch, const wxString& label, const ProjectSelection& data) {
            const bool isEmpty = data.variables.empty() && data.tables.empty() && data.functions.empty();
            if (!isEmpty && (!offered || holds(*offered, data)))
                m_leaves.push_back({m_tree->AppendItem(branch, label), data});
        });
    for (const eItem* item : configTree().items())
        if (isStrategyGroupAvailable(item->name)) builder.addGroup(m_tree->GetRootItem(), *item);
    m_tree->Bind(wxEVT_TREELIST_ITEM_CHECKED, &eExportSelectedDataDialog::onTicked, this);
    foldWithArrows(*m_tree);
    Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) {
        const bool isReturn = event.GetKeyCode() == WXK_RETURN || event.GetKeyCode() == WXK_NUMPAD_ENTER;
        if (!isReturn || !m_tree->IsDescendant(FindFocus())) return event.Skip();
        if (FindWindow(wxID_OK)->IsEnabled()) // the list would tick the row instead
            QueueEvent(new wxCommandEvent(wxEVT_BUTTON, wxID_OK));
    });

    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(explanation, 0, wxALL, scaled(border));
    rows->Add(m_tree, 1, wxEXPAND | wxLEFT | wxRIGHT, scaled(border));
    rows->Add(new DialogButtons(*this), 0, wxEXPAND | wxALL, scaled(border));
    FindWindow(wxID_OK)->Disable();
    SetSizer(rows);
    fitFrameToSizer(*this);
}

void eExportSelectedDataDialog::onTicked(wxTreeListEvent& event) {
    tick(event.GetItem(), m_tree->GetCheckedState(event.GetItem()));
}

void eExportSelectedDataDialog::tick(wxTreeListItem item, wxCheckBoxState state) {
    m_tree->CheckItemRecursively(item, state);
    m_tree->UpdateItemParentStateRecursively(item);
    FindWindow(wxID_OK)->Enable(std::ranges::any_of(
        m_leaves, [this](const Leaf& leaf) { return m_tree->GetCheckedState(leaf.item) == wxCHK_CHECKED; }));
}

void eExportSelectedDataDialog::preselect(const eTreeNode* node) {
    if (!node) return;
    const ProjectSelection wanted = dataOf(*node);
    wxTreeListItem first;
    for (const Leaf& leaf : m_leaves) {
        if (!holds(wanted, leaf.data)) continue;
        tick(leaf.item, wxCHK_CHECKED);
        for (wxTreeListItem branch = m_tree->GetItemParent(leaf.item); branch != m_tree->GetRootItem();
             branch = m_tree->GetItemParent(branch))
            m_tree->Expand(branch);
        if (!first.IsOk()) first = leaf.item;
    }
    if (!first.IsOk()) return;
    m_tree->Select(first);
    wxDataViewCtrl& rows = *m_tree->GetDataView();
    rows.SetCurrentItem(rows.GetSelection());
    rows.SetFocus();
    m_tree->EnsureVisible(first);
}

ProjectSelection eExportSelectedDataDialog::selection() const {
    ProjectSelection ticked;
    for (const Leaf& leaf : m_leaves) {
        if (m_tree->GetCheckedState(leaf.item) != wxCHK_CHECKED) continue;
        ticked.variables.insert(leaf.data.variables.begin(), leaf.data.variables.end());
        ticked.tables.insert(leaf.data.tables.begin(), leaf.data.tables.end());
        ticked.functions.insert(leaf.data.functions.begin(), leaf.data.functions.end());
    }
    return ticked;
}
