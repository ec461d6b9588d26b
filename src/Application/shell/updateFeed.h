#pragma once

#include <wx/string.h>

#include <functional>
#include <optional>
#include <string_view>
#include <vector>

/// The document by which the maker tells of newer clients.
///
///     updates formatVersion="1" product="QOR_NEROX_V3"
///         release channel="master" or "beta"      at most one of each
///             build      3076
///             version    3.076, and after a blank any words
///             url        of the download page
///
/// It comes from outside, so one fault refuses all of it: a document type, an unknown element beside the
/// releases, a version that is not the build's, an address that is not plainly https.
inline constexpr std::size_t largestUpdateFeed = 65536;

struct UpdateRelease {
    long build = 0;
    wxString channel;
    wxString version;
    wxString url;

    bool isMaster() const { return channel == "master"; }
};

/// The releases, master first; nothing for a faulty feed.
std::optional<std::vector<UpdateRelease>> parseUpdateFeed(std::string_view feed);

enum class UpdateCheckResult { newerFound, noneNewer, notDownloaded, invalidFeed };

struct UpdateOffer {
    UpdateCheckResult result;
    std::vector<UpdateRelease> releases = {};
};

/// What a downloaded feed offers to a client of this build: each newer build once, unless it is ignored.
UpdateOffer evaluateUpdateFeed(std::string_view feed, long runningBuild,
                               const std::function<bool(long build)>& isIgnored);

/// Names the stored value which says that the user wants to hear no more of a build.
wxString ignoredBuildKey(long build);
