#pragma once

#include "Application/configTree/helpKeys.h"
#include "Application/configTree/treeNodes.h"
#include "Application/configTree/windowSubject.h"

#include <span>

class eConfigTreeStructure;
class eLogMap;
class eUserFunctions;

/// One entry of the explorer, shown or not.
struct ExplorerRecord {
    enum class Kind {
        heading,     ///< a top-level item, "Log" or "Gauges": opens and closes its branch
        node,        ///< a node of the configuration tree
        tool,        ///< a window with live data
        mathChannels ///< the list of math channels
    };

    wxString label;
    wxString icon;
    Kind kind = Kind::heading;
    int parent = -1;                 ///< index of the entry that holds it; −1 at the top
    const eTreeNode* node = nullptr; ///< of configuration entries, top-level items included
    int function = -1;               ///< of a user function: which one, from 0
    WindowSubject tool;
    HelpTopic help;

    wxString searchLabel;      ///< the label in small letters
    wxString searchParameters; ///< the rows of a parameter page likewise, and what people call the thing
};

/// All entries of the explorer in the order of the tree, each behind the one that holds it. The tree control
/// shows them, or those that a search finds (explorerSearch.h).
class ExplorerRecords {
public:
    /// Without `withConfiguration` only the live data windows are there: the definitions in memory are not
    /// those of the connected ECU.
    void build(const eConfigTreeStructure& tree, const eLogMap& liveMap, bool withConfiguration = true);

    std::span<const ExplorerRecord> all() const { return m_records; }
    const ExplorerRecord& operator[](int index) const { return m_records[index]; }

    /// The labels from the top to the entry, joined by "/". It names the entry for as long as the definitions
    /// have it: remember by it which branches the user has opened.
    wxString pathOf(int index) const;

    /// Labels the user functions as the user named them, "Fn 3 (FAN)". Returns the entries that changed.
    std::vector<int> refreshFunctionLabels(const eUserFunctions& functions);

private:
    std::vector<ExplorerRecord> m_records;
};
