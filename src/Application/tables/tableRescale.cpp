#include "Application/tables/tableRescale.h"

#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/engineTorque.h"

#include <wx/log.h>

#include <cmath>

TableRescale::TableRescale(const eMemoryMapTblEntry& axis, eMemoryMap& map, const eConfigTreeStructure& tree)
    : m_map(map) {
    for (const AxisUser& user : findAxisUsers(axis, map, tree))
        m_surfaces.push_back({user, takeSnapshot(*user.table, user.axes)});
}

void TableRescale::apply(EcuSender& ecu) const {
    wxLogStatus("-------------------------- Reinterpolate tables %d ---------------------------",
                int(m_surfaces.size()));
    for (const auto& [user, before] : m_surfaces) {
        eMemoryMapTblEntry& table = *user.table;
        wxLogStatus("%s", table.name);
        const std::vector<double> columns = breakpointsOf(user.axes.x, table.width);
        const std::vector<double> rows = breakpointsOf(user.axes.y, table.height);
        for (int y = 0; y < table.height; ++y)
            for (int x = 0; x < table.width; ++x)
                table.setRawCell(x, y, int(std::lround(before.snapshotLookup(columns[x], rows[y]))));
        ecu.sendTable(table);
        updateEngineTorque(table, m_map, ecu);
    }
}
