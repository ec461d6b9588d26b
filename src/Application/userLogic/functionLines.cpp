/*
 * Lays out a user function as lines of text, one or-group after another, and ties each operator
 * line and each "..." to what it stands for.
 */
#include "Application/userLogic/functionLines.h"

#include "Application/userLogic/operatorFields.h"
#include "Application/userLogic/userFunctions.h"

std::vector<FunctionLine> functionLines(const eUserFunctions& functions, int function,
                                        const eLogMap& channels) {
    const wxString firstOfGroup = "    ", further = "    and ";
    const int groups = functions.maxOrGroup(function);
    const bool hasRoom = functions.freeOperatorCount() > 0;

    std::vector<FunctionLine> lines{{"Value ="}};
    for (int group = 0; group < groups; ++group) {
        // The group's first operator uses up this lead, so that later ones, and the "..." behind
        // them, begin with "and".
        wxString lead = firstOfGroup;
        for (int i = 0; i < functions.operatorCount(function); ++i)
            if (functions.orGroupOf(function, i) == group)
                lines.push_back(
                    {std::exchange(lead, further) + operatorText(functions.operatorAt(function, i), channels),
                     i});
        if (hasRoom) lines.push_back({.text = lead + "...", .addsToGroup = group});
        if (group + 1 < eUserFunctionsTable::orGroupCount) lines.push_back({"or"});
    }
    // Offers the next group. Groups count from 0, so with 2 in use a new operator here joins group
    // 2.
    if (groups == 0 || (hasRoom && groups < eUserFunctionsTable::orGroupCount))
        lines.push_back({.text = firstOfGroup + "...", .addsToGroup = groups});
    return lines;
}
