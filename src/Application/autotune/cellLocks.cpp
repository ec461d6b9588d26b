#include "Application/autotune/cellLocks.h"

#include "Application/memoryMap/memoryMapTable.h"
#include "Application/memoryMap/valuesHome.h"
#include "Application/tables/axisPosition.h"
#include "Application/tables/tableModel.h"
#include "Foundation/files/wholeFiles.h"

#include <wx/filefn.h>

#include <algorithm>
#include <sstream>
#include <utility>

namespace {

/// The side of the view on which one of the table's own axes stands.
TableSide shownSide(const eTable3DCfg& model, TableSide own) {
    if (!model.isTurned()) return own;
    return own == TableSide::x ? TableSide::y : TableSide::x;
}

/// "veTable mapBins rpmBins": over other axes the same table has other locks.
wxString keyOf(const eTable3DCfg& model) {
    wxString key = model.table().name;
    for (const TableSide side : {TableSide::x, TableSide::y})
        if (const eMemoryMapTblEntry* axis = model.axis(shownSide(model, side))) key += " " + axis->name;
    return key;
}

} // namespace

bool eRtaCellLocks::covers(const eMemoryMapTblEntry& table) {
    return table.name == "veTable" || table.name == "veTable2";
}

std::vector<TableCell> eRtaCellLocks::lockedCells(const eTable3DCfg& model) const {
    std::vector<TableCell> cells;
    const auto found = m_locks.find(keyOf(model));
    if (found == m_locks.end()) return cells;
    const auto& columns = model.breakpoints(shownSide(model, TableSide::x));
    const auto& rows = model.breakpoints(shownSide(model, TableSide::y));
    for (const Lock& lock : found->second)
        cells.push_back(
            model.tableCell({positionOn(columns, lock.x).nearest(), positionOn(rows, lock.y).nearest()}));
    return cells;
}

bool eRtaCellLocks::isLocked(const eTable3DCfg& model, TableCell cell) const {
    return std::ranges::count(lockedCells(model), cell) > 0;
}

void eRtaCellLocks::setLocked(const eTable3DCfg& model, const CellRange& cells, bool locked) {
    if (!covers(model.table())) return;
    const CellRange inside = cells.within(model.allCells());
    const std::vector<TableCell> before = lockedCells(model);
    std::vector<Lock>& locks = m_locks[keyOf(model)];
    std::vector<Lock> others;
    for (std::size_t i = 0; i < locks.size(); ++i)
        if (!inside.contains(before[i])) others.push_back(locks[i]);
    locks = std::move(others);
    m_isUnsaved = true;
    if (!locked) ++m_revision;
    for (int y = inside.first.y; locked && y <= inside.last.y; ++y)
        for (int x = inside.first.x; x <= inside.last.x; ++x)
            add(model, {x, y}, true);
}

void eRtaCellLocks::lockTuned(const eTable3DCfg& model, TableCell cell) {
    if (covers(model.table()) && !isLocked(model, cell)) add(model, cell, false);
}

void eRtaCellLocks::add(const eTable3DCfg& model, TableCell cell, bool isByUser) {
    const TableCell own = model.tableCell(cell);
    m_locks[keyOf(model)].push_back({model.breakpoints(shownSide(model, TableSide::x))[own.x],
                                     model.breakpoints(shownSide(model, TableSide::y))[own.y], isByUser});
}

void eRtaCellLocks::valuesChanged() {
    if (m_isCorrecting) return;
    for (auto& [table, locks] : m_locks)
        std::erase_if(locks, [](const Lock& lock) { return !lock.isByUser; });
}

void eRtaCellLocks::clear() {
    m_locks.clear();
    ++m_revision;
}

void eRtaCellLocks::clear(const eMemoryMapTblEntry& table) {
    std::erase_if(m_locks, [&](const auto& entry) { return entry.first.StartsWith(table.name + " "); });
    ++m_revision;
}

Result<void> eRtaCellLocks::followCar(const ValuesHome& home, const wxString& folder) {
    if (!home.isFromCar()) return {};
    const wxString path = folder + "/lockedCells.txt";
    const bool hasMovedIn = std::exchange(m_stay, home.stays()) != home.stays();
    if (hasMovedIn && m_locks.empty() && home.file().empty())
        load(path);
    else if (hasMovedIn || m_isUnsaved)
        return save(path);
    return {};
}

/// A line for each lock: "veTable mapBins rpmBins 100 2500".
Result<void> eRtaCellLocks::save(const wxString& path) {
    m_isUnsaved = false;
    wxString text;
    for (const auto& [key, locks] : m_locks)
        for (const Lock& lock : locks)
            if (lock.isByUser) text += wxString::Format("%s %g %g\n", key, lock.x, lock.y);
    if (text.empty() && !wxFileExists(path)) return {};
    return writeWholeFile(path, text.utf8_string());
}

void eRtaCellLocks::load(const wxString& path) {
    const auto content = readWholeFile(path);
    if (!content) return;
    std::istringstream lines(std::string(content->begin(), content->end()));
    std::string table, xAxis, yAxis;
    for (Lock lock{.isByUser = true}; lines >> table >> xAxis >> yAxis >> lock.x >> lock.y;)
        m_locks[table + " " + xAxis + " " + yAxis].push_back(lock);
}
