#pragma once

#include <wx/string.h>

#include <array>

/// The pages of the log graph. All log graph windows share them: each page has a name and eight strips with
/// a channel for the left and one for the right axis, kept as channel ids, -1 for none.
struct GraphPages {
    static constexpr int maxPages = 20;
    using Channels = std::array<int, 16>;
    struct Page {
        wxString name;
        Channels channels;
    };

    GraphPages();
    static wxString defaultName(int page) { return wxString::Format("Graph %d", page + 1); }
    static constexpr Channels emptyChannels{-1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1};

    int count = 12;
    std::array<Page, maxPages> pages; ///< those from `count` on are empty

    /// Pages are only added behind the others. These three answer whether anything changed.
    bool append(const wxString& name);
    bool remove(int page);
    bool move(int from, int to);
};
