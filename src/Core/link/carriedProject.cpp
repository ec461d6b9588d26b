#include "Core/link/carriedProject.h"

#include "Application/memoryMap/memoryMap.h"
#include "Project/files/projectXml.h"
#include "Project/values/projectReader.h"

#include <wx/mstream.h>
#include <wx/xml/xml.h>

CarriedProject::CarriedProject(const eMemoryMap& map)
    : m_firmwareVersion(map.firmwareVersion()), m_title(map.projectTitle) {
    wxMemoryOutputStream stream;
    if (!writeProjectXml(map, stream)) return;
    m_text.resize(stream.GetSize());
    stream.CopyTo(m_text.data(), m_text.size());
}

bool CarriedProject::putInto(eMemoryMap& map) const {
    wxXmlDocument document;
    if (!parseProjectXml(m_text, document) || !loadProjectValues(map, document)) return false;
    map.projectTitle = m_title;
    return true;
}
