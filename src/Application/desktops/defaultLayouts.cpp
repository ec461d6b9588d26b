/*
 * Scales the window places in the delivered XML layout to the user's screen and saves the result
 * under two names. The document is loaded once, its attributes are rewritten in memory, and that
 * one scaled document then goes to both paths. Width and height get scales of their own, so a
 * window's proportions can change. The default channels of the tune display take another way,
 * straight into the settings.
 */
#include "Application/desktops/defaultLayouts.h"

#include "Application/desktops/desktopLayout.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/settings/appSettings.h"

#include <wx/filename.h>
#include <wx/log.h>

#include <algorithm>
#include <cmath>

namespace {

// The workspace in pixels that the delivered places are measured against: one that is 2290 wide
// gives a horizontal scale of 2.
constexpr int deliveredWidth = 1145, deliveredHeight = 646;

/// Edges are rounded, not sizes, so that windows that touch still do.
void scaleAxis(wxXmlNode& desktop, const char* start, const char* size, double scale) {
    const long from = attributeAsLong(&desktop, start, 0), to = from + attributeAsLong(&desktop, size, 0);
    // At a scale of 1.5 a window from 101 to 151 gets the edges 152 and 227, so its size becomes
    // 75, and a neighbour that starts at 151 moves to 227 as well.
    const long edge = std::lround(from * scale);
    for (const auto& [name, value] : {std::pair(start, edge), {size, std::lround(to * scale) - edge}}) {
        // AddAttribute appends without looking for the name, so the old value has to go first.
        desktop.DeleteAttribute(name);
        desktop.AddAttribute(name, wxString::Format("%ld", value));
    }
}

/// The place of a table's sash is the second word of its state.
void scaleSash(wxXmlNode& desktop, const char* sash, double scale) {
    if (!desktop.HasAttribute(sash)) return;
    desktop.AddAttribute("ed1",
                         wxString::Format("%ld", std::lround(attributeAsLong(&desktop, sash, 0) * scale)));
    desktop.DeleteAttribute(sash);
}

void scalePlaces(wxXmlDocument& layout, double xScale, double yScale) {
    for (const wxXmlNode& window : XmlChildren(findXmlChild(layout.GetRoot(), "windows"), "window"))
        for (wxXmlNode* desktop = window.GetChildren(); desktop; desktop = desktop->GetNext()) {
            if (desktop->GetName() != "desktop") continue;
            scaleAxis(*desktop, "posX", "w", xScale);
            scaleAxis(*desktop, "posY", "h", yScale);
            scaleSash(*desktop, "sashX", xScale);
            scaleSash(*desktop, "sashY", yScale);
        }
}

} // namespace

void copyDefaultLayouts(double displayScale, const eScreenInfo& screen) {
    const auto layout = loadXmlFile(programPaths().defaultLayout());
    if (!layout) return;
    // Each axis falls back to the display scale by itself when its workspace size is not known.
    const auto scaleFor = [&](double room, int delivered) {
        return room > 0 ? room / delivered : displayScale;
    };
    scalePlaces(*layout, scaleFor(screen.workspaceWidth, deliveredWidth),
                scaleFor(screen.workspaceHeight, deliveredHeight));
    const auto write = [&layout](const wxString& path) {
        // A failed write only warns, so the other copy is still tried.
        if (const auto written = writeXmlFile(path, *layout); !written) wxLogWarning("%s", written.error());
    };
    write(documentPaths().deliveredLayout());
    if (!wxFileName::Exists(documentPaths().userDefaultLayout())) write(documentPaths().userDefaultLayout());
}

void fillQuickTuneCells(eAppSettings& settings) {
    // A row of the largest grid has five cells.
    constexpr int channelIds[] = {15,  16,  17, -1, -1, // RPM, MAP, TPS
                                  142, 198, 77, -1, -1, // ignition angle, knock level, injector duty
                                  18,  19,  130};       // CLT, IAT, short term trim
    // The -1 entries pad the first two rows to five cells. The last row ends after three, and
    // cells behind it keep what they held.
    std::ranges::copy(channelIds, settings.quickTuneChannels.begin());
}
