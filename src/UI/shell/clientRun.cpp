#include "UI/shell/clientRun.h"

#include "Application/desktops/defaultLayouts.h"
#include "Core/converter/converterList.h"
#include "Foundation/files/crashReporter.h"
#include "Foundation/files/deliveredFiles.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/textNames.h"
#include "UI/commands/clientWindows.h"
#include "UI/commands/commandHandlers.h"
#include "UI/connection/clientLink.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/framework/darkTheme.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/messageBoxes.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/mainFrame.h"

#include <wx/app.h>
#include <wx/stdpaths.h>

ClientSurroundings ClientSurroundings::ofSystem(const wxString& programFolder) {
    return {.programFolder = programFolder,
            .userValuesFile = UserRegistry::standardFile(),
            .documentsFolder = wxStandardPaths::Get().GetDocumentsDir(),
            .wantedPorts = ::wantedPorts()};
}

ClientRun::ClientRun(const ClientSurroundings& surroundings)
    : m_wantedPorts(surroundings.wantedPorts), m_paths(surroundings.programFolder),
      m_registry(surroundings.userValuesFile, m_paths->deliveredValuesFile()),
      m_devices(*m_registry, surroundings.documentsFolder), m_mathChannels(*m_live),
      m_channelSettings(*m_live),
      m_help(HelpSubjects{*m_tree, *m_map, m_live->liveMap}, *m_settings, m_paths->helpFolder(),
             m_registry->text(StoredValue::helpSourceFolder)),
      m_link(*m_map, static_cast<std::uint8_t>(m_registry->number(StoredValue::customCommandMarker))),
      m_recorder(m_live->frames) {
    wxUpdateUIEvent::SetUpdateInterval(-1); // nobody waits for these events, which cost time at every turn
    const bool documentsFound = m_devices->chooseDocumentsFolder();

    m_shortcuts->setDefaults();
    m_settings->panelSize = std::min(600, scaled(m_settings->panelSize));
    // At a first start on a small screen, the delivered desktops need the room of the help panel.
    m_settings->helpPanelWidth = std::min(scaled(m_settings->helpPanelWidth), workArea().width / 4);
    m_settings->helpPanelShow = workArea().width >= scaled(1800);
    loadConfig();
    initLanguage([this] { return m_settings->getValue(Option::uiLanguage); });
    setSupportEmail(m_registry->text(StoredValue::supportEmail));
    traceWorkArea();
    if (m_settings->darkModeActive) useDarkTheme();
    showMenuPictures();
    m_icons->load();

    if (!documentsFound)
        showInformation(nullptr, Text::defaultDocumentsFolderUsed, Text::importantInformation);
    m_devices->initialize();
    setCrashReportFolder(documentPaths().productFolder());
    copyDeliveredFiles();
    copyDefaultLayouts(getDpiScale());
    m_mathChannels->load(documentPaths().mathChannelsFile());
    m_recorder->recoverLogs(documentPaths().productFolder());
    m_map->ecu = &*m_link;

    m_frame = new QorFrame(clientWindows(), commandHandlers());
    m_installedFrame = std::make_unique<ProgramObject<QorFrame>>(*m_frame);
    m_frame->definitions().setFirmwareVersion(newestFirmwareVersion);
    m_map->saveReferenceCopy();
    m_frame->updateTitle();
    m_frame->commands().refresh();
}

ClientRun::~ClientRun() {
    if (!m_frame) return; // the user has closed it, and it is gone
    if (wxTheApp->IsScheduledForDestruction(m_frame))
        wxTheApp->ProcessIdle();
    else
        delete m_frame.get();
    wxASSERT_MSG(!m_frame, "the frame needs what goes now");
}

void ClientRun::show() {
    m_frame->Maximize();
    m_frame->Show();
    m_frame->applyDpiLayout();
    m_frame->desktopCommands().loadDesktops();
    m_frame->attachLink(std::make_unique<ClientLink>(*m_frame, m_wantedPorts));
}
