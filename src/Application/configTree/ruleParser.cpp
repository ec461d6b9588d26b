/*
 * Turns a rule element into an eParamBlockRule and tests the names in a page's rules against its
 * rows and the memory map. Both functions add their messages to the caller's list and carry on, so
 * a rule with a problem still stays in the page. The check needs the page's finished row list,
 * since a rule may name any row of it.
 */
#include "Application/configTree/ruleParser.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/symbolAttributes.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr int maxArguments = 2;
constexpr int maxTargets = 40;

/// The words in the order of the enumerators.
constexpr const char* conditionWords[] = {"false", "true", "gt", "lt", "eq", "neq", "gte", "lte"};
// The order must follow eRuleAction, as codeOf turns the index into the enumerator: "gray" at
// index 3 becomes eRuleAction::gray.
constexpr const char* actionWords[] = {"disable", "enable", "veto", "gray", "control"};

/// The enumerator behind the last word stands for any other.
template <typename Enumeration, std::size_t count>
Enumeration codeOf(const wxString& word, const char* const (&words)[count]) {
    const auto isWord = [&](const char* known) { return word == known; };
    // For a word that is not in the list, find_if gives the end, so the index equals the length: 5
    // for actions and 8 for conditions, which is "unknown" in both enumerations.
    return static_cast<Enumeration>(std::ranges::find_if(words, isWord) - std::begin(words));
}

std::string numbered(const char* attribute, int number) {
    return attribute + std::to_string(number);
}

} // namespace

eParamBlockRule readRule(const wxXmlNode& element, std::vector<wxString>& problems) {
    const SymbolAttributes attributes(element);
    eParamBlockRule rule;
    rule.isVar = attributes.text("type") == "var";

    for (int i = 1; i <= maxArguments; ++i) {
        const wxString argument = attributes.text(numbered("arg", i).c_str());
        if (argument.empty()) continue;
        const wxString word = attributes.text(numbered("cond", i).c_str());
        const auto condition = codeOf<eRuleCondition>(word, conditionWords);
        // An empty word also leaves the condition unknown but is not reported, because a second
        // argument such as arg2="1" needs no condition of its own.
        if (condition == eRuleCondition::unknown && !word.empty())
            problems.push_back("Unknown condition " + word);
        rule.arguments.push_back({argument, condition});
    }
    // Gaps in the numbering do not end the search: with only atrgt1 and atrgt3 given, both are
    // read.
    for (int i = 1; i <= maxTargets; ++i)
        if (const wxString target = attributes.text(numbered("atrgt", i).c_str()); !target.empty())
            rule.targets.push_back(target);

    const wxString word = attributes.text("action");
    rule.action = codeOf<eRuleAction>(word, actionWords);
    if (rule.action == eRuleAction::unknown) problems.push_back("Unknown action " + word);
    return rule;
}

void checkRuleArguments(const eParamBlock& page, const eMemoryMap& map, std::vector<wxString>& problems) {
    const auto report = [&](const char* kind, std::size_t number, const wxString& name) {
        problems.push_back(wxString::Format("Error: Param block %s. %s%d %s not found in variable list!",
                                            page.name, kind, static_cast<int>(number), name));
    };
    for (const eParamBlockRule& rule : page.rules) {
        for (std::size_t i = 0; i < rule.arguments.size(); ++i) {
            const wxString& name = rule.arguments[i].text;
            double number;
            // A name passes as a row, then as a number in C notation with a decimal point, and
            // only for the first argument as a variable. The parsed number itself is not used.
            if (!page.findParam(name) && !name.ToCDouble(&number) && (i > 0 || !map.getVariable(name)))
                report("Argument arg", i + 1, name);
        }
        for (std::size_t i = 0; i < rule.targets.size(); ++i)
            if (!page.findParam(rule.targets[i])) report("Target atrgt", i + 1, rule.targets[i]);
    }
}
