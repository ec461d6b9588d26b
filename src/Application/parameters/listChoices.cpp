/*
 * Turns the value list of a variable into labels for the user, while the raw value of each item
 * stays with it, as skipped items make positions useless for that.
 */
#include "Application/parameters/listChoices.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/channelCatalogue.h"
#include "Application/parameters/ecuPins.h"
#include "Application/userLogic/userFunctions.h"

std::vector<ListChoice> listChoices(const eMemoryMapEntry& variable, eMemoryMap& map) {
    const eUserFunctions functions(map);
    const bool namesChannels = selectsOutput(variable) || selectsInput(variable);
    std::vector<ListChoice> choices;
    for (const ValueListItem& item : variable.values.items) {
        if (!item.isAvailable() || item.is8HP) continue;
        wxString label = labelWithOwnPin(item.text());
        // -1 keeps the label as it is, and so does a number beyond the table of functions.
        const int function = label.StartsWith("Fn ") ? functionIndexFromName(label) : -1;
        if (function >= 0 && function < eUserFunctionsTable::functionCount)
            label = functions.functionLabel(function);
        // Only lists of inputs or outputs get the user's names; other lists keep their texts.
        if (namesChannels) label = map.userNames.labelWithUserName(label, eUserNames::LabelStyle::nameFirst);
        choices.push_back({label, item.value});
    }
    return choices;
}
