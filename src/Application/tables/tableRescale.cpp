/*
 * Brings table cells back in line after an edit, by comparing the map with images from before it.
 * One path refits the tables over moved breakpoints and sends them, the other carries cell changes
 * into a stored state. Both look up raw cells in snapshots. The edit has to have written its
 * breakpoints and sent its own tables by then, since the differences and what was sent decide what
 * is done.
 */
#include "Application/tables/tableRescale.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisUsers.h"
#include "Application/tables/fuelSettings.h"
#include "Application/tables/tableSnapshot.h"

#include <wx/log.h>

#include <cmath>
#include <cstdlib>

namespace {

// Both ends count as within. The list must not be empty.
bool isWithin(const std::vector<double>& breakpoints, double value) {
    return value >= breakpoints.front() && value <= breakpoints.back();
}

} // namespace

void rescaleTables(eMemoryMap& map, const eConfigTreeStructure& tree, const MapImages& before,
                   FittedSurfaces& memory, EcuSender& ecu) {
    std::vector<const eMemoryMapTblEntry*> changed;
    for (const eMemoryMapTblEntry& table : map.tables())
        if (table.isAxis && before.differsIn(table)) changed.push_back(&table);
    if (changed.empty()) return;

    std::vector<AxisUser> users = findAxisUsers(changed, map, tree);
    std::erase_if(
        users, [&](const AxisUser& user) { return ecu.hasSent(*user.table) || user.table->isSensorLine(); });
    wxLogStatus("-------------------------- Reinterpolate tables %d ---------------------------",
                int(users.size()));
    for (const auto& [table, axes] : users) {
        wxLogStatus("%s", table->name);
        // The map already has the new breakpoints, so the shape to keep comes from the image of
        // before.
        const eTableSnapshot present = takeSnapshot(*table, axes, before.tables);
        FittedSurface& surface =
            memory.try_emplace(table->name + "\n" + kindOf(axes), present, present).first->second;
        // A table that no longer matches its last fit was changed in between, so fitting starts
        // again from there. Otherwise `first` stays, and rounding does not add up over several
        // breakpoints.
        if (surface.fitted != present) surface.first = present;
        fillTable(*table, axes, surface.first, tree);
        // Taken after rounding, since the next call compares the cells exactly.
        surface.fitted = takeSnapshot(*table, axes);
        ecu.sendTable(*table);
    }
}

bool carryCellsOver(const eMemoryMapTblEntry& table, eMemoryMap& map, const eConfigTreeStructure& tree,
                    const MapImages& before, MapImages& state) {
    const eParamBlock* const node = findTableNode(table.name, tree);
    if (!node) return false;
    for (const wxString& name : axisVariables(*node))
        if (state.differsIn(map, name)) return true;
    if (!hasPresentFuelSettings(state, map)) return true;

    const TableAxes axes = axesOf(*node, map);
    const eTableSnapshot stored = takeSnapshot(table, axes, state.tables),
                         former = takeSnapshot(table, axes, before.tables),
                         present = takeSnapshot(table, axes);
    // The copy reads and writes the stored image, so the cells of the map stay as they are.
    eMemoryMapTblEntry cells = table;
    cells.setImage(state.tables);
    for (int row = 0; row < table.height; ++row)
        for (int column = 0; column < table.width; ++column) {
            const double x = stored.xBreakpoints[column], y = stored.yBreakpoints[row];
            if (!isWithin(present.xBreakpoints, x) || !isWithin(present.yBreakpoints, y)) continue;
            // Rounded one by one, so that many small steps lead as far as a large one.
            const int now = int(std::lround(present.snapshotLookup(x, y))),
                      moved = now - int(std::lround(former.snapshotLookup(x, y))),
                      there = cells.getRawCell(column, row), missing = now - there;
            // A change from 50 to 60 moves a stored 45 to 55, lifts 57 only to 60 and leaves 65
            // alone, where `missing` is negative.
            if ((moved > 0 && missing > 0) || (moved < 0 && missing < 0))
                cells.setRawCell(column, row,
                                 there + (std::abs(missing) < std::abs(moved) ? missing : moved));
        }
    return true;
}
