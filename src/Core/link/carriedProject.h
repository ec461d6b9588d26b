#pragma once

#include "Application/memoryMap/memoryMap.h"
#include "Project/values/projectReader.h"

#include <cstdint>
#include <vector>

/// The open project while other definitions are loaded.
class CarriedProject {
public:
    explicit CarriedProject(const eMemoryMap& map);

    /// Puts the project into the map, converted to the definitions that are loaded now. Fails when it does
    /// not fit them; the map is then as it was.
    Result<LoadedProject> putInto(eMemoryMap& map) const;
    /// Under its own definitions the project comes back as it was, with marks, history and saved state.
    void putBack(eMemoryMap& map) const;

    int firmwareVersion() const { return m_firmwareVersion; }

private:
    int m_firmwareVersion;
    eMemoryMap::ProjectState m_state;
    std::vector<std::uint8_t> m_text; ///< project XML: the values by name, not by place
};
