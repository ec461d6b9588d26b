#pragma once

#include <wx/string.h>

#include <cstdint>
#include <vector>

class eMemoryMap;

/// The open project while other definitions are loaded: its values are kept by name, not by place.
class CarriedProject {
public:
    explicit CarriedProject(const eMemoryMap& map);

    /// Puts the project into the map, converted to the definitions that are loaded now. False when it does
    /// not fit them; the map is then as it was.
    bool putInto(eMemoryMap& map) const;

    int firmwareVersion() const { return m_firmwareVersion; }

private:
    int m_firmwareVersion;
    wxString m_title;
    std::vector<std::uint8_t> m_text; ///< project XML
};
