/*
 * Connects a wizard with the places in the memory map that its tree node names: the bytes that it
 * remembers, the list entry in use, and a sensor's table with its axis. The lookups change
 * nothing; `store` is the one function here that writes and sends.
 */
#include "Application/wizards/wizardTarget.h"

#include "Application/configTree/treeNodes.h"
#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"

WizardState::WizardState(eMemoryMap& map, const eParamBlock& node, std::size_t size)
    : bytes(size), m_variable(map.getVariable(node.wndParam2)) {
    // A variable that is too short is treated like a missing one: `bytes` keeps its zeros and
    // `store` does nothing. A longer one makes `bytes` grow to its full length.
    if (m_variable && m_variable->elementBytes().size() < size) m_variable = nullptr;
    if (m_variable) bytes.assign(m_variable->elementBytes().begin(), m_variable->elementBytes().end());
}

void WizardState::store(EcuSender& ecu) {
    if (!m_variable) return;
    m_variable->setElementBytes(bytes);
    ecu.sendVariable(*m_variable);
}

int findEntryInUse(int remembered, int count, const std::function<bool(int entry)>& isInUse) {
    if (remembered < count && isInUse(remembered)) return remembered;
    for (int entry = 0; entry < count; ++entry)
        if (isInUse(entry)) return entry;
    return noEntry;
}

bool isGenericWizard(const eParamBlock& node) {
    return node.wndParam3 == "generic";
}

Result<SensorTable> findSensorTable(eMemoryMap& map, const eParamBlock& node,
                                    const SensorTableChoice& chosen) {
    const wxString name = isGenericWizard(node) ? wxString(chosen.table) : node.wndParam1;
    eMemoryMapTblEntry* const values = map.getTable(name);
    eMemoryMapTblEntry* const voltages = values ? map.getTable(values->xBins) : nullptr;
    // Each value needs its voltage, so 16 values over an axis of 8 are refused.
    if (!voltages || voltages->width < values->width)
        return Failure{name + localizedText(Text::notFoundSuffix)};
    return SensorTable{*values, *voltages};
}
