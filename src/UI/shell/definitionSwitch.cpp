/*
 * Replaces the loaded definitions when the firmware version, features or hardware of the ECU call
 * for it. setFirmwareVersion() calls switchTo(), which first tries the files of the new version on
 * maps of its own, then closes the windows and loads the files into the maps of the program. A
 * failure ends the program, since after a broken load those maps may be half replaced.
 */
#include "UI/shell/definitionSwitch.h"

#include "Application/channels/logChannelSettings.h"
#include "Application/channels/logChannelsFile.h"
#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/definitionFile.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/localizedTexts.h"
#include "Project/files/projectFile.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programTitle.h"
#include "UI/shell/mainFrame.h"

#include <wx/log.h>

#include <cstdlib>

bool DefinitionSwitch::isNeeded(int version) const {
    const eFirmwareInfo& ecu = communication().firmware();
    // The same version can still need a switch: another set of features or other hardware is
    // enough.
    return version != m_loadedVersion || ecu.features != configTree().features() ||
           ecu.hardware != m_hardware;
}

Result<void> DefinitionSwitch::test(int version) const {
    if (version > newestFirmwareVersion)
        return Failure{wxString::Format(localizedText(54), version / 1000, version % 1000)};
    // The exact reason goes to the log, and the user gets one general text for every unreadable
    // file.
    const auto refuse = [](const wxString& reason) {
        wxLogError("%s", reason);
        return Failure{localizedText(55)};
    };
    // All three files are parsed into local maps, so a bad one is found while the program's own
    // maps are still untouched.
    eMemoryMap map(eMemoryMap::Use::scratch);
    if (const auto read = map.parseXMLFile(programPaths().projectDefinition(version), version); !read)
        return refuse(read.error());
    eLogMap liveMap;
    if (const auto read = liveMap.parseXMLFile(programPaths().liveDefinition(version)); !read)
        return refuse(read.error());
    eLogMap referenceMap(eLogMap::Role::reference);
    if (const auto read = referenceMap.parseXMLFile(programPaths().referenceLiveDefinition()); !read)
        return refuse(read.error());
    return {};
}

Result<void> DefinitionSwitch::load(int version) {
    const wxString path = programPaths().projectDefinition(version);
    const auto document = loadDefinitionFile(path);
    if (!document) return Failure{document.error()};
    // The map and the tree are read from this one document, the map first because the tree is
    // given it.
    const wxXmlNode& root = *(*document)->GetRoot();
    if (const auto read = mainMemoryMap().parseXML(root, path, version); !read) return read;
    configTree().parseXML(root, mainMemoryMap());
    if (const auto read = liveLogMap().parseXMLFile(programPaths().liveDefinition(version)); !read)
        return read;
    return referenceLogMap().parseXMLFile(programPaths().referenceLiveDefinition());
}

Result<bool> DefinitionSwitch::switchTo(int version, bool force) {
    // False means that nothing had to be done, which is not a failure.
    if (!force && !isNeeded(version)) return false;
    const eFirmwareInfo& ecu = communication().firmware();
    // When only features or hardware differ, the files are not read again and the windows are not
    // closed here.
    if (force || version != m_loadedVersion) {
        if (const auto tested = test(version); !tested) return Failure{tested.error()};
        m_frame.desktops().closeAllChildren(true);
        if (const auto loaded = load(version); !loaded) return Failure{loaded.error()};
        loadLogChannelsConfig(logChannelSettings());
        appSettings().translateOldQuickTuneChannels(
            [](int index) { return liveLogMap().getChannelId(index); });
        // Set only after the load has succeeded; an early return leaves the old number.
        m_loadedVersion = version;
    }
    m_hardware = ecu.hardware;
    configTree().setFeatures(ecu.features);
    mainMemoryMap().setDefaults();
    m_frame.definitionsChanged();
    return true;
}

bool DefinitionSwitch::setFirmwareVersion(int version, bool force) {
    const auto switched = switchTo(version, force);
    // Both true and false come back to the caller; only a failure goes on below.
    if (switched) return *switched;

    // No copy on the disk of what the ECU keeps behind its password.
    if (!mainMemoryMap().compareImageWithBackup() &&
        !communication().firmware().has(eFirmwareInfo::passwordSet))
        if (const auto saved = writeQuickSaveCopy(mainMemoryMap()); !saved) wxLogError("%s", saved.error());
    localizedMessageBox(switched.error(), programTitle(), wxOK | wxICON_ERROR, &m_frame);
    // This ends the process at once, without destructors or exit handlers, so whatever has to be
    // saved must be written above.
    std::_Exit(-1);
}
