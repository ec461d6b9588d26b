#include "Application/parameters/canFaults.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/channelChoices.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/sensorInputs.h"
#include "Application/userLogic/canStreamEdit.h"
#include "Foundation/texts/textNames.h"

namespace {

/// The ready-made stream for dashboards.
constexpr unsigned firstDashboardId = 0x600, lastDashboardId = 0x60F;

int largestNumberIn(const eUserCANItem& item) {
    if (item.isBitField()) return (1 << item.bitCount()) - 1;
    const bool isSigned = item.type() == CanItemType::s8 || item.type() == CanItemType::s16BigEndian ||
                          item.type() == CanItemType::s16LittleEndian;
    return (1 << (8 * item.byteCount() - isSigned)) - 1;
}

/// The top of its gauge comes each day. Lists and switches are no numbers.
wxString checkRange(const eUserCANItem& item, const eLogMapEntry& channel) {
    if (!channel.values.empty() || item.type() == CanItemType::constant) return {};
    const int usual = channel.toRaw(channel.gaugeMax);
    const int sent =
        usual * item.multiplier / std::max<int>(item.divider, 1) + (item.isBitField() ? 0 : int{item.offset});
    return sent > largestNumberIn(item) ? localizedText(Text::canValueTooLarge, formatValue(channel, usual))
                                        : wxString();
}

} // namespace

wxString CanFaults::of(int message) const {
    const eUserCANStreamTable& stream = *canStreamOf(map);
    const eUserCANMessage& record = stream.messages.at(message);
    const bool isTaken = map.getRawValueByName(ifDefined("canDashType")) != 0 && !record.isExtended &&
                         record.id >= firstDashboardId && record.id <= lastDashboardId;
    return isTaken ? localizedText(Text::canIdOfDashboard) : stream.faultOf(message);
}

wxString CanFaults::of(int message, int item) const {
    const eUserCANStreamTable& stream = *canStreamOf(map);
    const eUserCANItem& record = stream.itemsOf(message)[item];
    const wxString fault = stream.faultOf(message, item);
    const int index = channels ? channels->getChannelIndex(record.channel()) : noChannel;
    if (!fault.empty() || stream.messages.at(message).isReceived || index == noChannel) return fault;

    const eLogMapEntry& channel = channels->entryAt(index);
    const wxString lack = missingInput(channel, map, tree);
    return lack.empty() ? checkRange(record, channel) : lack;
}
