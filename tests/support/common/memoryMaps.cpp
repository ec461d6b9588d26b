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

wxString deliveredDefinition(int firmwareVersion) {
    return wxString::Format("%s/data/XML/project/version%d_%03d.xml", sourceFolder(), firmwareVersion / 1000,
                            firmwareVersion % 1000);
}

void loadDelivered(eMemoryMap& map, int firmwareVersion) {
    const auto loaded = map.parseXMLFile(deliveredDefinition(firmwareVersion), firmwareVersion);
    ASSERT_TRUE(loaded) << loaded.error();
}
