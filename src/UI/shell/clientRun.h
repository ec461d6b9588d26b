#pragma once

#include "Application/channels/logChannelSettings.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/deviceManager.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/files/userRegistry.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/shortcuts/shortcutTable.h"
#include "UI/framework/iconStore.h"

#include <memory>

class ClientLink;

/// What lives as long as the program, in the order in which it is built. The windows come after it and go
/// before it.
class ClientRun {
public:
    explicit ClientRun(const wxString& programFolder);
    ~ClientRun();

    /// Loads the newest definitions and begins to look for an ECU. False when the program's data is broken;
    /// the user has been told.
    bool start();

private:
    ProgramPaths m_paths;
    ProgramObject<ProgramPaths> m_installedPaths{m_paths};
    UserRegistry m_registry;
    ProgramObject<UserRegistry> m_installedRegistry{m_registry};
    eDeviceManager m_devices;
    ProgramObject<eDeviceManager> m_installedDevices{m_devices};
    eShortcutTable m_shortcuts;
    ProgramObject<eShortcutTable> m_installedShortcuts{m_shortcuts};
    eAppSettings m_settings;
    ProgramObject<eAppSettings> m_installedSettings{m_settings};
    eIconStore m_icons;
    ProgramObject<eIconStore> m_installedIcons{m_icons};
    eMemoryMap m_memoryMap;
    ProgramObject<eMemoryMap> m_installedMemoryMap{m_memoryMap};
    LiveData m_liveData;
    ProgramObject<LiveData> m_installedLiveData{m_liveData};
    LogChannelSettings m_channelSettings{m_liveData};
    ProgramObject<LogChannelSettings> m_installedChannelSettings{m_channelSettings};
    std::unique_ptr<ClientLink> m_link;
};
