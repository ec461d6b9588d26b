#pragma once

#include "Application/autotune/autotuneRecord.h"
#include "Application/autotune/cellLocks.h"
#include "Application/channels/logChannelSettings.h"
#include "Application/configTree/configTree.h"
#include "Application/desktops/sharedChannels.h"
#include "Application/dyno/dynoSamples.h"
#include "Application/help/helpDatabase.h"
#include "Application/liveData/liveData.h"
#include "Application/math/mathChannelStore.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/dependentSettings.h"
#include "Application/scope/scopeData.h"
#include "Application/wizards/calibrationManager.h"
#include "Core/link/communication.h"
#include "Core/link/deviceManager.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/files/userRegistry.h"
#include "Foundation/settings/optionsFile.h"
#include "UI/framework/iconStore.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/tables/glContext.h"

#include <wx/weakref.h>

class QorFrame;
class SoftwareUpdateChecker;

/// What a run of the client finds outside itself.
struct ClientSurroundings {
    wxString programFolder;   ///< with the data that the program is delivered with
    wxString userValuesFile;  ///< see UserRegistry
    wxString documentsFolder; ///< the user's standard documents folder
    wxString wantedPorts;     ///< see Core/converter/converterList.h

    /// As the system and its user have it.
    static ClientSurroundings ofSystem(const wxString& programFolder);
};

/// An object of the run, together with the name by which the whole program knows it.
template <typename T>
class RunObject {
public:
    template <typename... Arguments>
    explicit RunObject(Arguments&&... arguments) : m_object(std::forward<Arguments>(arguments)...) {}

    T& operator*() { return m_object; }
    T* operator->() { return &m_object; }

private:
    T m_object;
    ProgramObject<T> m_installed{m_object};
};

/// The whole client: everything that lives as long as the program, in the order in which it is built, and the
/// main frame on top. It goes in reverse.
///
/// `runMode()` has to be settled before. Tests build a client of their own over a temporary folder.
class ClientRun {
public:
    explicit ClientRun(const ClientSurroundings& surroundings);
    ~ClientRun();
    ClientRun(const ClientRun&) = delete;
    ClientRun& operator=(const ClientRun&) = delete;

    QorFrame& frame() { return *m_frame; }

    /// Shows the frame with the user's desktops, and begins to look for an ECU and for updates.
    void show();
    /// The system asks the program to end.
    void endSession();

private:
    void clearMeasurements(ValuesHome::Successor successor);

    wxString m_wantedPorts;
    bool m_documentsFound = true;
    wxString m_changedShortcuts; ///< in words, to be told
    RunObject<ProgramPaths> m_paths;
    RunObject<UserRegistry> m_registry;
    RunObject<eDeviceManager> m_devices;
    RunObject<eShortcutTable> m_shortcuts;
    RunObject<eAppSettings> m_settings;
    RunObject<StoredOptions> m_storedOptions;
    RunObject<eIconStore> m_icons;
    RunObject<eGLContext> m_openGl;

    RunObject<eCalibrationManager> m_calibrations{m_paths->sensorsFile()};
    RunObject<eMemoryMap> m_map;
    RunObject<eConfigTreeStructure> m_tree;
    DependentSettings m_dependentSettings{*m_map, *m_tree};
    RunObject<LiveData> m_live{&*m_map};
    RunObject<MathChannelStore> m_mathChannels;
    RunObject<LogChannelSettings> m_channelSettings;
    RunObject<SharedChannels> m_sharedChannels;
    RunObject<eHelpDatabase> m_help;
    RunObject<eRtaCellLocks> m_cellLocks;
    RunObject<eAutotuneRecord> m_autotune;
    RunObject<eCommunication> m_link;
    RunObject<FrameRecorder> m_recorder;
    RunObject<ScopeData> m_scope;
    RunObject<DynoRun> m_dynoRun;

    // What they know of the open values goes with these.
    ValuesHome::Listener m_locksForget{m_map->home, [this](auto) { m_cellLocks->clear(); }};
    ValuesHome::Listener m_autotuneForgets{m_map->home, [this](auto) { m_autotune->clear(); }};
    ValuesHome::Listener m_measurementsGo{m_map->home,
                                          [this](auto successor) { clearMeasurements(successor); }};

    wxWeakRef<QorFrame> m_frame;
    std::unique_ptr<RunObject<SoftwareUpdateChecker>> m_updateChecker;
};
