#pragma once

#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

/// Where the data lies that the program is delivered with. Folders are given without a separator at the end;
/// `pathBelow` leads to a file in them.
class ProgramPaths {
public:
    /// The folder that holds the program; a developer may start it over the data of another one.
    explicit ProgramPaths(const wxString& folder) : m_folder(folder) {}

    const wxString& folder() const { return m_folder; }

    /// Memory map and configuration tree of a firmware version, given as version × 1000.
    wxString projectDefinition(int firmwareVersion) const;
    wxString firstGenerationDefinition() const;
    wxString secondGenerationDefinition() const;

    /// The live channels of a firmware version, and the reference channels of CAN streams.
    wxString liveDefinition(int firmwareVersion) const;
    wxString referenceLiveDefinition() const;

    wxString triggersFolder() const;
    wxString sensorsFile() const;
    wxString throttleAutotuneFile() const;
    wxString vwCodingFile() const;
    wxString defaultLayout() const; ///< the desktops that the edition is delivered with

    wxString helpFolder() const;
    wxString compiledHelpFile() const;
    wxString iconsFolder(bool darkMode) const;
    wxString mediaFolder() const; ///< the pictures of the two editions

    wxString firmwareFolder() const;
    wxString baseMapsFolder() const;
    wxString deliveredValuesFile() const; ///< see UserRegistry

private:
    wxString m_folder;
};

inline const ProgramPaths& programPaths() {
    return ProgramObject<ProgramPaths>::get();
}
