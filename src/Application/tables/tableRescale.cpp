#include "Application/tables/tableRescale.h"

#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisUsers.h"
#include "Application/tables/tableSnapshot.h"

#include <wx/log.h>

#include <optional>

namespace {

/// A table with the cells that it had.
std::optional<eMemoryMapTblEntry> asBefore(const eMemoryMapTblEntry* table, const MapImages& before) {
    if (!table) return std::nullopt;
    eMemoryMapTblEntry copy = *table;
    copy.setReadOnlyImage(before.tables);
    return copy;
}

void rescale(const AxisUser& user, const MapImages& before) {
    auto x = asBefore(user.axes.x, before), y = asBefore(user.axes.y, before);
    const TableAxes axes{x ? &*x : nullptr, y ? &*y : nullptr};
    fillTable(*user.table, user.axes, takeSnapshot(*asBefore(user.table, before), axes));
}

} // namespace

bool hasChanged(const eMemoryMapTblEntry& table, const MapImages& before) {
    const auto cells = table.bytes();
    return !std::equal(cells.begin(), cells.end(), before.tables.begin() + table.byteOffset);
}

void rescaleTables(eMemoryMap& map, const eConfigTreeStructure& tree, const MapImages& before,
                   EcuSender& ecu) {
    std::vector<const eMemoryMapTblEntry*> changed;
    for (const eMemoryMapTblEntry& table : map.tables())
        if (table.isAxis && hasChanged(table, before)) changed.push_back(&table);
    if (changed.empty()) return;

    std::vector<AxisUser> users = findAxisUsers(changed, map, tree);
    std::erase_if(users, [&](const AxisUser& user) { return ecu.hasSent(*user.table); });
    wxLogStatus("-------------------------- Reinterpolate tables %d ---------------------------",
                int(users.size()));
    for (const AxisUser& user : users) {
        wxLogStatus("%s", user.table->name);
        rescale(user, before);
        ecu.sendTable(*user.table);
    }
}
