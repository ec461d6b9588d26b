/*
 * Fills and reorders a fixed array of pages in which `count` parts those in use from the spare
 * ones. Whole pages are shifted, so a name stays with its channels, and bad indexes are refused
 * before anything changes.
 */
#include "Application/desktops/graphPages.h"

#include <algorithm>

GraphPages::GraphPages() {
    for (int i = 0; i < maxPages; ++i) {
        pages[i] = {defaultName(i), emptyChannels};
        pages[i].channels[0] = 1;
        pages[i].channels[1] = 2;
    }
}

bool GraphPages::append(const wxString& name) {
    if (count >= maxPages) return false;
    pages[count++] = {name, emptyChannels};
    return true;
}

bool GraphPages::remove(int page) {
    if (count < 2 || page < 0 || page >= count) return false;
    // Brings the removed page to the last used slot, which is then blanked: removing 1 of four
    // leaves 0 2 3 1.
    std::rotate(pages.begin() + page, pages.begin() + page + 1, pages.begin() + count);
    pages[--count] = {wxString(), emptyChannels};
    return true;
}

bool GraphPages::move(int from, int to) {
    if (from == to || from < 0 || to < 0 || from >= count || to >= count) return false;
    const auto place = [&](int page) { return pages.begin() + page; };
    // Pages in between keep their order: moving 1 to 3 turns 0 1 2 3 into 0 2 3 1.
    if (from < to)
        std::rotate(place(from), place(from + 1), place(to + 1));
    else
        std::rotate(place(to), place(from), place(from + 1));
    return true;
}
