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

    /// The folders of the client itself, whose names no device can have.
    static constexpr char defaultDeviceName[] = "Default";
    static constexpr char firmwareName[] = "FIRMWARE";
    static constexpr char baseMapsName[] = "Base maps";
    /// In each device's folder.
    static constexpr char quickSavesName[] = "QuickSave";

    const wxString& documentsRoot() const { return m_documentsRoot; }
    const wxString& configurationRoot() const { return m_configurationRoot; }

    /// The edition's folder for options and channel settings.
    wxString configurationFolder() const { return configuration(wxString()); }
    wxString optionsFile() const { return configuration("config.xml"); }
    wxString logChannelsFile() const { return configuration("logChannels.xml"); }
    wxString mathChannelsFile() const { return configuration("mathChannels.xml"); }

    /// The edition's folder for everything else.
    wxString productFolder() const { return product(wxString()); }
    wxString deviceListFile() const { return product("devices.xml"); }
    wxString firmwareFolder() const { return product(firmwareName); }
    wxString baseMapsFolder() const { return product(baseMapsName); }
    wxString deliveredLayout() const; ///< a copy of the desktops that the edition is delivered with
    wxString userDefaultLayout() const;
    wxString oldDesktopsFile() const { return product("desktops.xml"); } ///< of versions without devices

    /// The current device's name, which is also its folder's; "Default" without one.
    const wxString& deviceName() const { return m_deviceName; }
    void setDeviceName(const wxString& name) { m_deviceName = name; }

    wxString deviceFolder() const { return product(m_deviceName); }
    wxString quickSaveFolder() const { return product(m_deviceName + "/" + quickSavesName); }
    /// Whether it is one of the copies that the client makes by itself.
    static bool isQuickSave(const wxString& path);
    wxString logsFolder() const { return product(m_deviceName + "/Logs"); }
    wxString desktopsFile(const wxString& deviceName) const;
    /// The device in whose folder a file lies; empty for one that lies elsewhere.
    wxString deviceOf(const wxString& path) const;
    /// A file as messages name it: "Golf/rain.qorn3". Customers' cars have files of the same names.
    wxString nameWithCar(const wxString& path) const;

private:
    wxString configuration(const wxString& name) const;
    wxString product(const wxString& name) const;

    wxString m_documentsRoot;
    wxString m_configurationRoot;
    wxString m_deviceName = defaultDeviceName;
};

inline DocumentPaths& documentPaths() {
    return ProgramObject<DocumentPaths>::get();
}

/// Creates a folder with those above it; true when it is there afterwards.
bool ensureFolder(const wxString& path);
