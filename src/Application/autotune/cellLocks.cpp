#include "Application/autotune/cellLocks.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Application/tables/tableModel.h"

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
    const auto found = m_locked.find(model.table().name);
    if (found == m_locked.end() || !model.allCells().contains(cell)) return false;
    const std::size_t index = indexOf(model, cell);
    return index < found->second.size() && found->second[index];
}

void eRtaCellLocks::setLocked(const eTable3DCfg& model, const CellRange& cells, bool locked) {
    if (!covers(model.table())) return;
    std::vector<bool>& ofTable = m_locked[model.table().name];
    ofTable.resize(model.table().cellCount());
    const CellRange inside = cells.within(model.allCells());
    for (int y = inside.first.y; y <= inside.last.y; ++y)
        for (int x = inside.first.x; x <= inside.last.x; ++x)
            ofTable[indexOf(model, {x, y})] = locked;
    if (!locked) ++m_revision;
}

void eRtaCellLocks::clear() {
    m_locked.clear();
    ++m_revision;
}

void eRtaCellLocks::clear(const eMemoryMapTblEntry& table) {
    m_locked.erase(table.name);
    ++m_revision;
}
