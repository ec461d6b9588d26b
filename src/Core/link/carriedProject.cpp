/*
 * Keeps an open project in two forms while the map's definitions change: the map's own state, for
 * a return to the same firmware version, and project XML, which can be converted. The constructor
 * takes both at once, and `putBack` chooses between them by comparing versions.
 */
#include "Core/link/carriedProject.h"

#include "Application/memoryMap/mapEdit.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectXml.h"

#include <wx/log.h>
#include <wx/mstream.h>
#include <wx/xml/xml.h>

CarriedProject::CarriedProject(const eMemoryMap& map)
    : m_firmwareVersion(map.firmwareVersion()), m_state(map.projectState()) {
    wxMemoryOutputStream stream;
    // When writing fails, `m_text` stays empty and only the state is left to go back to.
    if (!writeProjectXml(map, stream)) return;
    m_text.resize(stream.GetSize());
    stream.CopyTo(m_text.data(), m_text.size());
}

Result<LoadedProject> CarriedProject::putInto(eMemoryMap& map) const {
    wxXmlDocument document;
    if (!parseXml(m_text, document)) return Failure{localizedText(Text::projectNotLoaded)};
    return replaceSafeProject(map, ValuesHome::Origin::noFile(),
                              [&] { return loadProjectValues(map, document); });
}

void CarriedProject::putBack(eMemoryMap& map) const {
    if (map.firmwareVersion() == m_firmwareVersion)
        map.restoreProjectState(m_state);
    else if (const auto loaded = putInto(map); !loaded)
        wxLogError("%s", loaded.error());
}
