#include "support/common/configTrees.h"

#include "support/common/memoryMaps.h"
#include "support/common/paths.h"

#include <gtest/gtest.h>
#include <wx/sstream.h>
#include <wx/xml/xml.h>

TestDefinition::TestDefinition(int firmwareVersion) {
    loadDelivered(map, firmwareVersion);
    const auto loaded = tree.parseXMLFile(deliveredDefinition(firmwareVersion), map);
    EXPECT_TRUE(loaded) << loaded.error();
}

TestDefinition::TestDefinition(const wxString& memoryMap, const wxString& configuration) {
    const auto loaded = loadMap(map, memoryMap);
    EXPECT_TRUE(loaded) << loaded.error();
    wxStringInputStream text("<definition><configuration>" + configuration + "</configuration></definition>");
    const wxXmlDocument document(text);
    tree.parseXML(*document.GetRoot(), map);
}

const eParamBlock& TestDefinition::page(const wxString& item, const wxString& windowName) const {
    const eParamBlock* page = tree.findParamBlock(item, windowName);
    if (!page) throw std::runtime_error("no window " + windowName.utf8_string());
    return *page;
}
