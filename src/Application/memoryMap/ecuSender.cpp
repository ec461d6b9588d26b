#include "Application/memoryMap/ecuSender.h"

#include "Application/memoryMap/ecuWriter.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"

#include <wx/log.h>

EcuSender::EcuSender(const eMemoryMap& map) : m_ecu(map.ecu && map.ecu->runsProject() ? map.ecu : nullptr) {}

void EcuSender::sendVariable(const eMemoryMapEntry& variable) {
    sendVariableBytes(variable.byteOffset, variable.getStorageSize());
}

void EcuSender::sendVariableBytes(int byteOffset, int byteCount) {
    send("variables", [=, this] { return m_ecu->writeVariables(byteOffset, byteCount); });
}

void EcuSender::sendTable(const eMemoryMapTblEntry& table) {
    sendTableBytes(table.byteOffset, table.getByteSize());
}

void EcuSender::sendTableBytes(int byteOffset, int byteCount) {
    send("tables", [=, this] { return m_ecu->writeTables(byteOffset, byteCount); });
}

void EcuSender::sendInitMask(std::uint32_t mask) {
    if (mask) send("init mask", [=, this] { return m_ecu->writeInitMask(mask); });
}

Result<void> EcuSender::result() const {
    if (m_sentAll) return {};
    return Failure{localizedText(Text::ecuDidNotConfirm)};
}

template <typename Write>
void EcuSender::send(const char* what, const Write& write) {
    if (!m_ecu || write() || write()) return;
    wxLogStatus("The ECU did not take the change: %s", what);
    m_sentAll = false;
}
