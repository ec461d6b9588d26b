#pragma once

#include "Application/configTree/helpKeys.h"

#include <wx/string.h>

#include <optional>

struct eTreeNode;

inline constexpr char miscElementsScope[] = "MiscElements"; ///< windows with live data, and the footer
inline constexpr char generalHelpScope[] = "GeneralHelp";
inline constexpr char introductionItem[] = "introduction"; ///< of the general help: its home page
inline constexpr char pinoutItem[] = "pinout";

HelpTopic helpTopicOf(const eTreeNode& node);
HelpTopic miscHelpTopic(const wxString& itemId);
HelpTopic generalHelpTopic(const wxString& itemId);

/// What a link "help://scope/item" says. The item may hold further slashes.
struct HelpAddress {
    wxString scope;
    wxString itemId;

    /// None for any other kind of target.
    static std::optional<HelpAddress> parse(const wxString& target);
    /// The same in both editions, also where each has a file of its own.
    static HelpAddress of(const HelpTopic& topic);

    /// The markup of a link that shows the title of what it leads to.
    wxString automaticLink() const { return "[Auto](help://" + scope + "/" + itemId + ")"; }
};
