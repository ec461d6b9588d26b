#include "Application/memoryMap/memoryMap.h"

#include "Application/memoryMap/definitionFile.h"
#include "Application/memoryMap/memoryMapReader.h"
#include "Application/memoryMap/memoryMapWatcher.h"

#include <wx/filename.h>
#include <wx/log.h>

#include <algorithm>

eMemoryMap::eMemoryMap(Use use) : userNames(use == Use::main), undo(*this), m_use(use) {}

eMemoryMap::eMemoryMap(const eMemoryMap& other)
    : variablesImage(other.variablesImage), tablesImage(other.tablesImage), ecuVariables(other.ecuVariables),
      ecuTables(other.ecuTables), userNames(false), projectTitle(other.projectTitle),
      projectFirmwareVersion(other.projectFirmwareVersion), projectVersion(other.projectVersion), undo(*this),
      m_use(Use::scratch), m_definition(other.m_definition), m_variableNames(other.m_variableNames),
      m_tableNames(other.m_tableNames), m_initMasks(other.m_initMasks),
      m_referenceTables(other.m_referenceTables), m_saved(other.m_saved) {
    userNames.image = other.userNames.image;
    bindImages();
}

Result<void> eMemoryMap::parseXMLFile(const wxString& path, int firmwareVersion) {
    const auto document = loadDefinitionFile(path);
    if (!document) {
        wxLogStatus("XML file %s not found! eMemoryMap::parseXMLFile aborted ", path);
        return Failure{document.error()};
    }
    return parseXML(*(*document)->GetRoot(), path, firmwareVersion);
}

Result<void> eMemoryMap::parseXML(const wxXmlNode& root, const wxString& path, int firmwareVersion) {
    Result<MemoryMapDefinition> definition =
        readMemoryMap(root, wxFileName(path).GetFullName(), firmwareVersion);
    if (!definition) return Failure{definition.error()};
    adopt(std::move(*definition));
    return {};
}

/// Neither definitions nor project files hold the device password, so it outlives a change of both.
void eMemoryMap::adopt(MemoryMapDefinition definition) {
    const eMemoryMapEntry* password = getVariable("password");
    const auto passwordBytes = password ? password->elementBytes() : std::span<const std::uint8_t>();
    const std::vector<std::uint8_t> keptPassword(passwordBytes.begin(), passwordBytes.end());
    const int keptSwitch = getRawValueByName("passwdEnabled");

    m_definition = std::move(definition);
    m_variableNames.clear();
    for (const eMemoryMapEntry& variable : m_definition.variables)
        m_variableNames.add(variable.name);
    m_tableNames.clear();
    for (const eMemoryMapTblEntry& table : m_definition.tables)
        m_tableNames.add(table.name);
    m_initMasks.clear();
    variablesImage.fill(0);
    tablesImage.fill(0);
    bindImages();

    if (eMemoryMapEntry* newPassword = getVariable("password")) newPassword->setElementBytes(keptPassword);
    setRawValueByName("passwdEnabled", keptSwitch);
    setDefaults();
    undo.clear(); // its images have the layout of the definition before
}

void eMemoryMap::bindImages() {
    for (eMemoryMapEntry& variable : m_definition.variables)
        variable.setImage(variablesImage);
    for (eMemoryMapTblEntry& table : m_definition.tables) {
        table.setImage(tablesImage);
        table.setReferenceImage(m_referenceTables);
    }
}

// Defaults

void eMemoryMap::setDefaults(bool includePassword) {
    for (eMemoryMapEntry& variable : m_definition.variables) {
        const bool isPassword = variable.name == L"password" || variable.name == L"passwdEnabled";
        if (includePassword || !isPassword) variable.setDefault();
    }
    for (eMemoryMapTblEntry& table : m_definition.tables)
        table.restoreDefaults();
    userNames.reset();
    if (!isScratch()) updateChecksums();
    markSaved();
    if (watcher) watcher->imagesReplaced();
}

void eMemoryMap::loadUserNames(const wxXmlNode& project) {
    constexpr int layoutChange = 3026;
    userNames.load(project);
    if (firmwareVersion() >= layoutChange && projectFirmwareVersion < layoutChange) userNames.convertLayout();
}
