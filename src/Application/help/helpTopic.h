#pragma once

#include <wx/string.h>

#include <optional>

struct eTreeNode;

inline constexpr char miscElementsScope[] = "MiscElements"; ///< windows with live data, and the footer
inline constexpr char generalHelpScope[] = "GeneralHelp";
inline constexpr char introductionItem[] = "introduction"; ///< of the general help: its home page
inline constexpr char pinoutItem[] = "pinout";

/// Names one help item, in whatever language.
struct HelpTopic {
    wxString scopeFile; ///< below the folder of a language, as in "\Fueling.xml"
    wxString itemId;

    bool operator==(const HelpTopic&) const = default;
    bool operator<(const HelpTopic& other) const {
        return scopeFile != other.scopeFile ? scopeFile < other.scopeFile : itemId < other.itemId;
    }
};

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
