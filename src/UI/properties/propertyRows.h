#pragma once

#include "UI/properties/propertyItem.h"

#include <concepts>
#include <type_traits>

template <typename Variable, typename Value>
concept VariableFor = !std::is_const_v<Variable> && std::convertible_to<Variable, Value> &&
                      std::convertible_to<Value, Variable>;

/// What a row is bound to: a variable of the caller, or a value with the function that stores a new one.
///
///     numberRow("Cycles", m_cycles)
///     numberRow("Cycles", {settings.cycles(), [&](double cycles) { settings.setCycles(cycles); }})
///
/// The variable must live as long as the page.
template <typename Value>
struct Bound {
    Value value;
    std::function<void(Value)> store;
    bool isWhole = false;

    template <VariableFor<Value> Variable>
    Bound(Variable& variable)
        : value(variable), store([&variable](Value changed) { variable = static_cast<Variable>(changed); }),
          isWhole(std::is_integral_v<Variable>) {}

    template <typename Variable, typename Store>
    requires std::convertible_to<Variable, Value> && std::invocable<Store, Variable>
    Bound(const Variable& current, Store&& changed)
        : value(current), store([changed](Value next) { changed(static_cast<Variable>(next)); }),
          isWhole(std::is_integral_v<Variable>) {}
};

/// A number with arrows. One bound to an integer takes whole numbers only.
ePropertyItem numberRow(const wxString& label, Bound<double> number, NumberRules rules = {});

/// A check box.
ePropertyItem switchRow(const wxString& label, Bound<bool> state);

/// A drop-down list.
ePropertyItem choiceRow(const wxString& label, Bound<int> choice, ePropertyEnumList choices);

/// A text that the ECU holds, of at most `maximumLength` characters; 0: of any length.
ePropertyItem textRow(const wxString& label, Bound<wxString> text, int maximumLength = 0);

/// A text that the user can only read.
ePropertyItem infoRow(const wxString& label, const wxString& text);

ePropertyItem colourRow(const wxString& label, Bound<Rgb> colour);

/// A title above the rows that follow it.
ePropertyItem categoryRow(const wxString& label);

/// A line of text across the whole page.
ePropertyItem noteRow(const wxString& text);

/// The entries of a list as choices, each by its position.
template <typename List, typename Label>
ePropertyEnumList choicesOf(const List& list, Label label) {
    ePropertyEnumList choices;
    for (const auto& entry : list)
        choices.push_back({std::invoke(label, entry), static_cast<int>(choices.size())});
    return choices;
}
