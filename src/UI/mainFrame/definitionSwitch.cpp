/*
 * Reads the definition files of a firmware version into the global memory map, configuration tree
 * and live channel maps. A switch first reads the files into throwaway maps, then closes the child
 * windows, loads the real maps and tells the frame. The versions of project and live channels are
 * tracked apart, as a watched ECU can differ from the open project. While the two differ, a
 * further map holds the live channels of the project's version.
 */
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
#include "UI/desktops/desktopCommands.h"
#include "UI/framework/messageBoxes.h"
#include "UI/mainFrame/mainFrame.h"

#include <wx/log.h>

#include <cstdlib>

namespace {

/// The configuration tree has no faults of its own.
Result<void> readProjectDefinition(int version, eMemoryMap& map, eConfigTreeStructure* tree) {
    const wxString path = programPaths().projectDefinition(version);
    const auto document = loadDefinitionFile(path);
    if (!document) return Failure{document.error()};
    const wxXmlNode& root = *(*document)->GetRoot();
    // The map has to be read before the tree, whose parser takes it as an argument.
    if (const auto read = map.parseXML(root, path, version); !read) return read;
    if (tree) tree->parseXML(root, map);
    return {};
}

Result<void> readLiveChannels(int version, eLogMap& liveMap, eLogMap& referenceMap) {
    if (const auto read = liveMap.parseXMLFile(programPaths().liveDefinition(version)); !read) return read;
    return referenceMap.parseXMLFile(programPaths().referenceLiveDefinition());
}

// Reads into local maps that are dropped again, so a faulty file shows itself before the maps in
// use are touched.
Result<void> testLiveChannels(int version) {
    eLogMap liveMap, referenceMap(eLogMap::Role::reference);
    return readLiveChannels(version, liveMap, referenceMap);
}

/// What to do, then the reason: the log that has it too may end with the program.
Result<void> forUser(const Result<void>& read) {
    if (read) return read;
    wxLogError("%s", read.error());
    return Failure{localizedText(Text::defaultDefinitionMissing) + "\n\n" + read.error()};
}

} // namespace

DefinitionSwitch::DefinitionSwitch(QorFrame& frame) : m_frame(frame) {
    // The desktops are kept before the switch, because it closes all child windows, and are loaded
    // again only if it succeeded. While an engine is in sight, its frames decide the version and
    // nothing is done.
    liveData().followProject = [this] {
        if (communication().isEngineInSight() || m_liveVersion == m_loadedVersion) return;
        m_frame.desktopCommands().keepDesktops();
        if (switchLiveChannels(m_loadedVersion)) m_frame.desktopCommands().loadDesktops();
    };
}

DefinitionSwitch::~DefinitionSwitch() {
    // The function set in the constructor holds `this`. An empty action replaces it, so that a
    // later call does not reach a destroyed object.
    liveData().followProject = [] {};
}

/// An ECU that is only watched goes on sending frames of its own firmware, whatever project is opened
/// meanwhile.
int DefinitionSwitch::liveVersionFor(int projectVersion) const {
    const eCommunication& link = communication();
    return link.isEngineInSight() && !link.runsProject() ? m_liveVersion : projectVersion;
}

bool DefinitionSwitch::isNeeded(int version) const {
    const eFirmwareInfo& ecu = communication().firmware();
    // A locked ECU does not count as another one, since `switchTo` takes no features or hardware
    // from it; otherwise the answer would stay true after each switch.
    const bool isOtherEcu = ecu.features != configTree().features() || ecu.hardware != m_hardware;
    return version != m_loadedVersion || liveVersionFor(version) != m_liveVersion ||
           (isOtherEcu && !ecu.has(eFirmwareInfo::locked));
}

Result<void> DefinitionSwitch::test(int version) const {
    // Versions are × 1000, so 2006 is shown as 2 and 6. This comes before any file is read, to
    // name the real reason instead of a missing definition.
    if (version > newestFirmwareVersion)
        return Failure{localizedText(Text::ecuNeedsNewerClient, version / 1000, version % 1000)};
    if (m_loadedVersion < 0) return {}; // there is nothing to lose
    // Parsed into a scratch map and without a tree, so the open project is not changed by a test.
    eMemoryMap map(eMemoryMap::Use::scratch);
    const auto read = readProjectDefinition(version, map, nullptr);
    return forUser(read ? testLiveChannels(version) : read);
}

Result<bool> DefinitionSwitch::switchTo(int version, bool force) {
    if (!force && !isNeeded(version)) return false;
    const int liveVersion = liveVersionFor(version);
    // `force` counts as another project, so that the same version is read anew too. If only the
    // ECU's features or hardware differ, the whole block below is passed over and the windows stay
    // open.
    const bool isOtherProject = force || version != m_loadedVersion;
    if (isOtherProject || liveVersion != m_liveVersion) {
        if (const auto tested = test(version); !tested) return Failure{tested.error()};
        m_frame.desktops().closeAllChildren(true); // they show what goes now
        if (isOtherProject) {
            const auto read = readProjectDefinition(version, mainMemoryMap(), &configTree());
            if (!read) return Failure{forUser(read).error()};
            // Has to be set before `loadLiveChannels`, which compares the live version with it and
            // reads the project's channels by it.
            m_loadedVersion = version;
        }
        if (const auto loaded = loadLiveChannels(liveVersion); !loaded) return Failure{loaded.error()};
    }
    if (const eFirmwareInfo& ecu = communication().firmware(); !ecu.has(eFirmwareInfo::locked)) {
        m_hardware = ecu.hardware;
        configTree().setFeatures(ecu.features);
    }
    m_frame.definitionsChanged();
    return true;
}

// Windows are closed only after the test, so a definition that cannot be read costs the user none
// of them.
Result<bool> DefinitionSwitch::switchLiveChannels(int version) {
    if (version == m_liveVersion) return false;
    if (const auto tested = forUser(testLiveChannels(version)); !tested) return Failure{tested.error()};
    m_frame.desktops().closeAllChildren(false); // one of them may be opening a log
    if (const auto loaded = loadLiveChannels(version); !loaded) return Failure{loaded.error()};
    m_frame.definitionsChanged();
    return true;
}

Result<void> DefinitionSwitch::loadLiveChannels(int version) {
    LiveData& live = liveData();
    if (const auto read = forUser(readLiveChannels(version, live.liveMap, live.referenceMap)); !read)
        return read;
    m_liveVersion = version;
    // The map of the last switch goes in any case. A new one is filled only if the versions
    // differ, for example live channels of 2005 beside a project of 2006; with equal versions it
    // stays empty.
    live.projectMap.reset();
    if (version != m_loadedVersion)
        if (const auto read = forUser(live.projectMap.emplace(eLogMap::Role::live, &mainMemoryMap())
                                          .parseXMLFile(programPaths().liveDefinition(m_loadedVersion)));
            !read)
            return read;
    loadLogChannelsConfig(logChannelSettings());
    // Comes after the maps are read, because old settings name channels by index, and the ids are
    // looked up in the live map.
    appSettings().translateOldQuickTuneChannels([](int index) { return liveLogMap().getChannelId(index); });
    return {};
}

bool DefinitionSwitch::setFirmwareVersion(int version) {
    const auto switched = switchTo(version);
    if (switched) return *switched;

    showError(&m_frame, switched.error());
    // Ends the process at once, without destructors or exit handlers, so nothing is saved from a
    // half-loaded program.
    std::_Exit(-1);
}
