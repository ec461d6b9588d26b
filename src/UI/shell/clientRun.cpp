/*
 * Builds the whole client, shows it and takes it down again. The constructor reads the settings,
 * prepares the user's folders, connects the objects of the run and creates the frame last, still
 * hidden. show() comes after it: it tells what the constructor found, loads the desktops and only
 * then starts the link and the update check. The destructor removes the frame first, because the
 * frame uses the other members.
 */
#include "UI/shell/clientRun.h"

#include "Application/desktops/defaultLayouts.h"
#include "Application/shell/systemKeys.h"
#include "Core/converter/converterList.h"
#include "Foundation/files/crashReporter.h"
#include "Foundation/files/deliveredFiles.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/quickSaves.h"
#include "UI/commands/clientWindows.h"
#include "UI/commands/commandHandlers.h"
#include "UI/connection/clientLink.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/nativeWindow.h"
#include "UI/framework/toolkitSetup.h"
#include "UI/help/helpSidePanel.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/statusBar.h"
#include "UI/updates/updateChecker.h"

#include <wx/app.h>
#include <wx/stdpaths.h>

namespace {

/// The frame is small for a moment, which must not cost the panels their room.
void showFrame(QorFrame& frame) {
    // Both values are put back after the layout and the maximizing, and the size event then lays
    // the frame out with them.
    const int explorerWidth = appSettings().panelSize;
    const bool showsHelp = frame.helpPanel().isOpen();
    frame.applyDpiLayout(); // panels without a size have no room for their scroll bars, and GTK complains
    showMaximized(frame);
    appSettings().panelSize = explorerWidth;
    frame.helpPanel().setOpen(showsHelp);
    frame.SendSizeEvent();
}

} // namespace

ClientSurroundings ClientSurroundings::ofSystem(const wxString& programFolder) {
    return {.programFolder = programFolder,
            .userValuesFile = UserRegistry::standardFile(),
            .documentsFolder = wxStandardPaths::Get().GetDocumentsDir(),
            .wantedPorts = ::wantedPorts()};
}

// Members are built in the order of their declaration in the class, whatever the order here. That
// order matters: m_registry asks m_paths for a file, and m_help takes the tree, the map and the
// live data.
ClientRun::ClientRun(const ClientSurroundings& surroundings)
    : m_wantedPorts(surroundings.wantedPorts), m_paths(surroundings.programFolder),
      m_registry(surroundings.userValuesFile, m_paths->deliveredValuesFile()),
      m_devices(*m_registry, surroundings.documentsFolder), m_mathChannels(*m_live),
      m_channelSettings(*m_live),
      m_help(HelpSubjects{*m_tree, *m_map, m_live->liveMap}, *m_settings, m_paths->helpFolder(),
             m_registry->text(StoredValue::helpSourceFolder)),
      m_link(*m_map, static_cast<std::uint8_t>(m_registry->number(StoredValue::customCommandMarker))),
      m_recorder(*m_live) {
    wxUpdateUIEvent::SetUpdateInterval(-1); // nobody waits for these events, which cost time at every turn
    m_documentsFound = m_devices->chooseDocumentsFolder();

    // These are the values of a first start. They are set before loadConfig(), as setting them
    // later would overwrite what it loads.
    const PanelWidths first = firstPanelWidths();
    m_settings->panelSize = first.explorer;
    m_settings->helpPanelWidth = first.help;
    m_settings->helpPanelShow = eHelpSidePanel::hasRoomOnScreen();
    fillQuickTuneCells(*m_settings);
    (void)takeFilesSetAside(); // of a run before this one
    loadConfig();
    m_changedShortcuts = takeSystemKeysBack(*m_shortcuts);
    // The language is read through the settings at the time of the call, so no copy of it is kept
    // here.
    initLanguage([this] { return m_settings->getValue(Option::uiLanguage); });
    setSupportEmail(m_registry->text(StoredValue::supportEmail));
    traceWorkArea();
    if (m_settings->darkModeActive) useDarkTheme();
    m_icons->load();

    m_devices->initialize();
    setCrashReportFolder(documentPaths().productFolder());
    copyDeliveredFiles();
    m_mathChannels->load(documentPaths().mathChannelsFile());
    removeUnfinishedFiles(documentPaths().productFolder());
    // Logs may be left in the folder in use now and in the one that was left, so both are looked
    // through.
    for (const wxString& folder : {documentPaths().productFolder(), m_devices->leftProductFolder()})
        m_recorder->recoverLogs(folder);
    m_map->ecu = &*m_link;
    // The function is stored here but uses m_frame, which is created further down; it must not be
    // called before that. A failed copy is returned as a failure and nothing is said in the status
    // bar.
    m_map->home.keepCopy = [this](eMemoryMap& values) -> Result<void> {
        const auto reason = values.home.areLeftBehind() ? CopyReason::exit : CopyReason::replaced;
        const auto copy = writeQuickSaveCopy(values, reason);
        if (!copy) return Failure{copy.error()};
        m_frame->statusBar().say(localizedText(Text::copyIsKept, documentPaths().nameWithCar(*copy)));
        return {};
    };

    m_frame = new QorFrame(clientWindows(), commandHandlers());
    m_frame->definitions().setFirmwareVersion(newestFirmwareVersion);
    m_frame->updateTitle();
    m_frame->commands().refresh();
}

ClientRun::~ClientRun() {
    if (!m_frame) return; // the user has closed it, and it is gone
    // A frame that is already scheduled is deleted by the idle processing. Deleting it here as
    // well would destroy it twice.
    if (wxTheApp->IsScheduledForDestruction(m_frame))
        wxTheApp->ProcessIdle();
    else
        delete m_frame.get();
    wxASSERT_MSG(!m_frame, "the frame needs what goes now");
}

/// A pull counts with the mass and the gears of its car. Another map for the connected one has the same.
void ClientRun::clearMeasurements(ValuesHome::Successor successor) {
    const bool isOtherCar = successor == ValuesHome::Successor::car;
    // A dyno run is kept only when another map of the same car follows values that came from the
    // car. Clearing resets every field but the revision, which goes up, say from 7 to 8, so that a
    // change can be noticed.
    if (isOtherCar || !m_map->home.isFromCar()) *m_dynoRun = {.revision = m_dynoRun->revision + 1};
    // A scope recording with a file name is kept even for another car.
    if (isOtherCar && m_scope->fileName.empty()) *m_scope = {.revision = m_scope->revision + 1};
}

void ClientRun::show() {
    showFrame(*m_frame);
    if (!m_documentsFound)
        showInformation(m_frame, Text::defaultDocumentsFolderUsed, Text::importantInformation);
    if (!m_changedShortcuts.empty())
        showInformation(m_frame, localizedText(Text::systemKeysTakenBack, m_changedShortcuts),
                        Text::importantInformation);
    // The constructor has already taken and dropped the files of the previous run, so these were
    // set aside since then.
    if (const wxString files = takeFilesSetAside(); !files.empty())
        showWarning(m_frame, localizedText(Text::filesSetAside, files), Text::importantInformation);
    // The layouts are made for the size of the maximized area, and they are copied before
    // loadDesktops() runs.
    copyDefaultLayouts(getDpiScale(), m_frame->maximizedMdiArea());
    m_frame->desktopCommands().loadDesktops();
    m_frame->attachLink(createLink(*m_frame, m_wantedPorts));
    m_updateChecker = std::make_unique<RunObject<SoftwareUpdateChecker>>(*m_frame, newestFirmwareVersion);
}

void ClientRun::endSession() {
    // The weak reference is null once the frame is gone, and then there is nothing left to end.
    if (m_frame) m_frame->endSession();
}
