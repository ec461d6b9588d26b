/*
 * Keeps a firmware's variables and tables together with the byte images that hold their values,
 * and finds, fills, compares and checksums them. The entries work through views of the images:
 * bindImages points them at this object's arrays, so it has to run whenever the definition has
 * been copied or replaced. A new definition comes in through parseXML and adopt, which clear the
 * images and then set the defaults. On a main map setDefaults also renews the checksums, which
 * cover the values and so come last.
 */
#include "Application/memoryMap/memoryMap.h"

#include "Application/memoryMap/definitionFile.h"
#include "Application/memoryMap/memoryMapReader.h"
#include "Foundation/helpers/crc16.h"

#include <wx/filename.h>
#include <wx/log.h>

#include <algorithm>

namespace {

constexpr char passwordName[] = "password";
constexpr char passwordSwitchName[] = "passwdEnabled";
constexpr const char* ecusOwn[] = {passwordName, passwordSwitchName, "variablesChecksum", "tablesChecksum",
                                   "initMask"};

/// Both checksums come first in the variables image, and cannot cover themselves.
constexpr int checksumBytes = 4;

} // namespace

bool isDevicePassword(const eMemoryMapEntry& variable) {
    return variable.name == passwordName || variable.name == passwordSwitchName;
}

bool belongsToEcu(const eMemoryMapEntry& variable) {
    return std::count(std::begin(ecusOwn), std::end(ecusOwn), variable.name) > 0;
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
    // The copied entries still point at the images of `other`; without this, an edit of the copy
    // would change the original.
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
    // Read while the old definition still tells where the password lies. It goes back in once the
    // images are cleared, and before setDefaults, which on a main map computes the checksum over
    // it. Where the new definition gives it another length, setElementBytes fills it with zeros.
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
    home.replaced(ValuesHome::Origin::defaults());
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
        // The defaults are restored under the limits of the definition; the limits in force before
        // come back afterwards.
        const auto shown = table.exchangeLimits(table.definedLimits);
        table.restoreDefaults();
        table.exchangeLimits(shown);
    }
    userNames.reset();
    if (!isScratch()) updateChecksums();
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
    // A project of 3020 in a map of 3075 is converted, one of 3040 is not, and in a map below 3026
    // none is. So projectFirmwareVersion must be set before the names are loaded.
    if (firmwareVersion() >= layoutChange && projectFirmwareVersion < layoutChange) userNames.convertLayout();
}

// Lookups

int eMemoryMap::findVariableIndex(SymbolName name) const {
    return m_variableNames.find(name);
}

eMemoryMapEntry* eMemoryMap::getVariable(SymbolName name) {
    return const_cast<eMemoryMapEntry*>(std::as_const(*this).getVariable(name));
}

const eMemoryMapEntry* eMemoryMap::getVariable(SymbolName name) const {
    const int index = findVariableIndex(name);
    // Points into the definition's vector, so a pointer kept across adopt is no longer valid.
    return index < 0 ? nullptr : &m_definition.variables[index];
}

float eMemoryMap::getVariableValue(SymbolName name, float otherwise) const {
    const eMemoryMapEntry* variable = getVariable(name);
    return variable ? variable->getValue() : otherwise;
}

int eMemoryMap::getRawValueByName(SymbolName name, int otherwise) const {
    const eMemoryMapEntry* variable = getVariable(name);
    return variable ? variable->getRawValue() : otherwise;
}

void eMemoryMap::setRawValueByName(SymbolName name, int raw) {
    if (eMemoryMapEntry* variable = getVariable(name)) variable->setRawValue(raw);
}

int eMemoryMap::findTableIndex(SymbolName name) const {
    constexpr int autotuneTable = 10;
    static const wxString autotune = "Autotune";
    // The alias goes before the names and is not checked against the number of tables, so the
    // index may lie past the end; getTable tests for that.
    return name == autotune ? autotuneTable : m_tableNames.find(name);
}

eMemoryMapTblEntry* eMemoryMap::getTable(SymbolName name) {
    return const_cast<eMemoryMapTblEntry*>(std::as_const(*this).getTable(name));
}

const eMemoryMapTblEntry* eMemoryMap::getTable(SymbolName name) const {
    const int index = findTableIndex(name);
    return index < 0 || index >= std::ssize(m_definition.tables) ? nullptr : &m_definition.tables[index];
}

int eMemoryMap::getTablesUsedSize() const {
    if (m_definition.tables.empty()) return 0;
    // Counts up to the end of the last table in the list, which is right as long as none listed
    // earlier reaches further.
    const eMemoryMapTblEntry& last = m_definition.tables.back();
    return last.byteOffset + last.getByteSize();
}

// Images

std::uint16_t eMemoryMap::variablesChecksum(const VariablesImage& image) const {
    // With 4096 bytes in use, 4092 go into the checksum, from offset 4 on.
    return crc16Ccitt(std::span(image).first(variableSize()).subspan(checksumBytes));
}

std::uint16_t eMemoryMap::tablesChecksum(const TablesImage& image) const {
    return crc16Ccitt(std::span(image).first(tablesSize()));
}

void eMemoryMap::updateChecksums() {
    // Storing the table checksum next leaves this one valid, as both lie in the bytes that it
    // skips.
    setRawValueByName("variablesChecksum", variablesChecksum());
    setRawValueByName("tablesChecksum", tablesChecksum());
}

bool eMemoryMap::areChecksumsCurrent() const {
    const auto holds = [this](SymbolName name, int checksum) {
        // A checksum that the definition lacks reads as the wanted value and so counts as current.
        return getRawValueByName(name, checksum) == checksum;
    };
    return holds("variablesChecksum", variablesChecksum()) && holds("tablesChecksum", tablesChecksum());
}

std::vector<const eMemoryMapEntry*> eMemoryMap::checksumVariables() const {
    std::vector variables{getVariable("variablesChecksum"), getVariable("tablesChecksum")};
    std::erase(variables, nullptr);
    return variables;
}

void eMemoryMap::outdateChecksums() {
    // Flipping the lowest bit is sure to give another value, such as 0x1235 for 0x1234, and one
    // wrong checksum is enough for areChecksumsCurrent. Checksums that are outdated already stay
    // as they are.
    if (areChecksumsCurrent()) setRawValueByName("variablesChecksum", variablesChecksum() ^ 1);
}

void eMemoryMap::scaleTable(SymbolName name, float factor, int addend) {
    eMemoryMapTblEntry* table = getTable(name);
    if (!table) return;
    // The product is cut toward zero before the addend comes in: a cell of 25 with factor 0.5 and
    // addend 3 becomes 12 + 3 = 15.
    for (int x = 0; x < table->width; ++x)
        for (int y = 0; y < table->height; ++y)
            table->setRawCell(x, y, static_cast<int>(table->getRawCell(x, y) * factor) + addend);
}

void eMemoryMap::copyEcuOnlyVariables(std::span<const std::uint8_t> from, std::span<std::uint8_t> to) const {
    for (const char* name : ecusOwn) {
        const eMemoryMapEntry* variable = getVariable(name);
        if (!variable) continue;
        // Copies of the entry are bound to the two images, so the map's own entry stays bound to
        // its own. Numbers go over by value and not by byte, which keeps the neighbours of a bit
        // field.
        eMemoryMapEntry source = *variable, target = *variable;
        source.setReadOnlyImage(from);
        target.setImage(to);
        target.copyValue(source);
    }
}

bool eMemoryMap::differsFromEcuImage() const {
    return !compareImages(ecuVariables, ecuTables, variablesImage, tablesImage);
}

bool eMemoryMap::compareImages(const VariablesImage& variablesA, const TablesImage& tablesA,
                               const VariablesImage& variablesB, const TablesImage& tablesB) const {
    // Giving this copy the ECU's own variables from A makes them equal on both sides, so they drop
    // out of the comparison, and the caller's image stays as it is.
    VariablesImage alike = variablesB;
    copyEcuOnlyVariables(variablesA, alike);
    return std::equal(variablesA.begin(), variablesA.begin() + variableSize(), alike.begin()) &&
           std::equal(tablesA.begin(), tablesA.begin() + tablesSize(), tablesB.begin());
}

eMemoryMap::ProjectState eMemoryMap::projectState() const {
    return {variablesImage, tablesImage, m_referenceTables, userNames,
            ecuVariables,   ecuTables,   home.state(),      undo.history()};
}

void eMemoryMap::restoreProjectState(const ProjectState& state) {
    // Assigning to the arrays leaves them at their addresses, so the entries stay bound and
    // bindImages is not needed.
    variablesImage = state.variables;
    tablesImage = state.tables;
    m_referenceTables = state.referenceTables;
    userNames = state.names;
    home.setState(state.home);
    ecuVariables = state.ecuVariables;
    ecuTables = state.ecuTables;
    undo.setHistory(state.history);
    // Comes last, when images, names and history are all back in place.
    home.tell(ValuesHome::Successor::project);
}
