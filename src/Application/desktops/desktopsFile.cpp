/*
 * Translates between a `desktops` XML document and the SavedDesktops structure. Reading is
 * lenient: only a wrong root element makes it fail, while numbers that are missing, malformed or
 * out of range are replaced, limited or skipped one by one. The tabs are read before the windows,
 * because their number decides which desktop entries are valid. Writing builds the same elements
 * afresh, and pads the tabs and graph pages to a fixed least number with the true count beside
 * them. Windows, tabs, pages and groups share the small number helpers at the top.
 */
#include "Application/desktops/desktopsFile.h"

#include "Application/liveData/channelIds.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <algorithm>
#include <cwchar>
#include <limits>

namespace {

constexpr int fewestTabs = 19, fewestPages = 12; ///< a file holds at least so many names
// Windows after these are not read, which bounds the work and memory that a file can demand. The
// limits on channels and name length below do the same.
constexpr int maxWindows = 1000;
constexpr int maxGroupChannels = 1000;
constexpr size_t maxNameLength = 200;

// Limits instead of wrapping: 3000000000 becomes 2147483647.
int toInt(long long number) {
    return static_cast<int>(
        std::clamp<long long>(number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

/// The number that a text begins with, or `otherwise`.
int leadingNumber(const wxString& text, int otherwise) {
    const wchar_t* start = text.wc_str();
    wchar_t* end = nullptr;
    // Takes "12.5" as 12 and "-8px" as -8. `end` stays at `start` when there is no digit to read,
    // as in an empty or missing attribute, and that tells it from a real 0.
    const long long number = std::wcstoll(start, &end, 10);
    return end == start ? otherwise : toInt(number);
}

int leadingNumber(const wxXmlNode& node, const wxString& attribute, int otherwise) {
    return leadingNumber(node.GetAttribute(attribute), otherwise);
}

// Stricter than `leadingNumber`: the whole text must be a number, so "12px" gives none, as does a
// missing attribute. Callers can thus tell a missing value from 0.
std::optional<int> wholeNumber(const wxXmlNode& node, const wxString& attribute) {
    long long number = 0;
    if (!node.GetAttribute(attribute).ToLongLong(&number)) return {};
    return toInt(number);
}

/// Calls `take(index, text)` for every attribute "ed0", "ed1" … below `count`.
template <typename Take>
void forEachWord(const wxXmlNode& node, int count, const Take& take) {
    // Walks the attributes that are there instead of asking for each possible name. Words that the
    // file leaves out are not reported, so the caller has to set their defaults beforehand.
    for (const wxXmlAttribute* attribute = node.GetAttributes(); attribute;
         attribute = attribute->GetNext()) {
        wxString number;
        unsigned long index = 0;
        // A name such as "edge" fails the number conversion, and "ed192" is past the end for a
        // count of 192; both are passed over.
        if (attribute->GetName().StartsWith("ed", &number) && number.ToULong(&index) &&
            index < static_cast<unsigned long>(count))
            take(static_cast<int>(index), attribute->GetValue());
    }
}

wxString wordName(int index) {
    return wxString::Format("ed%d", index);
}

eScreenInfo readScreen(const wxXmlNode& root) {
    const auto size = [&](const char* name) { return wholeNumber(root, name).value_or(0); };
    const eScreenInfo screen{size("screenWidth"), size("screenHeight"), size("workspaceWidth"),
                             size("workspaceHeight")};
    // One missing or non-positive size makes the whole screen unknown, so that no scale is worked
    // out from half the sizes.
    return DesktopLayout::screenInfoValid(screen) ? screen : eScreenInfo{};
}

void writeScreen(wxXmlNode* root, const eScreenInfo& screen) {
    // An unknown screen leaves no attributes, which `readScreen` turns back into all zeros.
    if (!DesktopLayout::screenInfoValid(screen)) return;
    addNumber(root, "screenWidth", screen.screenWidth);
    addNumber(root, "screenHeight", screen.screenHeight);
    addNumber(root, "workspaceWidth", screen.workspaceWidth);
    addNumber(root, "workspaceHeight", screen.workspaceHeight);
}

/// The attributes of a rectangle.
using PlaceNames = std::array<const char*, 4>;
// The order is x, y, width, height; `readPlace` and `writePlace` go by position.
constexpr PlaceNames placeNames{"posX", "posY", "w", "h"};
constexpr PlaceNames restoredNames{"restoredX", "restoredY", "restoredW", "restoredH"};

PixelRect readPlace(const wxXmlNode& node, const PlaceNames& names) {
    // A missing size becomes 400 × 100. Since `bounded` has the last word, a place from a file is
    // at least one pixel wide and high: a width of "0" gives 1.
    return DesktopLayout::bounded({leadingNumber(node, names[0], 0), leadingNumber(node, names[1], 0),
                                   leadingNumber(node, names[2], 400), leadingNumber(node, names[3], 100)});
}

void writePlace(wxXmlNode* node, const PlaceNames& names, const PixelRect& place) {
    addNumber(node, names[0], place.x);
    addNumber(node, names[1], place.y);
    addNumber(node, names[2], place.width);
    addNumber(node, names[3], place.height);
}

std::vector<eDesktopEntry> readEntries(const wxXmlNode& window, int desktopCount) {
    std::vector<eDesktopEntry> entries;
    for (const wxXmlNode& node : XmlChildren(&window, "desktop")) {
        const int desktop = leadingNumber(node, "id", 0);
        // Of two entries for one desktop the first counts, as a record may hold only one for each.
        // The range check matters because the number later serves as an index into lists by
        // desktop.
        if (desktop < 0 || desktop >= desktopCount ||
            std::ranges::find(entries, desktop, &eDesktopEntry::desktop) != entries.end())
            continue;
        eDesktopEntry& entry = entries.emplace_back();
        entry.desktop = desktop;
        entry.place = readPlace(node, placeNames);
        // The presence of the first name alone decides; the other three then take their defaults
        // if they are missing.
        if (node.HasAttribute(restoredNames[0])) entry.restored = readPlace(node, restoredNames);
        // The words are taken as they stand here. Their valid ranges are known only to the window,
        // which checks them through `within`.
        forEachWord(node, eChildState::wordCount,
                    [&](int index, const wxString& text) { entry.state[index] = leadingNumber(text, 0); });
    }
    return entries;
}

void writeEntries(wxXmlNode* window, const std::vector<eDesktopEntry>& entries) {
    for (const eDesktopEntry& entry : entries) {
        wxXmlNode* node = addXmlChild(window, "desktop");
        addNumber(node, "id", entry.desktop);
        writePlace(node, placeNames, entry.place);
        if (entry.restored) writePlace(node, restoredNames, *entry.restored);
        // Zeros are left out to keep the file small. They come back by themselves, because a new
        // state begins with all words at 0.
        for (int i = 0; i < eChildState::wordCount; ++i)
            if (entry.state[i] != 0) addNumber(node, wordName(i), entry.state[i]);
    }
}

/// The tabs of a `tabs` or `logTabs` element; those without a name are numbered.
std::vector<DesktopTab> readTabs(const wxXmlNode* node, const wxString& prefix, int countWithoutElement) {
    int count = countWithoutElement;
    if (node) {
        // Without a usable count the highest index decides: tabs 0 and 4 make five. An index of
        // `maxDesktops` or more is ignored here, so one odd tab cannot raise the number to the
        // limit.
        count = 1;
        for (const wxXmlNode& tab : XmlChildren(node, "tab")) {
            const int index = wholeNumber(tab, "index").value_or(-1);
            if (index < maxDesktops) count = std::max(count, index + 1);
        }
        // A count in the file goes before the tabs found, and at least one tab remains in any
        // case.
        count = std::clamp(wholeNumber(*node, "count").value_or(count), 1, maxDesktops);
    }
    std::vector<DesktopTab> tabs(count);
    // Names are preset so that tabs which the file skips have one too.
    for (int i = 0; i < count; ++i)
        tabs[i].name = wxString::Format("%s %d", prefix, i + 1);
    for (const wxXmlNode& tab : XmlChildren(node, "tab")) {
        const int index = wholeNumber(tab, "index").value_or(-1);
        // Also passes over the padding that the writers add behind the true count.
        if (index < 0 || index >= count) continue;
        tabs[index].name = tab.GetAttribute("name", tabs[index].name).Left(maxNameLength);
        tabs[index].locked = tab.GetAttribute("locked") == "1";
    }
    return tabs;
}

wxXmlNode* writeTab(wxXmlNode* parent, int index, const wxString& name) {
    wxXmlNode* tab = addXmlChild(parent, "tab");
    addNumber(tab, "index", index);
    tab->AddAttribute("name", name);
    return tab;
}

void writeDesktopTabs(wxXmlNode* root, const std::vector<DesktopTab>& tabs) {
    wxXmlNode* parent = addXmlChild(root, "tabs");
    const int count = static_cast<int>(tabs.size());
    addNumber(parent, "count", count);
    // Three desktops are written as 19 tab elements with a count of 3, so the reader takes only
    // the first three.
    for (int i = 0; i < std::max(count, fewestTabs); ++i) {
        wxXmlNode* tab =
            writeTab(parent, i, i < count ? tabs[i].name : wxString::Format("Desktop %d", i + 1));
        tab->AddAttribute("locked", i < count && tabs[i].locked ? "1" : "0");
    }
}

// Turns numbers outside 0 … `noChannelId` - 1 into `noChannel`, so that no other invalid id gets
// into a page or group.
int channelFromFile(int id) {
    return id >= 0 && id < noChannelId ? id : noChannel;
}

void readPages(const wxXmlNode& root, const ChannelIdOfIndex& channelId, GraphPages& pages) {
    const std::vector<DesktopTab> tabs = readTabs(findXmlChild(&root, "logTabs"), "Graph", fewestPages);
    pages.count = static_cast<int>(tabs.size());
    // Pages past the count are cleared. For the others only the name is set, so their channels
    // stay as they were if the file has no `logGraphWindows`.
    for (int i = 0; i < GraphPages::maxPages; ++i)
        if (i >= pages.count)
            pages.pages[i] = {wxString(), GraphPages::emptyChannels};
        else
            pages.pages[i].name = tabs[i].name;

    int page = 0;
    for (const wxXmlNode& node : XmlChildren(findXmlChild(&root, "logGraphWindows"), "logGraphWindow")) {
        // The position among the elements is the page number. The loop goes by `maxPages`, not by
        // the count, so padded pages are read as well.
        if (page >= GraphPages::maxPages) break;
        // Without this mark the numbers are indexes instead of ids and go through `channelId`
        // below.
        const bool holdsIds = wholeNumber(node, "isGuidBased").value_or(0) == 1;
        GraphPages::Channels& channels = pages.pages[page++].channels;
        // Emptied first, since `forEachWord` reports only the slots that the file names.
        channels = GraphPages::emptyChannels;
        forEachWord(node, static_cast<int>(channels.size()), [&](int slot, const wxString& text) {
            long number = 0;
            if (!text.ToLong(&number)) number = 0;
            const int channel = channelFromFile(toInt(number));
            // An index of 4 asks `channelId` for 5. Its answer is checked again, as it may lie
            // outside the range of ids.
            channels[slot] =
                holdsIds || channel == noChannel ? channel : channelFromFile(channelId(channel + 1));
        });
    }
}

void writePages(wxXmlNode* root, const GraphPages& pages) {
    // With five pages, twelve are written: the last seven get default names and empty channels,
    // and the count says 5.
    const int written = std::max(pages.count, fewestPages);
    wxXmlNode* tabs = addXmlChild(root, "logTabs");
    addNumber(tabs, "count", pages.count);
    for (int i = 0; i < written; ++i)
        writeTab(tabs, i, i < pages.count ? pages.pages[i].name : GraphPages::defaultName(i));

    wxXmlNode* windows = addXmlChild(root, "logGraphWindows");
    for (int i = 0; i < written; ++i) {
        wxXmlNode* window = addXmlChild(windows, "logGraphWindow");
        // Tells `readPages` that the numbers are ids, so it does not convert them.
        window->AddAttribute("isGuidBased", "1");
        // Every slot is written, unlike the words of a desktop entry, because 0 passes as a
        // channel id here and cannot stand for an empty slot.
        const GraphPages::Channels& channels =
            i < pages.count ? pages.pages[i].channels : GraphPages::emptyChannels;
        for (size_t slot = 0; slot < channels.size(); ++slot)
            addNumber(window, wordName(static_cast<int>(slot)), channels[slot]);
    }
}

void readGroups(const wxXmlNode& root, SavedDesktops& desktops) {
    size_t index = 0;
    for (const wxXmlNode& node :
         XmlChildren(findXmlChild(&root, "customLogGroupWindows"), "customLogGroupWindow")) {
        if (index >= desktops.customLogGroups.size()) break;
        // The group exists from here on even if it has no items. Groups that the file does not
        // reach stay without a value.
        std::vector<int>& group = desktops.customLogGroups[index++].emplace();
        for (const wxXmlNode& item : XmlChildren(&node, "item")) {
            const int channel = channelFromFile(wholeNumber(item, "id").value_or(0));
            // Invalid channels are dropped instead of leaving a gap, so later ones move up.
            if (channel != noChannel && group.size() < maxGroupChannels) group.push_back(channel);
        }
    }
}

} // namespace

// Gives none only for a document with another root or no root; damage further down costs just the
// part concerned. `channelId` is needed only for graph pages that hold indexes.
std::optional<SavedDesktops> readDesktops(const wxXmlDocument& document, const ChannelIdOfIndex& channelId) {
    const wxXmlNode* root = document.GetRoot();
    if (!root || root->GetName() != "desktops") return {};

    SavedDesktops desktops;
    desktops.screen = readScreen(*root);
    // Has to come before the windows, whose entries are checked against the number of tabs.
    desktops.tabs = readTabs(findXmlChild(root, "tabs"), "Desktop", fewestTabs);
    const wxXmlNode* windows = findXmlChild(root, "windows");
    // Keeps a file without the element apart from one whose list of windows is empty.
    desktops.hasWindows = windows;
    for (const wxXmlNode& window : XmlChildren(windows, "window")) {
        if (desktops.windows.size() >= maxWindows) break;
        // `keepsSize` is not part of the file and stays false here, so it has to be set before a
        // rescale that should respect it.
        desktops.windows.push_back({window.GetAttribute("name", "unknown"),
                                    window.GetAttribute("pname", "unknown"),
                                    readEntries(window, static_cast<int>(desktops.tabs.size()))});
    }
    readPages(*root, channelId, desktops.pages);
    readGroups(*root, desktops);
    return desktops;
}

wxXmlDocument writeDesktops(const SavedDesktops& desktops) {
    wxXmlDocument document;
    // The document owns the root, and the nodes added below hang from it, so nothing has to be
    // freed here.
    wxXmlNode* const root = addXmlRoot(document, "desktops");
    root->AddAttribute("version", "1.0");
    writeScreen(root, desktops.screen);

    wxXmlNode* windows = addXmlChild(root, "windows");
    for (const SavedWindow& saved : desktops.windows) {
        wxXmlNode* window = addXmlChild(windows, "window");
        window->AddAttribute("name", saved.name);
        window->AddAttribute("pname", saved.key);
        // For information only as far as reading goes: `readEntries` counts the elements itself.
        addNumber(window, "numDesktopEntries", static_cast<int>(saved.entries.size()));
        writeEntries(window, saved.entries);
    }
    writeDesktopTabs(root, desktops.tabs);
    writePages(root, desktops.pages);

    wxXmlNode* groups = addXmlChild(root, "customLogGroupWindows");
    // A group without a value still gets an empty element, because the reader tells groups apart
    // by position. It comes back as an empty group.
    for (const std::optional<std::vector<int>>& group : desktops.customLogGroups) {
        wxXmlNode* node = addXmlChild(groups, "customLogGroupWindow");
        for (const int channel : group.value_or(std::vector<int>()))
            addNumber(addXmlChild(node, "item"), "id", channel);
    }
    return document;
}
