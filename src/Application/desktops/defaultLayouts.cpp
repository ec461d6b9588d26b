#include "Application/desktops/defaultLayouts.h"

#include "Application/desktops/desktopLayout.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <wx/filename.h>
#include <wx/log.h>

#include <algorithm>
#include <cmath>

namespace {

constexpr int deliveredWidth = 720, deliveredHeight = 588;

/// Edges are rounded, not sizes, so that windows that touch still do.
void scaleAxis(wxXmlNode& desktop, const char* start, const char* size, double scale) {
    const long from = attributeAsLong(&desktop, start, 0), to = from + attributeAsLong(&desktop, size, 0);
    const long edge = std::lround(from * scale);
    for (const auto& [name, value] : {std::pair(start, edge), {size, std::lround(to * scale) - edge}}) {
        desktop.DeleteAttribute(name);
        desktop.AddAttribute(name, wxString::Format("%ld", value));
    }
}

void scalePlaces(wxXmlDocument& layout, double xScale, double yScale) {
    for (const wxXmlNode& window : XmlChildren(findXmlChild(layout.GetRoot(), "windows"), "window"))
        for (wxXmlNode* desktop = window.GetChildren(); desktop; desktop = desktop->GetNext()) {
            if (desktop->GetName() != "desktop") continue;
            scaleAxis(*desktop, "posX", "w", xScale);
            scaleAxis(*desktop, "posY", "h", yScale);
        }
}

} // namespace

void copyDefaultLayouts(double displayScale, const eScreenInfo& screen) {
    const auto layout = loadXmlFile(programPaths().defaultLayout());
    if (!layout) return;
    const auto scaleFor = [&](double room, int delivered) {
        return room > 0 ? std::min(room / delivered, 1.5 * displayScale) : displayScale;
    };
    scalePlaces(*layout, scaleFor(screen.workspaceWidth, deliveredWidth),
                scaleFor(screen.workspaceHeight, deliveredHeight));
    const auto write = [&layout](const wxString& path) {
        if (const auto written = writeXmlFile(path, *layout); !written) wxLogWarning("%s", written.error());
    };
    write(documentPaths().deliveredLayout());
    if (!wxFileName::Exists(documentPaths().userDefaultLayout())) write(documentPaths().userDefaultLayout());
}
