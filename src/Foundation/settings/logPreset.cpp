/*
 * Reads a preset's symbols into its places in the order of the file. Symbols beyond the sixteenth
 * are ignored, and places without one stay empty.
 */
#include "Foundation/settings/logPreset.h"

#include "Foundation/helpers/xmlHelpers.h"

eLogPreset readLogPreset(const wxXmlNode& element) {
    eLogPreset preset{element.GetAttribute("name", "undefined symbol"), {}};
    std::size_t place = 0;
    for (const wxXmlNode& symbol : XmlChildren(&element, "symbol")) {
        if (place == preset.channels.size()) break;
        preset.channels[place++] = symbol.GetAttribute("name", "undefined symbol");
    }
    return preset;
}
