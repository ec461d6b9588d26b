#include "Application/memoryMap/memoryMap.h"

#include "Application/memoryMap/memoryMapWatcher.h"
#include "Foundation/helpers/crc16.h"

#include <wx/log.h>

#include <algorithm>

namespace {

/// Both checksums come first in the variables image, and cannot cover themselves.
constexpr int checksumBytes = 4;

} // namespace

std::uint16_t eMemoryMap::variablesChecksum() const {
    return crc16Ccitt(std::span(variablesImage).first(variableSize()).subspan(checksumBytes));
}

std::uint16_t eMemoryMap::tablesChecksum() const {
    return crc16Ccitt(std::span(tablesImage).first(tablesSize()));
}

void eMemoryMap::updateChecksums() {
    setRawValueByName("variablesChecksum", variablesChecksum());
    setRawValueByName("tablesChecksum", tablesChecksum());
}

bool eMemoryMap::areChecksumsCurrent() const {
    const auto holds = [this](SymbolName name, int checksum) {
        return getRawValueByName(name, checksum) == checksum;
    };
    return holds("variablesChecksum", variablesChecksum()) && holds("tablesChecksum", tablesChecksum());
}

void eMemoryMap::scaleTable(SymbolName name, float factor, int addend) {
    eMemoryMapTblEntry* table = getTable(name);
    if (!table) return;
    for (int x = 0; x < table->width; ++x)
        for (int y = 0; y < table->height; ++y)
            table->setRawCell(x, y, static_cast<int>(table->getRawCell(x, y) * factor) + addend);
}

void eMemoryMap::markSaved() {
    m_saved = {firmwareVersion(), variableSize(), tablesSize(), variablesImage, tablesImage, userNames.image};
}

bool eMemoryMap::compareImageWithBackup() const {
    VariablesImage saved = m_saved.variables;
    copyEcuOnlyVariables(variablesImage, saved);
    return m_saved.firmwareVersion == firmwareVersion() && m_saved.variableSize == variableSize() &&
           m_saved.tablesSize == tablesSize() && m_saved.names == userNames.image &&
           compareImages(saved, m_saved.tables, variablesImage, tablesImage);
}

bool eMemoryMap::isProjectOpen() const {
    return m_projectOpen || !projectTitle.empty() || !compareImageWithBackup();
}

void eMemoryMap::copyEcuOnlyVariables(std::span<const std::uint8_t> from, std::span<std::uint8_t> to) const {
    for (const char* name : {"password", "passwdEnabled", "variablesChecksum", "tablesChecksum"}) {
        const eMemoryMapEntry* variable = getVariable(name);
        if (!variable) continue;
        eMemoryMapEntry source = *variable, target = *variable;
        source.setReadOnlyImage(from);
        target.setImage(to);
        if (variable->isString())
            target.setElementBytes(source.elementBytes());
        else
            target.setRawValue(source.getRawValue());
    }
}

bool eMemoryMap::differsFromEcuImage() const {
    return !compareImages(ecuVariables, ecuTables, variablesImage, tablesImage);
}

void eMemoryMap::compareTablesFromMemory() const {
    const bool equal = std::equal(variablesImage.begin() + checksumBytes, variablesImage.end(),
                                  ecuVariables.begin() + checksumBytes);
    if (!equal) wxLogStatus("Tables differs!");
}

bool eMemoryMap::compareImages(const VariablesImage& variablesA, const TablesImage& tablesA,
                               const VariablesImage& variablesB, const TablesImage& tablesB) const {
    const eMemoryMapEntry* initMask = getVariable("initMask");
    const int skipFrom = initMask ? initMask->byteOffset : variableSize();
    const int skipTo = initMask ? skipFrom + initMask->getStorageSize() : variableSize();
    return std::equal(variablesA.begin(), variablesA.begin() + skipFrom, variablesB.begin()) &&
           std::equal(variablesA.begin() + skipTo, variablesA.begin() + variableSize(),
                      variablesB.begin() + skipTo) &&
           std::equal(tablesA.begin(), tablesA.begin() + tablesSize(), tablesB.begin());
}

void eMemoryMap::applyEcuImage() {
    std::copy_n(ecuVariables.begin(), variableSize(), variablesImage.begin());
    std::copy_n(ecuTables.begin(), tablesSize(), tablesImage.begin());
}

void eMemoryMap::saveReferenceCopy() {
    m_referenceTables = tablesImage;
}

eMemoryMap::ProjectState eMemoryMap::projectState() const {
    return {variablesImage, tablesImage, m_referenceTables, userNames,
            projectTitle,   m_saved,     m_projectOpen,     undo.history()};
}

void eMemoryMap::restoreProjectState(const ProjectState& state) {
    variablesImage = state.variables;
    tablesImage = state.tables;
    m_referenceTables = state.referenceTables;
    userNames = state.names;
    projectTitle = state.title;
    m_saved = state.saved;
    m_projectOpen = state.isOpen;
    undo.setHistory(state.history);
    if (watcher) watcher->imagesReplaced();
}
