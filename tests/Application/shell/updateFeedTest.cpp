/*
 * Checks how the text of an update feed becomes a list of offered releases or a single outcome.
 * The helpers build feeds from small pieces, and offerOf turns the result into one string, so a
 * case is just a text and its expected answer. A feed is taken whole or not at all: one bad
 * release also withdraws the good ones beside it.
 */
#include "Application/shell/updateFeed.h"

#include <gtest/gtest.h>

namespace {

std::string release(const std::string& channel, const std::string& build, const std::string& version,
                    const std::string& url = "https://example.org/get") {
    return "<release channel='" + channel + "'><build>" + build + "</build><version>" + version +
           "</version><url>" + url + "</url><notes/></release>";
}

std::string feed(const std::string& releases) {
    return "<updates formatVersion='1' product='QOR_NEROX_V3'><!-- news -->" + releases + "</updates>";
}

/// The offered versions, or the number of the outcome.
wxString offerOf(const std::string& text) {
    // 3075 is the build in use, and the predicate marks 3099 as a build that is not to be offered.
    const UpdateOffer offer = evaluateUpdateFeed(text, 3075, [](long build) { return build == 3099; });
    wxString versions;
    for (const UpdateRelease& each : offer.releases)
        versions += each.channel + " " + each.version + ";";
    return versions.empty() ? wxString(std::to_string(static_cast<int>(offer.result))) : versions;
}

const std::string master = release("master", "3076", "3.076");

TEST(UpdateFeed, OffersEachNewerBuildOnce) {
    // Build 3076 in both channels is offered once, from master. White space around a build number
    // is allowed, and the offers come out by rising build, not in the order of the feed. Outcome 1
    // means that nothing newer is there, 2 that the text is empty.
    const std::pair<std::string, const char*> cases[] = {
        {feed(master + release("beta", "3076", "3.076")), "master 3.076;"},
        {feed(release("beta", "\n 3080 ", "3.080 preview", "HTTPS://a.org:8443/") + master),
         "master 3.076;beta 3.080 preview;"},
        {feed(release("master", "3075", "3.075")), "1"},
        {feed(release("master", "3099", "3.099")), "1"},
        {feed(""), "1"},
        {"", "2"}};
    for (const auto& [text, offer] : cases)
        EXPECT_EQ(offerOf(text), offer) << text;
}

TEST(UpdateFeed, OneFaultRefusesAllOfIt) {
    // Adding the character '\0' puts a real null character into the string, which a literal would
    // cut off. Further down, the same channel with the same build twice is a fault, unlike the
    // same build in two channels.
    std::vector<std::string> feeds = {"<!DOCTYPE updates>" + feed(master),
                                      feed(master) + '\0',
                                      "<updates",
                                      "<updates formatVersion='2' product='QOR_NEROX_V3'/>",
                                      "<updates formatVersion='1'/>",
                                      feed(master + master),
                                      feed(master + "<news/>"),
                                      feed(master + release("Beta", "3080", "3.080"))};
    // The number must be plain digits that fit the type; the one with twenty digits overflows 64
    // bits.
    for (const char* build : {"+3080", "3080.0", "99999999999999999999", "<b/>3080", ""})
        feeds.push_back(feed(master + release("beta", build, "3.080")));
    // Three digits belong after the point, and further words need a space before them, as in the
    // accepted 3.080 preview.
    for (const char* version : {"3.80", "3.080b", "3.080 a\tb"})
        feeds.push_back(feed(master + release("beta", "3080", version)));
    // The last entry closes its element and opens another, which gives the release two addresses.
    for (const char* url : {"http://a.org/", "file:///bin/sh", "https:///x", "https://me@a.org/",
                            "https://a.org/a b", "https://a.org\\x", "https://a.org</url><url>https://b.org"})
        feeds.push_back(feed(master + release("beta", "3080", "3.080", url)));
    for (const std::string& text : feeds)
        EXPECT_EQ(offerOf(text), "3") << text;
}

} // namespace
