#pragma once

#include "Foundation/files/documentPaths.h"
#include "Foundation/files/userRegistry.h"

#include <vector>

/// Where options and channel settings lie, and where the folders of the devices.
enum class DocumentsMode {
    allInDocuments = 0, ///< both in the folder that the user chose
    allInDefault = 1,   ///< both in the user's standard documents folder
    devicesInDocuments = 2
};

/// Decides where the client keeps the user's files, and remembers every ECU it has met by its serial number
/// and the name that the user gave it. Each has a folder of that name for its desktops, quick saves and logs.
///
/// The folders are settled once per run and then stand in `documentPaths()`. The list of devices is a file
/// beside the devices' folders:
///
///     devices version="1.0"
///         device id= name= comment=
///
/// A name is also the name of a folder: 1 to 40 letters, digits, blanks, "-", "_" or ".", without a blank
/// or "." at either end, and neither another device's nor that of a folder that the client needs itself. A
/// name from the file that breaks the rule is replaced by the device's id, so that no file can lead out of
/// the documents.
///
/// Clients that run side by side share the list: each reads it anew before it uses or changes it.
class eDeviceManager {
public:
    struct Device {
        wxString id; ///< the digits of the serial number, or the id that the ECU itself reports
        wxString name;
        wxString comment;
    };

    /// `defaultFolder` is the user's standard documents folder.
    eDeviceManager(UserRegistry& registry, const wxString& defaultFolder);

    /// Settles the folders, before anything reads a file of the user. False when the stored folder is not
    /// there and the default one is used.
    bool chooseDocumentsFolder();
    /// The edition's folder of the runs before, when the user has just chosen another; else empty.
    const wxString& leftProductFolder() const { return m_leftProductFolder; }

    /// Creates the edition's folders and reads the list of devices.
    void initialize();

    /// What the Preferences show and change: the stored choice, which counts from the next start.
    wxString documentsFolder() const;
    DocumentsMode configurationMode() const;

    /// True when the choice counts from the next start, false when nothing changed. The next start
    /// takes the client's own files along, where the new folder has none.
    Result<bool> setDocumentsLocation(const wxString& folder, DocumentsMode mode);

    /// The name of an ECU, which goes by the serial number in its converter (see EcuSerial), else by the id
    /// that it reports itself. "Default" for one without either; empty for a new one.
    wxString nameOf(const wxString& serialField, const wxString& deviceIdText);
    /// Makes it the current device, also after its connection has ended. A new ECU is remembered by this
    /// name; false when it cannot have it. The name of another one, with its folder, goes to the new ECU only
    /// when it `replacesOther`.
    bool selectDevice(const wxString& serialField, const wxString& deviceIdText, const wxString& newName,
                      bool replacesOther = false);
    bool isDevice(const wxString& name) const { return findNamed(name) != nullptr; }

    /// "Default" without a current device.
    const wxString& getCurrentDeviceName() const { return m_paths.deviceName(); }
    const wxString& getCurrentDeviceId() const { return m_currentId; }

    /// What the user noted about the current device; anyone may read it.
    wxString currentComment() const;
    void setCurrentComment(const wxString& comment);

    const std::vector<Device>& devices() const { return m_devices; }

private:
    const Device* findNamed(const wxString& name) const;
    bool isAcceptableName(const wxString& name) const;
    void readDevices();
    /// Puts a device into the list, in place of the one with its id or name.
    void storeDevice(const Device& device);

    UserRegistry& m_registry;
    wxString m_defaultFolder;
    DocumentPaths m_paths;
    wxString m_leftProductFolder;
    ProgramObject<DocumentPaths> m_installedPaths{m_paths};
    std::vector<Device> m_devices;
    wxString m_currentId = DocumentPaths::defaultDeviceName;
};

inline eDeviceManager& deviceManager() {
    return ProgramObject<eDeviceManager>::get();
}
