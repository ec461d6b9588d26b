#include "UI/mainFrame/definitionSwitch.h"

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
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "UI/framework/messageBoxes.h"
#include "UI/mainFrame/mainFrame.h"

#include <wx/log.h>

#include <cstdlib>

namespace {

/// Reads everything of a version into these objects; the configuration tree has no faults of its own.
Result<void> readDefinitions(int version, eMemoryMap& map, eConfigTreeStructure* tree, eLogMap& liveMap,
                             eLogMap& referenceMap) {
    const wxString path = programPaths().projectDefinition(version);
    const auto document = loadDefinitionFile(path);
    if (!document) return Failure{document.error()};
    const wxXmlNode& root = *(*document)->GetRoot();
    if (const auto read = map.parseXML(root, path, version); !read) return read;
    if (tree) tree->parseXML(root, map);
    if (const auto read = liveMap.parseXMLFile(programPaths().liveDefinition(version)); !read) return read;
    return referenceMap.parseXMLFile(programPaths().referenceLiveDefinition());
}

/// What to do, then the reason: the log that has it too may end with the program.
Result<void> forUser(const Result<void>& read) {
    if (read) return read;
    wxLogError("%s", read.error());
    return Failure{localizedText(Text::defaultDefinitionMissing) + "\n\n" + read.error()};
}

} // namespace

bool DefinitionSwitch::isNeeded(int version) const {
    const eFirmwareInfo& ecu = communication().firmware();
    return version != m_loadedVersion || ecu.features != configTree().features() ||
           ecu.hardware != m_hardware;
}

Result<void> DefinitionSwitch::test(int version) const {
    if (version > newestFirmwareVersion)
        return Failure{localizedText(Text::ecuNeedsNewerClient, version / 1000, version % 1000)};
    if (m_loadedVersion < 0) return {}; // there is nothing to lose
    eMemoryMap map(eMemoryMap::Use::scratch);
    eLogMap liveMap, referenceMap(eLogMap::Role::reference);
    return forUser(readDefinitions(version, map, nullptr, liveMap, referenceMap));
}

Result<bool> DefinitionSwitch::switchTo(int version, bool force) {
    if (!force && !isNeeded(version)) return false;
    if (force || version != m_loadedVersion) {
        if (const auto tested = test(version); !tested) return Failure{tested.error()};
        m_frame.desktops().closeAllChildren(true); // they show what goes now
        const auto loaded = forUser(
            readDefinitions(version, mainMemoryMap(), &configTree(), liveLogMap(), referenceLogMap()));
        if (!loaded) return Failure{loaded.error()};
        loadLogChannelsConfig(logChannelSettings());
        appSettings().translateOldQuickTuneChannels(
            [](int index) { return liveLogMap().getChannelId(index); });
        m_loadedVersion = version;
    }
    const eFirmwareInfo& ecu = communication().firmware();
    m_hardware = ecu.hardware;
    configTree().setFeatures(ecu.features);
    m_frame.definitionsChanged();
    return true;
}

bool DefinitionSwitch::setFirmwareVersion(int version, bool force) {
    const auto switched = switchTo(version, force);
    if (switched) return *switched;

    // No copy on the disk of what the ECU keeps behind its password.
    if (!mainMemoryMap().compareImageWithBackup() &&
        !communication().firmware().has(eFirmwareInfo::passwordSet))
        if (const auto saved = writeQuickSaveCopy(mainMemoryMap()); !saved) wxLogError("%s", saved.error());
    showError(&m_frame, switched.error());
    std::_Exit(-1);
}
