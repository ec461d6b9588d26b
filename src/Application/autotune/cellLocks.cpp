#include "Application/autotune/cellLocks.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Application/tables/tableModel.h"

#include <algorithm>

namespace {

std::size_t indexOf(const eTable3DCfg& model, TableCell cell) {
    const auto [x, y] = model.tableCell(cell);
    return x + std::size_t(y) * model.table().width;
}

} // namespace

bool eRtaCellLocks::covers(const eMemoryMapTblEntry& table) {
    return table.name == "veTable" || table.name == "veTable2";
}

bool eRtaCellLocks::isLocked(const eTable3DCfg& model, TableCell cell) const {
    const auto found = m_locks.find(model.table().name);
    if (found == m_locks.end() || !model.allCells().contains(cell)) return false;
    const std::size_t index = indexOf(model, cell);
    return index < found->second.size() && found->second[index] != Lock::none;
}

void eRtaCellLocks::set(const eTable3DCfg& model, const CellRange& cells, Lock lock) {
    if (!covers(model.table())) return;
    std::vector<Lock>& ofTable = m_locks[model.table().name];
    ofTable.resize(model.table().cellCount());
    const CellRange inside = cells.within(model.allCells());
    for (int y = inside.first.y; y <= inside.last.y; ++y)
        for (int x = inside.first.x; x <= inside.last.x; ++x)
            ofTable[indexOf(model, {x, y})] = lock;
    if (lock == Lock::none) ++m_revision;
}

void eRtaCellLocks::valuesChanged() {
    if (m_isCorrecting) return;
    for (auto& [table, locks] : m_locks)
        std::ranges::replace(locks, Lock::byTuner, Lock::none);
}

void eRtaCellLocks::clear() {
    m_locks.clear();
    ++m_revision;
}

void eRtaCellLocks::clear(const eMemoryMapTblEntry& table) {
    m_locks.erase(table.name);
    ++m_revision;
}
