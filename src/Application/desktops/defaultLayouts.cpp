#include "Application/desktops/defaultLayouts.h"

#include "Foundation/files/documentPaths.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <wx/filename.h>
#include <wx/log.h>

#include <cmath>

namespace {

void scalePlaces(wxXmlDocument& layout, double scale) {
    for (const wxXmlNode& window : XmlChildren(findXmlChild(layout.GetRoot(), "windows"), "window"))
        for (const wxXmlNode& desktop : XmlChildren(&window, "desktop"))
            for (wxXmlAttribute* attribute = desktop.GetAttributes(); attribute;
                 attribute = attribute->GetNext())
                for (const char* length : {"posX", "posY", "w", "h"})
                    if (attribute->GetName() == length)
                        attribute->SetValue(wxString::Format(
                            "%ld", std::lround(attributeAsLong(&desktop, length, 0) * scale)));
}

} // namespace

void copyDefaultLayouts(double displayScale) {
    const auto layout = loadXmlFile(programPaths().defaultLayout());
    if (!layout) return;
    scalePlaces(*layout, displayScale);
    const auto write = [&layout](const wxString& path) {
        if (const auto written = writeXmlFile(path, *layout); !written) wxLogWarning("%s", written.error());
    };
    write(documentPaths().deliveredLayout());
    if (!wxFileName::Exists(documentPaths().userDefaultLayout())) write(documentPaths().userDefaultLayout());
}
