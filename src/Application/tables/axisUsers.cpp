#include "Application/tables/axisUsers.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"

#include <algorithm>

std::vector<AxisUser> findAxisUsers(const eMemoryMapTblEntry& axis, eMemoryMap& map,
                                    const eConfigTreeStructure& tree) {
    std::vector<AxisUser> users;
    for (const eParamBlock* node : tree.collectTableNodes()) {
        const TableAxes axes = axesOf(*node, map);
        if (!axes.has(axis)) continue;
        selectAxesFromVariables(*node, map); // its limits are right, whether it was shown or not
        eMemoryMapTblEntry* table = map.getTable(node->variable);
        if (!std::ranges::count(users, table, &AxisUser::table)) users.push_back({table, axes});
    }
    return users;
}

std::vector<wxString> axisUserPaths(const eMemoryMapTblEntry& axis, eMemoryMap& map,
                                    const eConfigTreeStructure& tree) {
    std::vector<wxString> paths;
    for (const AxisUser& user : findAxisUsers(axis, map, tree))
        paths.push_back(*tree.findTablePath(user.table->name, " / "));
    std::ranges::sort(paths);
    return paths;
}
