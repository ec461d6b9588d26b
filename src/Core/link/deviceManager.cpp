/*
 * Settles the folders of the user's files and keeps the list of known ECUs in an XML file. At the
 * start, chooseDocumentsFolder() turns the stored choice into m_paths and takes files along from
 * the earlier roots; initialize() then creates the folders and reads the list.
 * setDocumentsLocation() writes only to the registry, so m_paths keeps the roots of this run. On a
 * connection, nameOf() looks an ECU up by its id and selectDevice() makes it current, storing it
 * when it is new. Changes to the list go through storeDevice(), which reads the file again under a
 * lock before it writes.
 */
#include "Core/link/deviceManager.h"

#include "Core/link/firmwareInfo.h"
#include "Foundation/files/documentsMove.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"

#include <wx/filename.h>
#include <wx/log.h>

#include <algorithm>

namespace {

constexpr size_t longestName = 40;

/// A name may hold the letters of any language, with accents of their own.
bool isNameCharacter(wxUniChar character) {
    // From 0xC0 on every character passes, so é (0xE9) needs no wxIsalnum(), whose answer may hang
    // on the locale. Slashes, colons and wildcards lie below and are turned down, which keeps a
    // name a single folder.
    constexpr int firstForeignLetter = 0xC0;
    return character.GetValue() >= firstForeignLetter || wxIsalnum(character) || character == ' ' ||
           character == '-' || character == '_' || character == '.';
}

// The first root takes the devices' folders, the second the configuration. With D:/Cars chosen and
// C:/Docs as default, devicesInDocuments gives D:/Cars and C:/Docs; the other two modes give the
// same folder twice.
DocumentPaths pathsFor(const wxString& folder, const wxString& defaultFolder, DocumentsMode mode) {
    return {mode == DocumentsMode::allInDefault ? defaultFolder : folder,
            mode == DocumentsMode::allInDocuments ? folder : defaultFolder};
}

/// Tries it with a file of a name that is new there.
bool isWritable(const wxString& folder) {
    // The slash puts the probe inside the folder; without it the folder's own name would become
    // the start of a file name beside it. A missing folder yields an empty name and so counts as
    // not writable.
    const wxString probe = wxFileName::CreateTempFileName(folder + "/");
    return !probe.empty() && wxRemoveFile(probe);
}

} // namespace

eDeviceManager::eDeviceManager(UserRegistry& registry, const wxString& defaultFolder)
    : m_registry(registry), m_defaultFolder(defaultFolder), m_paths(defaultFolder, defaultFolder) {}

wxString eDeviceManager::documentsFolder() const {
    const wxString stored = m_registry.text(StoredValue::documentsPath);
    return stored.empty() ? m_defaultFolder : stored;
}

DocumentsMode eDeviceManager::configurationMode() const {
    const long stored = m_registry.number(StoredValue::configurationMode);
    // Only 1 and 2 are cast. Any other stored number, say 7, falls back to allInDocuments, so the
    // enum holds no value without a name.
    return stored == 1 || stored == 2 ? static_cast<DocumentsMode>(stored) : DocumentsMode::allInDocuments;
}

bool eDeviceManager::chooseDocumentsFolder() {
    const wxString folder = documentsFolder();
    // m_paths still has the default roots from the constructor here. The stored earlier roots are
    // left alone too, so the files are taken along at a later start that finds the folder again.
    if (folder != m_defaultFolder && !wxFileName::DirExists(folder)) return false;
    m_paths = pathsFor(folder, m_defaultFolder, configurationMode());

    const wxString previousRoot = m_registry.text(StoredValue::previousDocumentsRoot);
    // A stored earlier root is the sign that setDocumentsLocation() has left files to be taken
    // along.
    if (previousRoot.empty()) return true;
    const DocumentPaths previous(previousRoot, m_registry.text(StoredValue::previousConfigurationRoot));
    takeClientFilesAlong(previous, m_paths);
    m_leftProductFolder = previous.productFolder();
    // Cleared only after the move, so that a run which ends in between tries again at the next
    // start. The earlier configuration root may stay, since it is not read without this one.
    if (const auto stored = m_registry.setText(StoredValue::previousDocumentsRoot, wxString()); !stored)
        wxLogWarning("%s", stored.error());
    return true;
}

Result<bool> eDeviceManager::setDocumentsLocation(const wxString& folder, DocumentsMode mode) {
    // Compared with the stored choice and not with m_paths, which may still have the roots from
    // before an earlier change in this run.
    if (folder == documentsFolder() && mode == configurationMode()) return false;
    // A relative name would mean another folder wherever the client is started.
    if (!wxIsAbsolutePath(folder) || !isWritable(folder))
        return Failure{localizedText(Text::documentsFolderMissing)};
    // The earlier roots come from m_paths, where the files lie during this run. When the user runs
    // in A and chooses B and then C, A is still the one recorded, and the next start moves from A
    // to C.
    const auto stored =
        m_registry.setTexts({{StoredValue::documentsPath, folder},
                             {StoredValue::configurationMode, wxString::Format("%d", static_cast<int>(mode))},
                             {StoredValue::previousDocumentsRoot, m_paths.documentsRoot()},
                             {StoredValue::previousConfigurationRoot, m_paths.configurationRoot()}});
    if (!stored) return Failure{stored.error()};
    return true;
}

// Needs the roots settled by chooseDocumentsFolder(); before that, the folders would be created
// under the default one.
void eDeviceManager::initialize() {
    ensureFolder(m_paths.configurationFolder());
    ensureFolder(m_paths.productFolder());

    readDevices();
}

/// A device stays in the list when the file lacks it, which could not be written then.
void eDeviceManager::readDevices() {
    const wxString path = m_paths.deviceListFile();
    const auto document = loadXmlFile(path);
    if (!document) {
        wxLogMessage("No list of devices in %s", path);
        return setAsideUnreadableFile(path);
    }
    // The list is emptied first, because isAcceptableName() looks into m_devices and would find
    // each device's own old entry in the way. When the file cannot be loaded, the return above
    // leaves the list as it was.
    const std::vector<Device> before = std::exchange(m_devices, {});
    // The first entry of an id wins, so the file goes before the old list. A name that is taken or
    // breaks the rule gives way to the id; if that is not acceptable either, the entry is dropped.
    const auto add = [this](Device device) {
        if (std::ranges::count(m_devices, device.id, &Device::id)) return;
        if (!isAcceptableName(device.name)) device.name = device.id;
        if (isAcceptableName(device.name)) m_devices.push_back(device);
    };
    for (const wxXmlNode& element : XmlChildren(document->GetRoot(), "device"))
        add({element.GetAttribute("id"), element.GetAttribute("name"), element.GetAttribute("comment")});
    std::ranges::for_each(before, add);
}

bool eDeviceManager::isAcceptableName(const wxString& name) const {
    const auto mayStandAtEnd = [](wxUniChar character) { return character != ' ' && character != '.'; };
    // The test for an empty name must come first, as name[0] and Last() need a character.
    if (name.empty() || name.length() > longestName || !mayStandAtEnd(name[0]) || !mayStandAtEnd(name.Last()))
        return false;
    // Case is ignored, since "Golf" and "golf" are one folder on file systems that do not tell
    // them apart.
    const auto isTaken = [&](const wxString& other) { return name.IsSameAs(other, false); };
    return std::all_of(name.begin(), name.end(), isNameCharacter) && !isDevice(name) &&
           !isTaken(DocumentPaths::defaultDeviceName) && !isTaken(DocumentPaths::firmwareName) &&
           !isTaken(DocumentPaths::baseMapsName);
}

// The pointer leads into m_devices and holds only until the list is next read or stored.
const eDeviceManager::Device* eDeviceManager::findNamed(const wxString& name) const {
    const auto device =
        std::ranges::find_if(m_devices, [&](const Device& each) { return name.IsSameAs(each.name, false); });
    return device == m_devices.end() ? nullptr : &*device;
}

wxString eDeviceManager::nameOf(const wxString& serialField, const wxString& deviceIdText) {
    const wxString id = ecuIdentity(serialField, deviceIdText);
    if (id.empty()) return DocumentPaths::defaultDeviceName;
    // Read anew, so that a name given meanwhile by another running client is found.
    readDevices();
    const auto device = std::ranges::find(m_devices, id, &Device::id);
    return device == m_devices.end() ? wxString() : device->name;
}

bool eDeviceManager::selectDevice(const wxString& serialField, const wxString& deviceIdText,
                                  const wxString& newName, bool replacesOther) {
    // For an ECU with an id, nameOf() has just read the list, so the checks below see its present
    // state.
    const wxString id = ecuIdentity(serialField, deviceIdText), known = nameOf(serialField, deviceIdText);
    Device device{id, known.empty() ? newName : known, {}};
    // Name and comment are copied, because storeDevice() rebuilds the list that `other` points
    // into. Without a replacement, a new ECU may take its own id as its name unchecked.
    if (const Device* const other = findNamed(newName); other && replacesOther)
        device = {id, other->name, other->comment};
    else if (known.empty() && newName != id && !isAcceptableName(newName))
        return false;
    m_currentId = id.empty() ? wxString(DocumentPaths::defaultDeviceName) : id;
    // Must come before ensureFolder(), as deviceFolder() follows from the name.
    m_paths.setDeviceName(device.name);
    if (!ensureFolder(m_paths.deviceFolder())) wxLogWarning("%s cannot be created", m_paths.deviceFolder());
    // An ECU without an id is known as "Default" and therefore does not get into the list.
    if (known.empty()) storeDevice(device);
    return true;
}

wxString eDeviceManager::currentComment() const {
    const auto device = std::ranges::find(m_devices, m_currentId, &Device::id);
    return device == m_devices.end() ? wxString() : device->comment;
}

void eDeviceManager::setCurrentComment(const wxString& comment) {
    const auto device = std::ranges::find(m_devices, m_currentId, &Device::id);
    // An unchanged comment costs no lock and no write. The braces build a separate Device, since a
    // reference into m_devices would not outlive the reading in storeDevice().
    if (device != m_devices.end() && device->comment != comment)
        storeDevice({device->id, device->name, comment});
}

void eDeviceManager::storeDevice(const Device& device) {
    const wxString path = m_paths.deviceListFile();
    // Held over reading, changing and writing; otherwise an entry that another client adds in
    // between would be overwritten.
    const SharedFileLock lock(path);
    readDevices();
    // This hands a name over: when 222 is stored as "Golf", an entry 111 of that name goes. An
    // exact comparison is enough, as selectDevice() copies the name from the entry.
    std::erase_if(m_devices,
                  [&](const Device& each) { return each.name == device.name && each.id != device.id; });
    // A known id keeps its place in the list. For a new one an empty entry is appended, and the
    // same assignment fills either.
    const auto known = std::ranges::find(m_devices, device.id, &Device::id);
    *(known == m_devices.end() ? m_devices.emplace(known) : known) = device;

    wxXmlDocument document;
    wxXmlNode* const root = addXmlRoot(document, "devices");
    root->AddAttribute("version", "1.0");
    for (const Device& each : m_devices) {
        wxXmlNode* element = addXmlChild(root, "device");
        element->AddAttribute("id", each.id);
        element->AddAttribute("name", each.name);
        element->AddAttribute("comment", each.comment);
    }
    // After a failed write a new device still stays in memory, for readDevices() keeps what the
    // file lacks.
    if (const auto saved = writeXmlFile(path, document); !saved) wxLogWarning("%s", saved.error());
}
