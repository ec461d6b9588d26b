#pragma once

#include "Application/desktops/desktopLayout.h"
#include "Application/desktops/graphPages.h"

#include <wx/xml/xml.h>

#include <array>
#include <functional>
#include <optional>
#include <vector>

/// Everything that a layout file holds: each ECU's own desktops, and those that users pass on.
///
///     desktops (version, screenWidth, screenHeight, workspaceWidth, workspaceHeight)
///       windows               window (name, pname, numDesktopEntries)
///                               desktop (id, posX, posY, w, h, ed0 … ed191)     one for each desktop
///                                 and restoredX, …Y, …W, …H of a maximized window
///       tabs (count)          tab (index, name, locked)
///       logTabs (count)       tab (index, name)                                 pages of the log graph
///       logGraphWindows       logGraphWindow (isGuidBased, ed0 … ed15)          channels of each page
///       customLogGroupWindows customLogGroupWindow > item (id)
///
/// Of the words ed0 … ed191 zeros are left out. Sizes of the screen are absent when they are unknown.
struct SavedDesktops {
    eScreenInfo screen;
    bool hasWindows = true; ///< a file without the element closes all windows and changes nothing else
    std::vector<SavedWindow> windows;
    std::vector<DesktopTab> tabs;
    GraphPages pages;
    std::array<std::optional<std::vector<int>>, 3> customLogGroups; ///< a group can be absent
};

/// Old files name channels by their place in the live-channel definition; this leads to the id.
using ChannelIdOfIndex = std::function<int(int index)>;

/// Takes a document apart. Files come from anywhere: whatever is missing, no number, out of range or too much
/// gets a usable value or is left out. Nothing when the document is no layout at all.
std::optional<SavedDesktops> readDesktops(const wxXmlDocument& document, const ChannelIdOfIndex& channelId);

wxXmlDocument writeDesktops(const SavedDesktops& desktops);
