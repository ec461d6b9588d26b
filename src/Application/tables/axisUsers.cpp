/*
 * Leads from a table to its axes and from an axis back to the tables over it. The way back asks
 * every table node of the configuration tree for its axes, and the paths shown for an axis build
 * on that search. The search also describes axes anew in the map, so it is more than a lookup.
 */
#include "Application/tables/axisUsers.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"

#include <algorithm>
#include <array>

// The list holds pointers, so the result stays valid when the local list goes.
const eParamBlock* findTableNode(const wxString& table, const eConfigTreeStructure& tree) {
    const auto nodes = tree.collectTableNodes();
    const auto node = std::ranges::find(nodes, table, &eParamBlock::variable);
    return node == nodes.end() ? nullptr : *node;
}

TableAxes axesOf(const wxString& table, eMemoryMap& map, const eConfigTreeStructure& tree) {
    if (const eParamBlock* const node = findTableNode(table, tree)) return axesOf(*node, map);
    const eMemoryMapTblEntry* const entry = map.getTable(table);
    return entry ? TableAxes{map.getTable(entry->xBins), map.getTable(entry->yBins)} : TableAxes();
}

// The line break is there even without an axis, so the same axis gives different texts as x and as
// y. A curve over 16 throttle points gives "16 TPS %" and an empty second line.
wxString kindOf(const TableAxes& axes) {
    const auto describe = [](const eMemoryMapTblEntry* axis) {
        return axis ? wxString::Format("%d %s %s", axis->width, axis->logdep, axis->unit()) : wxString();
    };
    return describe(axes.x) + "\n" + describe(axes.y);
}

wxString tablePath(const eMemoryMapTblEntry& table, eMemoryMap& map, const eConfigTreeStructure& tree,
                   const wxString& separator) {
    if (const auto path = tree.findTablePath(table.name, separator)) return *path;
    // This may describe the axis anew, so its desc is read only afterwards.
    const auto users = findAxisUsers(std::array{&table}, map, tree);
    if (users.empty()) return table.desc;
    return *tree.findTablePath(users.front().table->name, separator) + separator + table.desc;
}

std::vector<AxisUser> findAxisUsers(std::span<const eMemoryMapTblEntry* const> axes, eMemoryMap& map,
                                    const eConfigTreeStructure& tree) {
    std::vector<AxisUser> users;
    for (const eParamBlock* node : tree.collectTableNodes()) {
        const TableAxes own = axesOf(*node, map);
        // Compares addresses, so the axes must be the map's own entries, not copies.
        if (std::ranges::none_of(axes, [&](const auto* axis) { return own.has(*axis); })) continue;
        selectAxesFromVariables(*node, map); // its limits are right, whether it was shown or not
        eMemoryMapTblEntry* table = map.getTable(node->variable);
        // Several nodes may name the same table; the first one counts.
        if (!std::ranges::count(users, table, &AxisUser::table)) users.push_back({table, own});
    }
    return users;
}

std::vector<wxString> axisUserPaths(const eMemoryMapTblEntry& axis, eMemoryMap& map,
                                    const eConfigTreeStructure& tree) {
    std::vector<wxString> paths;
    for (const AxisUser& user : findAxisUsers(std::array{&axis}, map, tree))
        paths.push_back(*tree.findTablePath(user.table->name, " / "));
    std::ranges::sort(paths);
    return paths;
}
