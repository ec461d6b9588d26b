/*
 * Packs a label and what it is bound to into the plain data of one row. An editable row takes over
 * the current value and the store function of its `Bound`, so a new value reaches the caller
 * through that function.
 */
#include "UI/properties/propertyRows.h"

ePropertyItem numberRow(const wxString& label, Bound<double> number, NumberRules rules) {
    // A whole number overrides the caller's decimals: with `.decimals = 2` on an int, 2.75 could
    // be typed, but the cast in the store would keep 2.
    if (number.isWhole) rules.decimals = 0;
    return {label, NumberValue{number.value, rules, std::move(number.store)}};
}

ePropertyItem switchRow(const wxString& label, Bound<bool> state) {
    return {label, SwitchValue{state.value, std::move(state.store)}};
}

ePropertyItem choiceRow(const wxString& label, Bound<int> choice, ePropertyEnumList choices) {
    return {label, ChoiceValue{choice.value, std::move(choices), std::move(choice.store)}};
}

ePropertyItem textRow(const wxString& label, Bound<wxString> text, int maximumLength) {
    return {label, TextValue{.value = text.value,
                             .store = std::move(text.store),
                             .maximumLength = maximumLength,
                             .isForEcu = true}};
}

ePropertyItem infoRow(const wxString& label, const wxString& text) {
    return {label, TextValue{.value = text}};
}

ePropertyItem colourRow(const wxString& label, Bound<Rgb> colour) {
    return {label, ColourValue{colour.value, std::move(colour.store)}};
}

ePropertyItem categoryRow(const wxString& label) {
    return {label, CategoryTitle{}};
}

ePropertyItem noteRow(const wxString& text) {
    return {text, Note{}};
}
