#pragma once

#include "Application/tables/axisUsers.h"
#include "Application/tables/tableSnapshot.h"

class EcuSender;

/// Keeps the surfaces of all tables over an axis in shape while its breakpoints change.
///
///     TableRescale rescale(axis, map, tree);
///     axis.setRawCell(2, 0, 150);
///     ecu.sendTable(axis);
///     rescale.apply(ecu);
class TableRescale {
public:
    TableRescale(const eMemoryMapTblEntry& axis, eMemoryMap& map, const eConfigTreeStructure& tree);

    /// Fills each table with its old surface, looked up at the present breakpoints, and sends it.
    void apply(EcuSender& ecu) const;

private:
    struct Surface {
        AxisUser user;
        eTableSnapshot before;
    };
    eMemoryMap& m_map;
    std::vector<Surface> m_surfaces;
};
