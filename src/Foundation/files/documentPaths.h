#pragma once

#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

/// Where the user's files lie. Folders are given without a separator at the end.
///
/// Below the documents each edition has a folder of its own, and in it each ECU that the user named one for
/// its desktops, quick saves and logs. Options and channel settings may lie in the user's standard documents
/// folder while the rest lies elsewhere: so there are two roots, often the same. The device manager settles
/// them at start, and tells here which ECU is the current one.
class DocumentPaths {
public:
    DocumentPaths(const wxString& documentsRoot, const wxString& configurationRoot)
        : m_documentsRoot(documentsRoot), m_configurationRoot(configurationRoot) {}

    static constexpr char defaultDeviceName[] = "Default";

    const wxString& documentsRoot() const { return m_documentsRoot; }
    const wxString& configurationRoot() const { return m_configurationRoot; }

    /// The edition's folder for options and channel settings.
    wxString configurationFolder() const;
    wxString optionsFile() const;
    wxString logChannelsFile() const;
    wxString mathChannelsFile() const;

    /// The edition's folder for everything else.
    wxString productFolder() const;
    wxString deviceListFile() const;
    wxString firmwareFolder() const;
    wxString baseMapsFolder() const;
    wxString deliveredLayout() const; ///< a copy of the desktops that the edition is delivered with
    wxString userDefaultLayout() const;
    wxString oldDesktopsFile() const; ///< the desktops of earlier versions, one file for all devices

    /// The current device's name, which is also its folder's; "Default" without one.
    const wxString& deviceName() const { return m_deviceName; }
    void setDeviceName(const wxString& name) { m_deviceName = name; }

    wxString deviceFolder() const { return deviceFolder(m_deviceName); }
    wxString deviceFolder(const wxString& deviceName) const;
    wxString desktopsFile(const wxString& deviceName) const;
    wxString quickSaveFolder() const;
    wxString logsFolder() const;
    wxString unfinishedLogFile() const; ///< what the automatic recording writes until the log ends

private:
    wxString m_documentsRoot;
    wxString m_configurationRoot;
    wxString m_deviceName = defaultDeviceName;
};

inline DocumentPaths& documentPaths() {
    return ProgramObject<DocumentPaths>::get();
}

/// Creates a folder with those above it; true when it is there afterwards.
bool ensureFolder(const wxString& path);
