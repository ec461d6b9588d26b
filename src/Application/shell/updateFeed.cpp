/*
 * Turns a downloaded feed into the releases worth offering. The raw bytes are checked first, then
 * the XML is parsed and each release is read strictly; a single fault drops the whole feed. What
 * passes is compared with the running build and with the builds the user ignores. The result tells
 * a missing feed, a faulty one and one without news apart.
 */
#include "Application/shell/updateFeed.h"

#include "Foundation/helpers/xmlHelpers.h"

#include <wx/log.h>
#include <wx/uri.h>
#include <wx/xml/xml.h>

#include <algorithm>

namespace {

using namespace std::string_view_literals;

/// The text of the one child of this name; empty when there are none or several, or it holds elements.
wxString readFeedChildText(const wxXmlNode& release, const char* name) {
    wxString text;
    int count = 0;
    for (const wxXmlNode& child : XmlChildren(&release, name)) {
        // An empty text is refusal enough: as a build it does not convert, as a version it does
        // not match the number, and as an address it has no scheme.
        if (++count > 1) return {};
        for (const wxXmlNode* inner = child.GetChildren(); inner; inner = inner->GetNext())
            if (inner->GetType() == wxXML_ELEMENT_NODE) return {};
        text = child.GetNodeContent().Strip(wxString::both);
    }
    return text;
}

// The limit itself is allowed: ' ' lets blanks pass, ' ' + 1 refuses them too.
bool hasCharacterBelow(const wxString& text, int limit) {
    return std::any_of(text.begin(), text.end(), [=](wxUniChar character) { return character < limit; });
}

// Build 3076 needs "3.076", alone or followed by a blank and more words; 3005 needs "3.005", so
// "3.5" fails.
bool isVersionOf(const wxString& version, long build) {
    const wxString number = wxString::Format("%ld.%03ld", build / 1000, build % 1000);
    return version.length() <= 80 && version.BeforeFirst(' ') == number && !hasCharacterBelow(version, ' ');
}

// The scheme is compared without regard to case. A user part before the host is refused.
bool isDownloadPage(const wxString& url) {
    if (url.length() > 2048 || hasCharacterBelow(url, ' ' + 1) || url.Contains("\\")) return false;
    const wxURI parts(url);
    return parts.GetScheme().IsSameAs("https", false) && !parts.GetServer().empty() && !parts.HasUserInfo();
}

std::optional<UpdateRelease> readRelease(const wxXmlNode& element) {
    UpdateRelease release{.channel = element.GetAttribute("channel"),
                          .version = readFeedChildText(element, "version"),
                          .url = readFeedChildText(element, "url")};
    const wxString build = readFeedChildText(element, "build");
    // The order matters: the digits are tested first because ToCLong alone would also take a sign,
    // and ToCLong fills in release.build, which the tests after it read.
    const bool isSound =
        element.GetName() == "release" && (release.isMaster() || release.channel == "beta") &&
        build.find_first_not_of("0123456789") == wxString::npos && build.ToCLong(&release.build) &&
        release.build > 0 && isVersionOf(release.version, release.build) && isDownloadPage(release.url);
    return isSound ? std::optional(release) : std::nullopt;
}

} // namespace

std::optional<std::vector<UpdateRelease>> parseUpdateFeed(std::string_view feed) {
    const std::span bytes(reinterpret_cast<const std::uint8_t*>(feed.data()), feed.size());
    if (feed.size() > largestUpdateFeed) return std::nullopt;
    // The sv suffix keeps "\0" as one character. As a plain literal it would become an empty view,
    // which is found in every feed, and so each would be refused.
    for (const std::string_view forbidden : {"\0"sv, "<!DOCTYPE"sv, "<!ENTITY"sv})
        if (feed.find(forbidden) != feed.npos) return std::nullopt;

    // Silences wxWidgets' log messages until the function returns; the caller learns of a fault
    // from the result.
    const wxLogNull quiet;
    wxXmlDocument document;
    if (!parseXml(bytes, document)) return std::nullopt;
    const wxXmlNode& root = *document.GetRoot();
    if (root.GetName() != "updates" || root.GetAttribute("formatVersion") != "1" ||
        root.GetAttribute("product") != "QOR_NEROX_V3")
        return std::nullopt;

    std::vector<UpdateRelease> releases;
    for (const wxXmlNode* node = root.GetChildren(); node; node = node->GetNext()) {
        if (node->GetType() != wxXML_ELEMENT_NODE) continue;
        const auto release = readRelease(*node);
        // Text and comments between the releases are skipped above, but an unknown element or a
        // second release of a channel ends the reading.
        if (!release || std::ranges::count(releases, release->channel, &UpdateRelease::channel))
            return std::nullopt;
        // Puts master first whatever the order in the feed.
        releases.insert(release->isMaster() ? releases.begin() : releases.end(), *release);
    }
    // An empty list is a valid feed without releases, and leads to noneNewer rather than
    // invalidFeed.
    return releases;
}

UpdateOffer evaluateUpdateFeed(std::string_view feed, long runningBuild,
                               const std::function<bool(long build)>& isIgnored) {
    // Has to come before the parsing, which would call an empty feed invalid.
    if (feed.empty()) return {UpdateCheckResult::notDownloaded};
    const auto releases = parseUpdateFeed(feed);
    if (!releases) return {UpdateCheckResult::invalidFeed};
    std::vector<UpdateRelease> newer;
    // Master comes first in the list, so when master and beta both carry 3076, the offer has the
    // master release and drops the beta.
    for (const UpdateRelease& release : *releases)
        if (release.build > runningBuild && !isIgnored(release.build) &&
            !std::ranges::count(newer, release.build, &UpdateRelease::build))
            newer.push_back(release);
    return {newer.empty() ? UpdateCheckResult::noneNewer : UpdateCheckResult::newerFound, newer};
}

// The build is part of the key, so ignoring 3076 does not silence 3077.
wxString ignoredBuildKey(long build) {
    return wxString::Format("/SoftwareUpdates/QOR_NEROX_V3/Ignored/%ld", build);
}
