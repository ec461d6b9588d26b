/*
 * Keeps the locks in one map whose key is the table's name and the cell's place in the table's own
 * order. The mapped flag tells the user's locks from those of autotune; a cell without an entry is
 * open.
 */
#include "Application/autotune/cellLocks.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Application/tables/tableModel.h"

bool eRtaCellLocks::covers(const eMemoryMapTblEntry& table) {
    return table.name == "veTable" || table.name == "veTable2";
}

bool eRtaCellLocks::isLocked(const eTable3DCfg& model, TableCell cell) const {
    return m_locks.contains(placeOf(model, cell));
}

void eRtaCellLocks::setLocked(const eTable3DCfg& model, const CellRange& cells, bool locked) {
    if (!covers(model.table())) return;
    const CellRange inside = cells.within(model.allCells());
    for (int y = inside.first.y; y <= inside.last.y; ++y)
        for (int x = inside.first.x; x <= inside.last.x; ++x)
            if (locked)
                m_locks[placeOf(model, {x, y})] = true;
            else
                m_locks.erase(placeOf(model, {x, y}));
    // Counted even when none of these cells was locked; locking leaves the count alone.
    if (!locked) ++m_revision;
}

void eRtaCellLocks::lockTuned(const eTable3DCfg& model, TableCell cell) {
    // `emplace` leaves an entry that is already there, so a lock of the user does not become one
    // that `unlockTuned` drops.
    m_locks.emplace(placeOf(model, cell), false);
}

void eRtaCellLocks::unlockTuned(const eMemoryMapTblEntry& table) {
    std::erase_if(m_locks, [&](const auto& lock) {
        return !lock.second && std::get<wxString>(lock.first) == table.name;
    });
}

eRtaCellLocks::Place eRtaCellLocks::placeOf(const eTable3DCfg& model, TableCell cell) {
    const auto [x, y] = model.tableCell(cell);
    return {model.table().name, x, y};
}
