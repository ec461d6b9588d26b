#pragma once

#include "Foundation/files/fileNames.h"
#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

/// Where the data lies that the program is delivered with. Folders are given without a separator at the end.
class ProgramPaths {
public:
    /// The folder that holds the program; a developer may start it over the data of another one.
    explicit ProgramPaths(const wxString& folder) : m_folder(folder) {}

    const wxString& folder() const { return m_folder; }

    static wxString versionFile(int firmware) {
        return wxString::Format("version%d_%03d.xml", firmware / 1000, firmware % 1000);
    }

    /// Memory map and configuration tree of a firmware version, given as version × 1000.
    wxString projectDefinition(int firmware) const { return below("XML/project/" + versionFile(firmware)); }
    wxString firstGenerationDefinition() const { return below("XML/project/V1/version1_227.xml"); }
    wxString secondGenerationDefinition() const { return below("XML/project/V2/version2_174.xml"); }

    /// The live channels of a firmware version, and the reference channels of CAN streams.
    wxString liveDefinition(int firmware) const { return below("XML/log/" + versionFile(firmware)); }
    wxString referenceLiveDefinition() const { return below("XML/log/version2_156.xml"); }

    wxString triggersFolder() const { return below("XML/Triggers"); }
    wxString sensorsFile() const { return below("XML/sensors.xml"); }
    wxString throttleAutotuneFile() const { return below("XML/dbw/autotune.definition"); }
    wxString vwCodingFile() const { return below("XML/vwCoding.xml"); }
    /// The desktops that the edition is delivered with.
    wxString defaultLayout() const { return below("XML/programDefault" + getLayoutExtension()); }

    wxString helpFolder() const { return below("Resources/Help"); }
    wxString compiledHelpFile() const { return below("Resources/Help/Help.htb"); }
    wxString iconsFolder() const { return below("bitmaps/icons"); }
    wxString darkIconsFolder() const { return below("bitmaps/icons_darkMode"); }

    wxString firmwareFolder() const { return below("Firmware"); }
    wxString baseMapsFolder() const { return below("Base maps"); }
    wxString deliveredValuesFile() const { return below("defaults.conf"); } ///< see UserRegistry

private:
    wxString below(const wxString& name) const { return m_folder + "/" + name; }

    wxString m_folder;
};

inline const ProgramPaths& programPaths() {
    return ProgramObject<ProgramPaths>::get();
}
