#include "UI/shell/clientRun.h"

#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/localizedTexts.h"
#include "UI/framework/darkTheme.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/messageBoxes.h"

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
