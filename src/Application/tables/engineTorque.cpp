/*
 * Derives three variables from the largest cell of the torque table and sends the ECU those whose
 * raw value differs.
 */
#include "Application/tables/engineTorque.h"

#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/memoryMap.h"

#include <algorithm>

void updateEngineTorque(eMemoryMap& map, EcuSender& ecu) {
    constexpr int oldestFirmware = 2104;
    const eMemoryMapTblEntry* torque = map.getTable("engineTorqueNm");
    if (map.firmwareVersion() < oldestFirmware || !torque) return;

    const eMemoryMapTblEntry::Cell largest = torque->findMaxCell();
    // At least 1, so that a table of zeros does not lead to a division by 0 below. A largest cell
    // of 400 gives 4000 and the inverse 65535 / 4000 = 16.
    const int tenths = std::max(largest.value, 1) * 10;
    const struct {
        const char* name;
        int raw;
    } values[] = {
        {"maxVeRpm", largest.y}, {"maxEngineTrqNmINV", 65535 / tenths}, {"dsgMaxEngineTorque", tenths}};
    for (const auto& [name, raw] : values) {
        eMemoryMapEntry* variable = map.getVariable(name);
        if (!variable || variable->getRawValue() == raw) continue;
        variable->setRawValue(raw);
        ecu.sendVariable(*variable);
    }
}
