/*
 * Turns logged samples into proposals for the cells of a VE table, and mixes them into the table
 * on request. A run keeps its proposals together with the axes they were made for; applying them
 * compares these with the present axes. Proposals, marks, applied values and corrections share the
 * index x + y * columns. Before the first successful run applyAutotune changes nothing.
 */
#include "Application/autotune/autotuneRecord.h"

#include "Application/autotune/veCorrection.h"
#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisUsers.h"
#include "Application/tables/fuelSettings.h"
#include "Application/tables/tableSnapshot.h"
#include "Application/tables/tableUse.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <utility>

namespace {

/// The VE table in percent. Nothing unless it has both axes, and these rise.
std::optional<eTableSnapshot> surfaceOf(const eParamBlock* node, eMemoryMap& map) {
    if (!node) return std::nullopt;
    const eMemoryMapTblEntry& table = *map.getTable(node->variable);
    const TableAxes axes = axesOf(*node, map);
    eTableSnapshot surface = takeSnapshot(table, axes);
    // Equal neighbours pass, only a falling breakpoint is refused.
    const bool rises =
        std::ranges::is_sorted(surface.xBreakpoints) && std::ranges::is_sorted(surface.yBreakpoints);
    if (!axes.x || !axes.y || !rises) return std::nullopt;
    // The snapshot holds raw values until here.
    for (double& cell : surface.cells)
        cell = table.fromRaw(float(cell));
    return surface;
}

} // namespace

const eParamBlock* eAutotuneRecord::tunedNode(const eMemoryMap& map, const eConfigTreeStructure& tree) const {
    const eMemoryMapTblEntry* table = map.getTable(m_tableName);
    // The arrays of this class are laid out for exactly this size, so a table of another one
    // cannot be tuned.
    if (!table || table->width != columns || table->height != rows) return nullptr;
    return findTableNode(m_tableName, tree);
}

// The proposals hold only for the fuel scale with which they were computed.
void eAutotuneRecord::followFuelSettings(const eMemoryMap& map) {
    if (!m_fuelScale.isLike(fuelScaleOf(map))) clear();
}

Result<void> eAutotuneRecord::runFromLog(LiveData& live, eMemoryMap& map, const eConfigTreeStructure& tree) {
    m_tableName = veTableNumber == 2 ? "veTable2" : "veTable";
    m_fuelScale = fuelScaleOf(map);
    const auto table = surfaceOf(tunedNode(map, tree), map);
    const LoadKind load = map.getRawValueByName("fuelingType") == 0 ? LoadKind::pressure : LoadKind::throttle;
    const TableUse use(m_tableName, map, live.logMap());
    // Brings both reasons for failing to one place, where the old results are dropped.
    const auto samples = [&]() -> Result<HugeVector<eAutotuneSample>> {
        if (!table) return Failure{localizedText(Text::autotuneNotPossible)};
        return collectSamples(live, limits, load, use, map);
    }();
    if (!samples) {
        clear();
        return Failure{samples.error()};
    }
    std::vector<CellProposal> proposals = proposeVe(*table, *samples);
    // Compares each cell's last applied correction with its present value and new proposal.
    // Proposals count in tenths: 853 stands for 85.3.
    CorrectionResponse response;
    for (std::size_t i = 0; i < proposals.size(); ++i)
        if (proposals[i].hasData())
            response.add(m_corrections[i].first, m_corrections[i].second, float(table->cells[i]),
                         float(proposals[i].proposedVe) / 10);
    // Clearing also forgets the corrections, so the next run is not judged by them again.
    if (response.isMissing()) {
        clear();
        return Failure{localizedText(Text::autotuneLambdaDoesNotFollow)};
    }
    m_loads = table->xBreakpoints;
    m_speeds = table->yBreakpoints;
    // Leaves m_corrections as they are, since the next run needs them.
    takeResults(std::move(proposals));
    return {};
}

// Keeps the full number of proposals, because applyAutotune still reads them by cell after this.
void eAutotuneRecord::clear() {
    takeResults(std::vector<CellProposal>(columns * rows));
    std::ranges::fill(m_corrections, std::pair(0.F, 0.F));
}

// A cell loses its mark when it gets another value, and regains it when the applied one returns,
// as m_applied is kept. Raw values are compared, so rounding plays no part.
void eAutotuneRecord::followTable(const eMemoryMap& map) {
    const eMemoryMapTblEntry* table = map.getTable(m_tableName);
    for (int i = 0; table && i < columns * rows; ++i)
        m_marks.applied[i] = m_applied[i] && *m_applied[i] == table->getRawCell(i % columns, i / columns);
}

void eAutotuneRecord::takeResults(std::vector<CellProposal> proposals) {
    m_proposals = std::move(proposals);
    for (std::size_t i = 0; i < m_proposals.size(); ++i) {
        m_marks.applied[i] = false;
        m_applied[i].reset();
        m_marks.withoutData[i] = !m_proposals[i].hasData();
    }
}

Result<void> eAutotuneRecord::applyAutotune(const CellRange& cells, int percent, eMemoryMap& map,
                                            const eConfigTreeStructure& tree) {
    const eParamBlock* const node = tunedNode(map, tree);
    const auto surface = surfaceOf(node, map);
    // Having nothing to apply is no failure.
    if (!surface || m_loads.empty()) return {};
    if (surface->xBreakpoints != m_loads || surface->yBreakpoints != m_speeds)
        return Failure{localizedText(Text::autotuneAxesChanged)};

    eMemoryMapTblEntry& table = *map.getTable(m_tableName);
    const CellRange inside = cells.within({{0, 0}, {columns - 1, rows - 1}});
    const auto applied = editMap(map, "Autotune " + node->windowName, [&](EcuSender& ecu) {
        for (int y = inside.first.y; y <= inside.last.y; ++y)
            for (int x = inside.first.x; x <= inside.last.x; ++x) {
                const CellProposal& proposal = m_proposals[x + y * columns];
                if (!proposal.hasData()) continue;
                const float proposed = float(proposal.proposedVe) / 10, present = table.getCellValue(x, y);
                // With 25 percent, a proposal of 90 and a present value of 80 give (2250 + 6000) /
                // 100 = 82.5.
                table.setCellValue(x, y, (proposed * float(percent) + present * float(100 - percent)) / 100);
                // Read back, because followTable compares with what the table stores and not with
                // the exact mixture.
                m_applied[x + y * columns] = table.getRawCell(x, y);
                // Holds the full proposal, even if only a part of it was applied.
                m_corrections[x + y * columns] = {present, proposed};
            }
        // Sent once, after all cells are set.
        ecu.sendTable(table);
    });
    // Also right after a failed edit, since it looks at what the table holds now.
    followTable(map);
    return applied;
}
