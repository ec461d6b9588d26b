#include "Application/memoryMap/memoryMap.h"

#include "Foundation/helpers/crc16.h"

#include <algorithm>

namespace {

/// Both checksums come first in the variables image, and cannot cover themselves.
constexpr int checksumBytes = 4;

constexpr const char* ecusOwn[] = {"password", "passwdEnabled", "variablesChecksum", "tablesChecksum",
                                   "initMask"};

} // namespace

bool belongsToEcu(const eMemoryMapEntry& variable) {
    return std::find(std::begin(ecusOwn), std::end(ecusOwn), variable.name) != std::end(ecusOwn);
}

std::uint16_t eMemoryMap::variablesChecksum(const VariablesImage& image) const {
    return crc16Ccitt(std::span(image).first(variableSize()).subspan(checksumBytes));
}

std::uint16_t eMemoryMap::tablesChecksum(const TablesImage& image) const {
    return crc16Ccitt(std::span(image).first(tablesSize()));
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

void eMemoryMap::copyEcuOnlyVariables(std::span<const std::uint8_t> from, std::span<std::uint8_t> to) const {
    for (const char* name : ecusOwn) {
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

bool eMemoryMap::compareImages(const VariablesImage& variablesA, const TablesImage& tablesA,
                               const VariablesImage& variablesB, const TablesImage& tablesB) const {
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
    variablesImage = state.variables;
    tablesImage = state.tables;
    m_referenceTables = state.referenceTables;
    userNames = state.names;
    home.setState(state.home);
    ecuVariables = state.ecuVariables;
    ecuTables = state.ecuTables;
    undo.setHistory(state.history);
    home.tell(ValuesHome::Successor::project);
}
