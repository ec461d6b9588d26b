#pragma once

#include "Application/configTree/parameterRule.h"

#include <wx/string.h>

#include <cstdint>
#include <memory>
#include <vector>

/// Which ECUs have an item or a parameter: those with all included features that do not have all excluded
/// ones, of one edition or of both. An empty mask asks for nothing.
struct eFeature {
    std::uint8_t featureIncl = 0;
    std::uint8_t featureExcl = 0;
    bool neroxOnly = false;
    bool vetranoOnly = false;

    bool matches(std::uint8_t ecuFeatures) const;
    /// Whether the edition of this run has it.
    bool isAvailable() const;
};

enum class eTreeNodeKind { paramblock, table, wizard, item, logGroup, group, function };

struct eTreeGroup;

/// One entry of the configuration tree. The tree owns all nodes; they live until the definitions change.
struct eTreeNode : eFeature {
    explicit eTreeNode(eTreeNodeKind kind) : kind(kind) {}
    eTreeNode(const eTreeNode&) = delete;
    eTreeNode& operator=(const eTreeNode&) = delete;
    virtual ~eTreeNode() = default;

    const eTreeNodeKind kind;
    const eTreeGroup* parent = nullptr; ///< null for a top-level item
    wxString name;                      ///< what the explorer shows
    wxString icon;
    wxString helpScope; ///< help file of the top-level item
    wxString path;      ///< id of the node's help in that file

    bool isGroup() const { return kind == eTreeNodeKind::item || kind == eTreeNodeKind::group; }
};

struct eTreeGroup : eTreeNode {
    using eTreeNode::eTreeNode;
    std::vector<std::unique_ptr<eTreeNode>> children;
};

/// A top-level item: one of the main subjects, such as "Fueling".
struct eItem : eTreeGroup {
    eItem() : eTreeGroup(eTreeNodeKind::item) {}
};

/// One row of a parameter page.
struct eParamBlockItem : eFeature {
    wxString name; ///< the row's label, unique in its block
    wxString variable;
    int color = 0; ///< tint of the row, see `eAppSettings::schemeColour`
};

/// The page of what wizards and calibrations remember. The explorer does not show it.
inline constexpr char debugPage[] = "Debug variables";

/// Everything that opens a window: a parameter page, a table, a wizard, a user function or a log group. What
/// does not belong to the node's kind is empty.
struct eParamBlock : eTreeNode {
    using eTreeNode::eTreeNode;

    wxString windowName;     ///< unique within the top-level item
    wxString windowLinkItem; ///< the page links to the window `windowLinkName` of this top-level item
    wxString windowLinkName;
    std::vector<eParamBlockItem> params;
    std::vector<eParamBlockRule> rules;

    wxString variable; ///< the table
    wxString wndClass; ///< what is special about a table's axes, or which wizard it is
    wxString wndParam1;
    wxString wndParam2;
    wxString wndParam3;

    const eParamBlockItem* findParam(const wxString& rowName) const;
};
