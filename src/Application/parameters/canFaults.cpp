/*
 * Checks the user's CAN stream against the project around it, on top of what the stream table
 * finds wrong by itself. Both checks need a map that has such a stream.
 */
#include "Application/parameters/canFaults.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/sensorInputs.h"
#include "Application/userLogic/canStreamEdit.h"
#include "Foundation/texts/textNames.h"

namespace {

/// The ready-made stream for dashboards.
constexpr unsigned firstDashboardId = 0x600, lastDashboardId = 0x60F;

} // namespace

wxString CanFaults::of(int message) const {
    const eUserCANStreamTable& stream = *canStreamOf(map);
    const eUserCANMessage& record = stream.messages.at(message);
    // The range is only taken for standard identifiers: an extended message with 0x605 goes free,
    // a standard one does not.
    const bool isTaken = map.getRawValueByName(ifDefined("canDashType")) != 0 && !record.isExtended &&
                         record.id >= firstDashboardId && record.id <= lastDashboardId;
    return isTaken ? localizedText(Text::canIdOfDashboard) : stream.faultOf(message);
}

wxString CanFaults::of(int message, int item) const {
    const eUserCANStreamTable& stream = *canStreamOf(map);
    const eUserCANItem& record = stream.itemsOf(message)[item];
    const wxString fault = stream.faultOf(message, item);
    const int index = channels ? channels->getChannelIndex(record.channel()) : noChannel;
    // A fault of the table itself comes first. A received message gets its value from the bus, so
    // no input is asked for.
    if (!fault.empty() || stream.messages.at(message).isReceived || index == noChannel) return fault;

    return missingInput(channels->entryAt(index), map, tree);
}
