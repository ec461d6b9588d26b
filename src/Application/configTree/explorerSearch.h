#pragma once

#include "Application/configTree/explorerRecords.h"

/// What the explorer shows for a search text.
struct ExplorerView {
    std::vector<int> shown;    ///< entries, each behind the one that holds it
    std::vector<int> expanded; ///< those to open so that the best matches are seen, outermost first
    int selected = -1;         ///< the best match; −1 when nothing is shown
};

/// Finds entries by the words of a text, in labels, in the labels above them and in the rows of parameter
/// pages.
///
/// Every word scores once on the way from the top to the entry, where it first occurs: 10 as a whole label, 5
/// as a part of one; 14 and 7 when the label stands as deep as the word stands in the text, so that "fuel
/// table" prefers tables below "Fueling". A setting whose label holds the whole text counts as in place,
/// wherever it is. A word that only the rows of a page have scores 4 for the page, and 10 when the whole text
/// is one of them.
///
/// Shown is what scores, with all that it holds and with the entries above it. Selected is the entry with
/// most of the words, then the one with the highest score; among equals a setting comes before a gauge, one
/// whose label holds the whole text ("Idle target") before a branch whose way does ("Idle", "Target"), and
/// what is nearer to the top before the rest. Without words everything is shown, and the first entry
/// selected.
ExplorerView searchExplorer(const ExplorerRecords& records, const wxString& text);
