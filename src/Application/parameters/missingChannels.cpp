/*
 * Lists the live channels that user functions look at, and tells which of those, or of the ones in
 * CAN messages, the firmware does not have. Both results are sets, so a function or message that
 * names a channel several times appears with it once.
 */
#include "Application/parameters/missingChannels.h"

#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/channelCatalogue.h"
#include "Application/userLogic/canStreamEdit.h"
#include "Application/userLogic/operatorFields.h"
#include "Application/userLogic/userFunctions.h"

#include <algorithm>

namespace {

/// What newer firmware has is mostly an input, and those are known by name.
wxString nameOfMissing(int id) {
    // An id that is not among the known inputs still has to be told to the user, so it appears as
    // a number: "#300".
    const auto input = std::ranges::find(ecuInputs(), id, &EcuChannel::code);
    return input == ecuInputs().end() ? wxString::Format("#%d", id) : input->name;
}

} // namespace

std::set<std::pair<wxString, int>> channelsOfFunctions(eMemoryMap& map) {
    std::set<std::pair<wxString, int>> found;
    const eUserFunctions functions(map);
    // Without bound functions the loop does not start and the result is empty.
    for (int n = 0; functions.isBound() && n < eUserFunctionsTable::functionCount; ++n)
        for (int i = 0; i < functions.operatorCount(n); ++i)
            for (const int id : channelsOf(functions.operatorAt(n, i)))
                found.emplace(functions.functionLabel(n), id);
    return found;
}

std::set<wxString> missingChannels(eMemoryMap& map, const eLogMap& channels) {
    std::set<wxString> found;
    const auto check = [&](const wxString& user, int id) {
        // Id 0 means that no channel is chosen, which is not a missing one.
        if (id && channels.getChannelIndex(id) == noChannel) found.insert(user + ": " + nameOfMissing(id));
    };

    for (const auto& [function, id] : channelsOfFunctions(map))
        check(function, id);
    const eUserCANStreamTable* const stream = canStreamOf(map);
    for (int message = 0; stream && message < stream->messageCount(); ++message)
        for (const eUserCANItem& item : stream->itemsOf(message))
            check(wxString::Format("CAN message %d", message + 1), item.channel());
    return found;
}
