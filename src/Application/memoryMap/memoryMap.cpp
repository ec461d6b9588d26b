#include "Application/memoryMap/memoryMap.h"

#include "Application/memoryMap/definitionFile.h"
#include "Application/memoryMap/memoryMapReader.h"

#include <wx/filename.h>
#include <wx/log.h>

namespace {

constexpr char passwordName[] = "password";
constexpr char passwordSwitchName[] = "passwdEnabled";

} // namespace

bool isDevicePassword(const eMemoryMapEntry& variable) {
    return variable.name == passwordName || variable.name == passwordSwitchName;
}

eMemoryMap::eMemoryMap(Use use) : userNames(use == Use::main), undo(*this), m_use(use) {}

eMemoryMap::eMemoryMap(const eMemoryMap& other)
    : variablesImage(other.variablesImage), tablesImage(other.tablesImage), ecuVariables(other.ecuVariables),
      ecuTables(other.ecuTables), userNames(false), projectFirmwareVersion(other.projectFirmwareVersion),
      projectVersion(other.projectVersion), undo(*this), m_use(Use::scratch),
      m_definition(other.m_definition), m_variableNames(other.m_variableNames),
      m_tableNames(other.m_tableNames), m_initMasks(other.m_initMasks),
      m_referenceTables(other.m_referenceTables) {
    home.setState(other.home.state());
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
    adopt(std::move(*definition), path);
    return {};
}

void eMemoryMap::adopt(MemoryMapDefinition definition, const wxString& path) {
    home.giveWay();
    const ePasswordSettings password = getPasswordSettings();
    m_definition = std::move(definition);
    m_variableNames.clear(path);
    for (const eMemoryMapEntry& variable : m_definition.variables)
        m_variableNames.add(variable.name);
    m_tableNames.clear(path);
    for (eMemoryMapTblEntry& table : m_definition.tables) {
        m_tableNames.add(table.name);
        table.definedLimits = {table.min, table.max};
    }
    m_initMasks.clear();
    variablesImage.fill(0);
    tablesImage.fill(0);
    bindImages();

    setPasswordSettings(password);
    setDefaults();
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

void eMemoryMap::setDefaults() {
    for (eMemoryMapEntry& variable : m_definition.variables)
        if (!isDevicePassword(variable)) variable.setDefault();
    for (eMemoryMapTblEntry& table : m_definition.tables) {
        const auto shown = table.exchangeLimits(table.definedLimits);
        table.restoreDefaults();
        table.exchangeLimits(shown);
    }
    userNames.reset();
    if (!isScratch()) updateChecksums();
    home.cameFrom({}, 0);
    home.replaced();
}

ePasswordSettings eMemoryMap::getPasswordSettings() const {
    ePasswordSettings settings{.enabled = getRawValueByName(passwordSwitchName)};
    if (const eMemoryMapEntry* password = getVariable(passwordName)) {
        const auto bytes = password->elementBytes();
        settings.password.assign(bytes.begin(), bytes.end());
    }
    return settings;
}

void eMemoryMap::setPasswordSettings(const ePasswordSettings& settings) {
    if (eMemoryMapEntry* password = getVariable(passwordName)) password->setElementBytes(settings.password);
    setRawValueByName(passwordSwitchName, settings.enabled);
}

void eMemoryMap::loadUserNames(const wxXmlNode& project) {
    constexpr int layoutChange = 3026;
    userNames.load(project);
    if (firmwareVersion() >= layoutChange && projectFirmwareVersion < layoutChange) userNames.convertLayout();
}
