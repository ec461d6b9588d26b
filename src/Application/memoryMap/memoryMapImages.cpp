#include "Application/memoryMap/memoryMap.h"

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

void eMemoryMap::scaleTable(SymbolName name, float factor, int addend) {
    eMemoryMapTblEntry* table = getTable(name);
    if (!table) return;
    for (int x = 0; x < table->width; ++x)
        for (int y = 0; y < table->height; ++y)
            table->setRawCell(x, y, static_cast<int>(table->getRawCell(x, y) * factor) + addend);
}

void eMemoryMap::markSaved() {
    m_saved = {firmwareVersion(), variableSize(), tablesSize(), variablesImage, tablesImage};
}

bool eMemoryMap::compareImageWithBackup() const {
    return m_saved.firmwareVersion == firmwareVersion() && m_saved.variableSize == variableSize() &&
           m_saved.tablesSize == tablesSize() &&
           compareImages(m_saved.variables, m_saved.tables, variablesImage, tablesImage);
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
