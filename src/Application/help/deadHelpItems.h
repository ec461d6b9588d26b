#pragma once

#include "Application/help/helpTopic.h"
#include "Foundation/helpers/result.h"

#include <span>
#include <vector>

class HelpFiles;
class eConfigTreeStructure;

/// A help item whose node is gone from the configuration tree, or a whole file whose top-level item is.
struct eHelpDeadItem {
    HelpTopic topic;
    wxString name; ///< of the top-level item
    bool isWholeFile = false;
    bool isEdited = true; ///< it may hold a writer's work, as every file may

    wxString label() const;
};

/// Scans the files of a language. What either edition or any ECU reads is alive. Items of a file that have
/// the same id count as one.
std::vector<eHelpDeadItem> collectDeadItems(HelpFiles& files, const eConfigTreeStructure& tree);

/// Stops at the first that cannot be removed. Those that are gone already are no obstacle to a second try.
Result<void> removeDeadItems(HelpFiles& files, std::span<const eHelpDeadItem> entries);
