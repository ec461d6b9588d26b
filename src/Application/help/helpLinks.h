#pragma once

#include "Application/help/helpTopic.h"

#include <string_view>
#include <vector>

/// What stands at an opening bracket of help markup: "[text](target)", or as much of it as there is.
struct ScannedLink {
    std::size_t start = 0;
    std::size_t length = 0; ///< characters read, whether they make a link or not
    wxString text;
    std::optional<wxString> target; ///< ends at ")" or with the line
    bool reachesLineEnd = false;    ///< before the closing bracket

    bool isWellFormed() const { return !text.empty() && target; }
};

ScannedLink scanLink(std::wstring_view markup, std::size_t bracket);

/// The well-formed links of a text, in order.
std::vector<ScannedLink> extractHelpLinks(const wxString& markup);

/// The length of the web address that starts at a position, or 0. A full stop or comma behind it is none of
/// it.
std::size_t webAddressLength(std::wstring_view markup, std::size_t start);

/// Only these targets may go to the browser.
bool isWebAddress(const wxString& target);

/// The item that "&&include(help://scope/item)" in a body puts in the place of the item that says so.
std::optional<HelpAddress> expandHelpIncludes(const wxString& body);
