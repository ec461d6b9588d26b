#include "Application/memoryMap/memoryMap.h"

int eMemoryMap::findVariableIndex(SymbolName name) const {
    return m_variableNames.find(name);
}

eMemoryMapEntry* eMemoryMap::getVariable(SymbolName name) {
    const int index = findVariableIndex(name);
    return index < 0 ? nullptr : &m_definition.variables[index];
}

const eMemoryMapEntry* eMemoryMap::getVariable(SymbolName name) const {
    const int index = findVariableIndex(name);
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
    const eMemoryMapTblEntry& last = m_definition.tables.back();
    return last.byteOffset + last.getByteSize();
}
