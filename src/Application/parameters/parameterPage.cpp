/*
 * Turns the parameters of one page into rows ready for display. `describeParameters` first takes a
 * state for each parameter from `applyRules` and the faults from `findFaults`, then passes over
 * what is not to be seen and fills one row for each parameter that stays. `describeValue` picks
 * the kind of row by the variable's type and leaves the details to the helpers for numbers, texts
 * and lists. The rows point into the page and the memory map, so both must outlive them.
 */
#include "Application/parameters/parameterPage.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/channelUsers.h"
#include "Application/parameters/dependentSettings.h"
#include "Application/parameters/ecuPins.h"
#include "Application/parameters/faults.h"
#include "Application/parameters/functionNeeds.h"
#include "Application/parameters/parameterRules.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/settings/appSettings.h"

#include <wx/log.h>

#include <algorithm>
#include <cmath>

namespace {

// A divider of 1000 gives 4 decimals and one of 500 gives 3. Exactly 100 falls through, as the
// second test is strict, and only from there down do the units matter.
int decimalsFor(float divider, bool isImperial) {
    if (divider >= 1000) return 4;
    if (divider > 100) return 3;
    return isImperial ? 1 : 2;
}

void describeNumber(ParameterRow& row, const eMemoryMap& map) {
    const eMemoryMapEntry& variable = *row.variable;
    const bool isImperial = variable.usesImperialUnits();
    row.number = variable.readableNumber(variable.getDisplayValue());
    row.minimum = variable.readableNumber(variable.getMinDisplay());
    row.maximum = variable.readableNumber(variable.getMaxDisplay());
    row.hexadecimal = variable.radix == 16;
    row.unit = parameterUnit(variable, map);
    // The distance between raw 1 and raw 0, so a constant offset in the conversion cancels out.
    // `abs` keeps the step positive where the shown value falls as the raw one rises.
    const double storedUnit =
        std::abs(variable.toDisplayUnits(variable.fromRaw(1)) - variable.toDisplayUnits(variable.fromRaw(0)));
    // A step that is smaller than what the variable can hold would lead back to the same value.
    row.step = std::max(storedUnit, isImperial ? 0.15 : variable.divider <= 1 ? 1 : 0);
    // Whole metric numbers keep the 0 decimals that a new row starts with.
    if (variable.divider <= 1 && !isImperial) return;
    row.decimals = decimalsFor(variable.divider, isImperial);
}

void describeText(ParameterRow& row) {
    row.text = row.variable->getStringValue();
    row.maximumLength = row.variable->getStorageSize();
    if (row.variable->name != "password") return;
    row.kind = ParameterRow::Kind::password;
    // The row carries the length of the password but not its characters, so its text must not be
    // stored back as the value.
    row.text = wxString(L'●', row.text.length());
}

/// The items that this edition has, with its connector pins and with the names that the user gave to inputs,
/// outputs and functions.
std::vector<ListChoice> listChoices(const eMemoryMapEntry& variable, eMemoryMap& map) {
    const eUserFunctions functions(map);
    const bool namesChannels = selectsOutput(variable) || selectsInput(variable);
    std::vector<ListChoice> choices;
    for (const ValueListItem& item : variable.values.items) {
        if (!item.isAvailable() || item.is8HP) continue;
        // The present value stays in the list even if `leadsTo` holds for it; otherwise the row
        // could not show what is set.
        const bool isChosen = item.value == variable.getRawValue();
        if (namesChannels && !isChosen && leadsTo(item.text(), variable, map)) continue;
        wxString label = labelWithOwnPin(item.text());
        // Labels without the prefix get -1 and keep their text, as do numbers outside the function
        // table, so `functionLabel` gets valid indices only.
        const int function = label.StartsWith("Fn ") ? functionIndexFromName(label) : -1;
        if (function >= 0 && function < eUserFunctionsTable::functionCount)
            label = functions.functionLabel(function);
        if (namesChannels) label = map.userNames.labelWithUserName(label, eUserNames::LabelStyle::nameFirst);
        choices.push_back({label, item.value});
    }
    return choices;
}

void describeValue(ParameterRow& row, eMemoryMap& map) {
    const eMemoryMapEntry& variable = *row.variable;
    if (variable.getType() == "paramList") {
        row.kind = ParameterRow::Kind::choice;
        row.number = variable.getRawValue();
        row.choices = listChoices(variable, map);
    } else if (variable.getType() == "bool") {
        row.kind = ParameterRow::Kind::check;
        // A raw value of 0 or below shows as unchecked, anything above as checked.
        row.number = variable.getRawValue() > 0;
    } else if (variable.isString()) {
        row.kind = ParameterRow::Kind::text;
        describeText(row);
    } else {
        describeNumber(row, map);
    }
}

/// Who has the outputs that this row could take instead of its own.
void nameUsers(ParameterRow& row, std::span<const std::vector<ChannelUser>> users) {
    // `users` is indexed by the position in `ecuOutputs()`, so the caller has to build it from
    // that same list. A negative position is skipped, and so is the row's own present choice.
    for (ListChoice& choice : row.choices)
        if (const int output = findChannel(ecuOutputs(), *row.variable, choice.value);
            output >= 0 && choice.value != row.variable->getRawValue())
            choice.users = usersInList(users[output]);
}

/// Neighbours of the same colour alternate between it and a darker shade.
class Banding {
public:
    // A darker row clears the memory, so a third neighbour starts plain again: colours 3, 3, 3, 5
    // come out plain, dark, plain, plain.
    Rgb tintOf(int colour) {
        const Rgb plain = appSettings().schemeColour(colour);
        const bool isSecond = m_last == colour;
        m_last = isSecond ? -1 : colour;
        return isSecond ? scaledColour(plain, 0.92) : plain;
    }

private:
    int m_last = -1;
};

} // namespace

std::vector<ParameterRow> describeParameters(const eParamBlock& page, eMemoryMap& map,
                                             const eConfigTreeStructure& tree) {
    // Entry `i` belongs to `page.params[i]`, which is why the loop below counts instead of
    // iterating over the items.
    const std::vector<RowState> states = applyRules(page, map, tree.features());
    const std::vector<Fault> faults = findFaults(map, tree);
    std::vector<std::vector<ChannelUser>> outputUsers; // few pages have outputs
    Banding banding;
    std::vector<ParameterRow> rows;
    for (std::size_t i = 0; i < page.params.size(); ++i) {
        const eParamBlockItem& param = page.params[i];
        const eMemoryMapEntry* variable = map.getVariable(param.variable);
        if (!variable) wxLogStatus("%s variable not found !!!", param.variable);
        if (!variable || variable->isStructure() || !param.isAvailable() || !param.matches(tree.features()) ||
            !states[i].visible)
            continue;
        // The reference holds only until the next `emplace_back`, so nothing may keep it beyond
        // this pass of the loop.
        ParameterRow& row = rows.emplace_back();
        row.param = &param;
        row.variable = variable;
        describeValue(row, map);
        // Has to follow `describeValue`, which fills the choices that `nameUsers` marks. The users
        // are looked up at the first such row and then reused.
        if (selectsOutput(*variable)) {
            if (outputUsers.empty())
                outputUsers = findChannelUsers(ecuOutputs(), ChannelKind::output, map, tree);
            nameUsers(row, outputUsers);
        }
        // Asked for shown rows only, so a hidden parameter does not disturb the alternation.
        row.tint = banding.tintOf(param.color);
        row.enabled = states[i].enabled;
        // A row that cannot be edited gets no conflict text, even if `faults` has one for its
        // variable.
        if (row.enabled) row.conflict = faultOf(*variable, faults);
    }
    return rows;
}
