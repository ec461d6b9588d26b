/*
 * Checks how saved desktops are written to XML and read back. Two helpers carry the data: one
 * turns a layout into text, the other loads text and reads a layout from it, so tests can run the
 * full circle, search the text itself or feed in handwritten documents. The handwritten ones cover
 * defaults for what is absent, the conversion of old channel numbers, and limits on numbers and
 * counts. The last tests read the layouts in the source tree and a document with another root.
 */
#include "Application/desktops/desktopsFile.h"

#include "Foundation/helpers/xmlHelpers.h"
#include "support/common/paths.h"

#include <gtest/gtest.h>
#include <wx/sstream.h>

#include <limits>

namespace {

// The lookup answers 100 + index, so a converted channel can be told from one taken over as it
// stands. EXPECT is used because ASSERT needs a function that returns void; value_or then lets the
// test go on with an empty layout when reading failed.
SavedDesktops parse(const wxString& text) {
    wxStringInputStream stream(text);
    wxXmlDocument document;
    EXPECT_TRUE(document.Load(stream)) << text;
    const auto desktops = readDesktops(document, [](int index) { return 100 + index; });
    EXPECT_TRUE(desktops);
    return desktops.value_or(SavedDesktops{});
}

wxString textOf(const SavedDesktops& desktops) {
    wxStringOutputStream stream;
    EXPECT_TRUE(writeXml(writeDesktops(desktops), stream));
    return stream.GetString();
}

} // namespace

TEST(DesktopsFile, EverythingComesBackAsItWasWritten) {
    SavedDesktops desktops;
    desktops.screen = {1920, 1080, 1900, 900};
    // One entry has a restored place and the other has none, so both forms go through the file.
    // The negative x must survive as well.
    eDesktopEntry entry{.desktop = 2, .place = {-4, 22, 300, 200}, .restored = PixelRect{5, 6, 70, 80}};
    entry.state.words.fill(-5);
    entry.state[191] = std::numeric_limits<int>::min();
    desktops.windows = {{"VE table 1", "Fueling", {entry, {.desktop = 0, .place = {1, 2, 3, 4}}}}};
    // The first name needs UTF-8 and escaping of & and <. The empty name must come back empty and
    // not turn into a default such as "Desktop 2".
    desktops.tabs = {{wxString::FromUTF8("Płyn & <gaz>"), true}, {"", false}, {"Log", false}};
    desktops.pages.count = 14;
    // 14 pages are more than the twelve a file holds at least, and page 13 is the last of them.
    // Channel 0 and −1 have to stay distinct.
    desktops.pages.pages[13].channels = {0, -1, 126};
    desktops.customLogGroups[1] = {15, 0, 8192};

    const SavedDesktops read = parse(textOf(desktops));
    EXPECT_EQ(read.screen, desktops.screen);
    // The sizes are asserted before indexing, since an index past the end of a vector is undefined
    // behaviour.
    ASSERT_EQ(read.windows.size(), 1u);
    EXPECT_EQ(read.windows[0].key, "Fueling");
    ASSERT_EQ(read.windows[0].entries.size(), 2u);
    EXPECT_EQ(read.windows[0].entries[0].place, entry.place);
    EXPECT_EQ(read.windows[0].entries[0].state, entry.state);
    EXPECT_EQ(read.windows[0].entries[0].restored, entry.restored);
    EXPECT_FALSE(read.windows[0].entries[1].restored) << "it was not maximized";
    ASSERT_EQ(read.tabs.size(), 3u);
    EXPECT_EQ(read.tabs[0].name, desktops.tabs[0].name);
    EXPECT_TRUE(read.tabs[0].locked);
    EXPECT_EQ(read.tabs[1].name, "");
    EXPECT_EQ(read.pages.count, 14);
    EXPECT_EQ(read.pages.pages[13].channels, desktops.pages.pages[13].channels) << "channel 0 is a channel";
    EXPECT_EQ(*read.customLogGroups[1], *desktops.customLogGroups[1]);
}

TEST(DesktopsFile, HoldsAtLeastNineteenTabsAndTwelvePages) {
    SavedDesktops desktops;
    desktops.tabs = {{"a", true}, {"b", false}, {"c", false}};
    desktops.pages.count = 5;
    const wxString text = textOf(desktops);
    // The count attribute holds the real number, 3, while tab elements are written up to index 18
    // with default names. Reading goes by the count, so the filling does not come back as tabs.
    EXPECT_NE(text.find("<tabs count=\"3\">"), wxString::npos);
    EXPECT_NE(text.find("<tab index=\"18\" name=\"Desktop 19\" locked=\"0\"/>"), wxString::npos);
    EXPECT_EQ(text.find("index=\"19\""), wxString::npos);
    EXPECT_NE(text.find("<tab index=\"11\" name=\"Graph 12\"/>"), wxString::npos);
    EXPECT_EQ(parse(text).tabs.size(), 3u);
    EXPECT_EQ(parse(text).pages.count, 5);
}

TEST(DesktopsFile, MissingPartsGetTheirDefaults) {
    // A bare root element is still a layout: it gives 19 tabs and 12 pages with default names.
    const SavedDesktops empty = parse("<desktops/>");
    EXPECT_FALSE(empty.hasWindows);
    ASSERT_EQ(empty.tabs.size(), 19u);
    EXPECT_EQ(empty.tabs[18].name, "Desktop 19");
    EXPECT_EQ(empty.pages.count, 12);
    EXPECT_EQ(empty.pages.pages[11].name, "Graph 12");
    // Page 11 is the last of the twelve default pages and has channels preset; page 12 lies beyond
    // them and is empty.
    EXPECT_EQ(empty.pages.pages[11].channels[1], 2);
    EXPECT_EQ(empty.pages.pages[12].channels[1], -1);
    EXPECT_FALSE(empty.customLogGroups[0]);

    // Without a count attribute the number of tabs follows from the highest usable index: 4 gives
    // five tabs. Index 20 is outside 0 to 19 and is ignored.
    const SavedDesktops sparse = parse("<desktops><windows><window><desktop/></window></windows>"
                                       "<tabs><tab index='4' name='E'/><tab index='20'/></tabs></desktops>");
    EXPECT_EQ(sparse.windows[0].name, "unknown");
    EXPECT_EQ(sparse.windows[0].entries[0].place, (PixelRect{0, 0, 400, 100}));
    ASSERT_EQ(sparse.tabs.size(), 5u);
    EXPECT_EQ(sparse.tabs[4].name, "E");
}

TEST(DesktopsFile, ChannelsOfOldFilesBecomeIds) {
    // The first page lacks isGuidBased, so its numbers are old ones and the lookup receives the
    // number plus one: 7 gives 100 + 8 = 108. The text x counts as 0 and gives 101, while −1 and
    // an absent attribute stay −1. The second page holds ids already: 7 is kept and 70000 is out
    // of range, so it becomes −1.
    const SavedDesktops desktops = parse("<desktops><logGraphWindows>"
                                         "<logGraphWindow ed0='7' ed1='-1' ed3='x'/>"
                                         "<logGraphWindow isGuidBased='1' ed0='7' ed1='-1' ed2='70000'/>"
                                         "</logGraphWindows></desktops>");
    const auto& old = desktops.pages.pages[0].channels;
    EXPECT_EQ((std::vector<int>{old[0], old[1], old[2], old[3]}), (std::vector<int>{108, -1, -1, 101}));
    const auto& ids = desktops.pages.pages[1].channels;
    EXPECT_EQ((std::vector<int>{ids[0], ids[1], ids[2]}), (std::vector<int>{7, -1, -1}));
}

TEST(DesktopsFile, NumbersFromElsewhereStayWithinBounds) {
    // Of the state attributes, ed192, ed-1 and edx name no word. ed4294967296 is 2 to the power of
    // 32 and would wrap to word 0 in 32 bits, overwriting ed0. The second desktop 0 is dropped in
    // favour of the first, and −1 and 4000000000 are no desktops.
    wxString windows =
        "<window name='a' pname='b'>"
        "<desktop id='0' posX='99999999999999999999' posY='-5000000' w='2000000000' h='60000'"
        " ed0='99999999999' ed191='-7z' ed192='1' ed-1='1' edx='1' ed4294967296='1'/>"
        "<desktop id='0' posX='1'/><desktop id='-1'/><desktop id='19'/><desktop id='4000000000'/>"
        "</window>";
    // With the window above this makes 2001 windows, of which the first 1000 are kept; the items
    // below have the same limit.
    for (int i = 0; i < 2000; ++i)
        windows += "<window/>";
    wxString items;
    for (int i = 0; i < 2000; ++i)
        items += "<item id='5'/>";
    // A single bad value, the height of −1, discards the whole screen information. A tab count of
    // 99999 is cut to 20 and a page count of −3 raised to 1. Tab index 2147483648 is one more than
    // an int can hold.
    const SavedDesktops desktops =
        parse("<desktops screenWidth='1' screenHeight='-1' workspaceWidth='1' workspaceHeight='1'>"
              "<tabs count='99999'><tab index='2147483648' name='no'/></tabs><logTabs count='-3'/><windows>" +
              windows + "</windows><customLogGroupWindows><customLogGroupWindow>" + items +
              "</customLogGroupWindow></customLogGroupWindows></desktops>");

    EXPECT_EQ(desktops.screen, eScreenInfo{});
    EXPECT_EQ(desktops.tabs.size(), 20u);
    EXPECT_EQ(desktops.pages.count, 1);
    EXPECT_EQ(desktops.windows.size(), 1000u);
    EXPECT_EQ(desktops.customLogGroups[0]->size(), 1000u);
    ASSERT_EQ(desktops.windows[0].entries.size(), 2u) << "desktops 0 and 19";
    const eDesktopEntry& entry = desktops.windows[0].entries[0];
    EXPECT_EQ(entry.place.right(), 32767);
    EXPECT_EQ(entry.place.y, -32767);
    // Width and height that are each within bounds could still multiply to a huge area, so the
    // product has its own limit of 67108864 pixels.
    EXPECT_LE(static_cast<long>(entry.place.width) * entry.place.height, 64 << 20);
    EXPECT_EQ(entry.state[0], std::numeric_limits<int>::max());
    // Reading stops at the first character that is no digit, so "-7z" gives −7.
    EXPECT_EQ(entry.state[191], -7);
    // Word 0 is far above the range 0 to 3, so the answer is the fallback 1 and not the nearest
    // bound 3.
    EXPECT_EQ(entry.state.within(0, 0, 3, 1), 1);
}

TEST(DesktopsFile, TheDeliveredDesktopsAreRead) {
    for (const char* edition : {"qornlayout", "qorvlayout"}) {
        // These are the real files of the source tree, so a change to their tabs, windows or pages
        // has to be matched by the values below.
        const wxXmlDocument document(sourceFolder() + "/data/XML/programDefault." + edition);
        const auto desktops = readDesktops(document, {});
        ASSERT_TRUE(desktops);
        EXPECT_EQ(desktops->tabs.size(), 19u);
        EXPECT_EQ(desktops->tabs[6].name, "Dashboard");
        ASSERT_FALSE(desktops->windows.empty());
        EXPECT_EQ(desktops->windows[0].key, "Fueling");
        EXPECT_EQ(desktops->windows[0].entries[1].place, (PixelRect{0, 0, 1145, 436}));
        EXPECT_EQ(desktops->pages.pages[4].name, "Boost");
        EXPECT_EQ(desktops->pages.pages[1].channels[1], 144);
        EXPECT_EQ(desktops->customLogGroups[0]->size(), 5u);
    }
}

TEST(DesktopsFile, OtherDocumentsAreNoLayout) {
    wxStringInputStream stream("<project/>");
    wxXmlDocument document;
    ASSERT_TRUE(document.Load(stream));
    // The document is well-formed, but its root is not a desktops element, so the result is empty
    // instead of a layout full of defaults.
    EXPECT_FALSE(readDesktops(document, {}));
}
