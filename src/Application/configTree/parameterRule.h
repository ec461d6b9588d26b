#pragma once

#include <wx/string.h>

#include <vector>

/// "unknown" stands for a word that the program does not know; such a rule never holds.
enum class eRuleCondition { off, on, greater, less, equal, notEqual, greaterOrEqual, lessOrEqual, unknown };
enum class eRuleAction { disable, enable, veto, gray, control, unknown };

/// How rows of a parameter page depend on each other, as the definition file says it:
///
///     <rule arg1="Number of stages" cond1="gt" arg2="1" atrgt1="Delay" atrgt2="Ramp" action="gray"/>
///
/// The first argument is a row of the page, or with type="var" a variable of the memory map. It is tested for
/// being on ("true") or off ("false"), or compared (gt, lt, eq, neq, gte, lte) with a number or another row.
/// Rows are compared in metric units, whatever the user reads.
///
/// | action  | while the condition holds | otherwise |
/// |---------|---------------------------|-----------|
/// | disable | the targets are hidden    | nothing   |
/// | enable  | the targets can be edited | nothing   |
/// | veto    | the new value is refused  | nothing   |
/// | gray    | the targets are greyed    | they can be edited |
/// | control | the targets can be edited | they are hidden    |
///
/// With one argument, "gray" and "control" go by whether the argument is on, also under the condition
/// "false".
struct eParamBlockRule {
    struct Argument {
        wxString text;
        eRuleCondition condition = eRuleCondition::unknown;
    };
    std::vector<Argument> arguments; ///< at most two
    std::vector<wxString> targets;
    eRuleAction action = eRuleAction::unknown;
    bool isVar = false;
};
