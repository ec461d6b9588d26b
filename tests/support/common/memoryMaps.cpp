#include "support/common/memoryMaps.h"

#include "support/common/paths.h"

#include <gtest/gtest.h>
#include <wx/sstream.h>
#include <wx/xml/xml.h>

Result<void> loadMap(eMemoryMap& map, const wxString& elements, int firmwareVersion) {
    wxStringInputStream text("<definition><memorymap>" + elements + "</memorymap></definition>");
    const wxXmlDocument document(text);
    return map.parseXML(*document.GetRoot(), "definition.xml", firmwareVersion);
}

void loadDelivered(eMemoryMap& map, int firmwareVersion) {
    const wxString name =
        wxString::Format("version%d_%03d.xml", firmwareVersion / 1000, firmwareVersion % 1000);
    const auto loaded = map.parseXMLFile(sourceFolder() + "/data/XML/project/" + name, firmwareVersion);
    ASSERT_TRUE(loaded) << loaded.error();
}
