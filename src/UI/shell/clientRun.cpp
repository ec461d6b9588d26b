#include "UI/shell/clientRun.h"

#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/localizedTexts.h"
#include "UI/framework/darkTheme.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programTitle.h"
#include "UI/shell/clientLink.h"
#include "UI/shell/definitionSwitch.h"

#include <wx/log.h>
#include <wx/stdpaths.h>

ClientRun::ClientRun(const wxString& programFolder)
    : m_paths(programFolder), m_registry(UserRegistry::standardFile(), m_paths.deliveredValuesFile()),
      m_devices(m_registry, wxStandardPaths::Get().GetDocumentsDir()) {
    const bool documentsFound = m_devices.chooseDocumentsFolder();

    m_shortcuts.setDefaults();
    m_settings.panelSize = std::min(600, scaled(m_settings.panelSize));
    loadConfig();
    initLanguage([this] { return m_settings.getValue(Option::uiLanguage); });
    if (m_settings.darkModeActive) useDarkTheme();
    m_icons.load();

    if (!documentsFound) localizedMessageBox(localizedText(11), localizedText(12), wxOK | wxICON_INFORMATION);
    m_devices.initialize();
}

ClientRun::~ClientRun() = default;

bool ClientRun::start() {
    if (const auto loaded = loadDefinitions(newestFirmwareVersion); !loaded) {
        wxLogStatus("%s", loaded.error());
        localizedMessageBox(localizedText(55), programTitle(), wxOK | wxICON_ERROR);
        return false;
    }
    m_link = std::make_unique<ClientLink>();
    return true;
}
