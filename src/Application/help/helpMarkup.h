#pragma once

#include "Application/help/helpTopic.h"

#include <functional>

/// A page of help markup, and how it becomes HTML.
///
///     ##Heading         at the start of a line         --          a rule
///     **bold**  __italic__  `code`  !!red!!            each ends with its line at the latest
///     * item            a list, for as long as lines start so
///     |a|b|             a table whose first row is its header; ^a|b| with a blue header, ||a|b| without
///     [text](help://scope/item)                        the text "Auto" or "auto" asks for the item's title
///     https://…         a link to itself               ![](name.png 300x200)    a picture, centred
///     @@note@@          for writers only               $$          a mark for translators, never shown
///     \*                the character itself
///
/// Nothing is an error: what is not understood stays text, and tags that are open at the end stay open.
struct eHelpItem {
    wxString text;
    bool darkPage = false;
    bool passHtml = true;      ///< HTML in the text takes effect
    bool showInternal = false; ///< the writers' notes show, in red
    /// The title of what an automatic link leads to; none keeps the link's text.
    std::function<std::optional<wxString>(const HelpAddress&)> titleOf{};

    wxString toHtml() const;
    /// What stands between the body tags.
    wxString bodyHtml() const;
};

/// Writes every character beyond ASCII as a reference, for readers that assume another encoding.
wxString withCharacterReferences(const wxString& html);

/// Puts `text` in the place of the characters from `from` up to `to`.
struct TextReplacement {
    long from = 0;
    long to = 0;
    wxString text;
};

/// What the tool for a marker such as "**" does to a selection: takes off the markers that stand around it or
/// at its ends, and else puts them around it. Without a selection it writes one marker.
TextReplacement toggleMarkup(const wxString& text, long from, long to, const wxString& marker);
