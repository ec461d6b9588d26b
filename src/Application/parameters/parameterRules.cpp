/*
 * Works out from a page's rules which rows are shown, which can be edited and which new values are
 * refused. `Evaluator` tests one rule against one row; `act` then applies the finding to the
 * rule's targets, while `findVeto` turns it into a text for the user. `applyRules` runs in two
 * passes: first the rules, then what the edition, the ECU, the cylinders and the channel selectors
 * add to them. Nothing is kept between calls, so each answer follows the present values in the
 * map.
 */
#include "Application/parameters/parameterRules.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/channelCatalogue.h"
#include "Application/userLogic/userFunctions.h"

#include <wx/log.h>

#include <algorithm>

namespace {

// `compare` is true when the demand is broken, so "has to be less than" goes with `a >= b`: 5
// against 5 is refused.
struct Condition {
    const char* demand;                          ///< what a veto under it leaves to the row
    bool (*compare)(float a, float b) = nullptr; ///< two numbers, where it is about such
};

/// In the order of `eRuleCondition`.
constexpr Condition conditions[] = {
    {" has to stay on"},
    {" has to stay off"},
    {" cannot be greater than ", [](float a, float b) { return a > b; }},
    {" cannot be less than ", [](float a, float b) { return a < b; }},
    {" cannot be ", [](float a, float b) { return a == b; }},
    {" has to be ", [](float a, float b) { return a != b; }},
    {" has to be less than ", [](float a, float b) { return a >= b; }},
    {" has to be greater than ", [](float a, float b) { return a <= b; }},
    {""},
};

// The enumerator is the index and nothing checks it, so a new condition needs its entry at the
// same place in the table. The rule must have at least one argument.
const Condition& conditionOf(const eParamBlockRule& rule) {
    return conditions[static_cast<int>(rule.arguments[0].condition)];
}

/// What a rule finds when it tests a row.
struct Finding {
    bool applies = false; ///< the rule is about this row, and all that it names exists
    bool state = false;   ///< what "gray" and "control" go by
    bool holds = false;   ///< what the other actions go by
};

// Holds references only, so it must not outlive the page and the map.
class Evaluator {
public:
    Evaluator(const eParamBlock& page, const eMemoryMap& map) : m_page(page), m_map(map) {}

    /// `value` is that of the row.
    Finding test(const eParamBlockRule& rule, const eParamBlockItem& row, float value) const {
        // One argument asks whether something is on; two compare the row that the first one names
        // with the reference in the second.
        if (rule.arguments.size() == 1) return testSwitch(rule, row, value);
        if (rule.arguments.empty() || rule.arguments[0].text != row.name) return {};
        const std::optional<float> reference = referenceOf(rule.arguments[1].text);
        const auto compare = conditionOf(rule).compare;
        // A reference that cannot be found, or a condition without a comparison, makes the rule do
        // nothing.
        if (!reference || !compare) return {};
        const bool holds = compare(value, *reference);
        return {true, holds, holds};
    }

private:
    Finding testSwitch(const eParamBlockRule& rule, const eParamBlockItem& row, float value) const {
        const auto& [name, condition] = rule.arguments[0];
        // The cast cuts towards zero, so 0.5 counts as off, while -1 counts as on.
        bool isOn = static_cast<int>(value) != 0;
        // Such a rule names a variable of the map instead of a row. The tested row does not matter
        // then, so the rule applies again at each row that `applyRules` tests.
        if (rule.isVar) {
            const eMemoryMapEntry* variable = m_map.getVariable(name);
            if (!variable) return {};
            isOn = variable->getRawValue() > 0;
        } else if (name != row.name) {
            return {};
        }
        // `state` tells on or off whatever the condition asks. With the condition "off" and a
        // value of 0, `state` is false but `holds` is true.
        return {true, isOn, condition == (isOn ? eRuleCondition::on : eRuleCondition::off)};
    }

    /// A number, or the present value of the row with this name.
    std::optional<float> referenceOf(const wxString& text) const {
        double number = 0;
        // `ToCDouble` expects a decimal point whatever the user's locale. A text that reads as a
        // number is never looked up as a row name.
        if (text.ToCDouble(&number)) return static_cast<float>(number);
        const eParamBlockItem* row = m_page.findParam(text);
        const eMemoryMapEntry* variable = row ? m_map.getVariable(row->variable) : nullptr;
        if (variable) return variable->getValue();
        if (row)
            wxLogStatus("%s variable not found !!!", row->variable);
        else
            wxLogStatus("%s property not found !!!", text);
        return {};
    }

    const eParamBlock& m_page;
    const eMemoryMap& m_map;
};

// "disable" and "enable" touch the target only when the condition holds. "gray" and "control"
// write their result both ways, and so undo what an earlier rule set.
void act(eRuleAction action, const Finding& finding, RowState& target) {
    switch (action) {
    case eRuleAction::disable:
        if (finding.holds) target.visible = false;
        break;
    case eRuleAction::enable:
        // Resets the whole state, so an earlier graying goes as well as an earlier hiding.
        if (finding.holds) target = {};
        break;
    case eRuleAction::gray:
        target.enabled = !finding.state;
        break;
    case eRuleAction::control:
        target.visible = target.enabled = finding.state;
        break;
    default:
        break;
    }
}

/// Rows of single cylinders carry the cylinder's number in their names. A distributor has one coil for all.
bool isOfMissingCylinder(const eParamBlockItem& row, const eMemoryMapEntry& variable, const eMemoryMap& map) {
    // With one coil only index 0 of the ignition rows stays. Otherwise an engine of 4 cylinders
    // loses the rows from index 4 up.
    const bool hasOneCoil =
        variable.name.StartsWith("ignCyl") && map.getRawValueByName("sparkDistribution") == 1;
    return variable.cylindersDependent &&
           functionIndexFromName(row.name) >= (hasOneCoil ? 1 : map.getRawValueByName("numCylinders"));
}

/// The ECU speaks with one gearbox only.
wxString findOtherGearbox(const eParamBlock& page, const eParamBlockItem& row, int raw,
                          const eMemoryMap& map) {
    const auto isGearbox = [](const eParamBlockItem& item) {
        return item.variable == "dsgEnable" || item.variable == "dkgEnable" || item.variable == "htgEnable";
    };
    // Switching off is never refused, so the user can always get out of a clash.
    if (raw == 0 || !isGearbox(row)) return {};
    for (const eParamBlockItem& other : page.params)
        if (&other != &row && isGearbox(other) && map.getRawValueByName(other.variable) != 0)
            return row.name + " has to stay off while " + other.name + " is on";
    return {};
}

} // namespace

std::vector<RowState> applyRules(const eParamBlock& page, const eMemoryMap& map, std::uint8_t ecuFeatures) {
    std::vector<RowState> states(page.params.size());
    const Evaluator evaluator(page, map);
    for (const eParamBlockItem& row : page.params) {
        const eMemoryMapEntry* variable = map.getVariable(row.variable);
        // A row that is not there tests no rules, but it can still be a target, and the second
        // pass gives it its final state.
        if (!variable || !row.isAvailable() || !row.matches(ecuFeatures)) continue;
        for (const eParamBlockRule& rule : page.rules) {
            const Finding finding = evaluator.test(rule, row, variable->getValue());
            if (!finding.applies) continue;
            // Targets are matched by name, so rows that share a name all get the same action.
            for (std::size_t i = 0; i < page.params.size(); ++i)
                if (std::ranges::count(rule.targets, page.params[i].name))
                    act(rule.action, finding, states[i]);
        }
    }
    // Waits until all rules have run, because a later rule may still change any state.
    for (std::size_t i = 0; i < page.params.size(); ++i) {
        const eParamBlockItem& row = page.params[i];
        const eMemoryMapEntry* const variable = map.getVariable(row.variable);
        if (!variable) continue;
        const bool isThere =
            row.isAvailable() && row.matches(ecuFeatures) && !isOfMissingCylinder(row, *variable, map);
        RowState& state = states[i];
        // Must come before the next line, which makes `enabled` true again for outputs and inputs.
        // A grayed output row thus ends as enabled but not in use.
        state.isInUse = state.visible && state.enabled && isThere;
        state.enabled = (state.enabled || selectsOutput(*variable) || selectsInput(*variable)) && isThere;
    }
    return states;
}

bool isInUse(const eMemoryMapEntry& variable, const eMemoryMap& map, const eConfigTreeStructure& tree) {
    const eParamBlock* const page = tree.findPageOf(variable.name);
    // A variable that is on no page has no rules against it and counts as in use.
    if (!page) return true;
    const auto row = std::ranges::find(page->params, variable.name, &eParamBlockItem::variable);
    // The position of the row is also the index of its state. This relies on `findPageOf` giving a
    // page that lists the variable. All rules of that page run for each call.
    return applyRules(*page, map, tree.features())[row - page->params.begin()].isInUse;
}

wxString findVeto(const eParamBlock& page, const eParamBlockItem& row, int raw, const eMemoryMap& map) {
    const eMemoryMapEntry* variable = map.getVariable(row.variable);
    if (!variable) return {};
    const Evaluator evaluator(page, map);
    // The row is tested with the proposed value, but a row named as reference with its present
    // one. The first veto that holds supplies the text; the gearbox check comes after all of them.
    for (const eParamBlockRule& rule : page.rules)
        if (rule.action == eRuleAction::veto &&
            evaluator.test(rule, row, variable->fromRaw(static_cast<float>(raw))).holds)
            return row.name + conditionOf(rule).demand +
                   (rule.arguments.size() > 1 ? rule.arguments[1].text : wxString());
    return findOtherGearbox(page, row, raw, map);
}
