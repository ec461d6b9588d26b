/*
 * Turns described rows into properties of the wxWidgets property grid, and their values back into
 * calls on the row's owner. Rows carry a variant, and std::visit with a ForKind set of lambdas
 * picks the code for the kind held. makeProperty builds the property, propertyValue gives the
 * value to compare or set later, and storeProperty passes an edited value to the row's own store
 * function. haveSameShape tells whether an existing property can be kept for a new description of
 * its row. Numbers share formatNumber and readValue, so that showing, typing and stepping follow
 * the same rules.
 */
#include "UI/properties/propertyKinds.h"

#include "Application/entry/valueEntry.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/colours.h"
#include "UI/framework/listPopup.h"
#include "UI/properties/numberEditor.h"

#include <wx/odcombo.h>
#include <wx/propgrid/advprops.h>
#include <wx/propgrid/editors.h>
#include <wx/propgrid/propgrid.h>

#include <algorithm>
#include <cmath>

namespace {

/// The drop-down list of a choice row, see `listPopup.h`.
class ListEditor : public wxPGChoiceEditor {
public:
    wxString GetName() const override { return "List"; }

    wxPGWindowList CreateControls(wxPropertyGrid* grid, wxPGProperty* property, const wxPoint& position,
                                  const wxSize& size) const override {
        // The toolkit makes the combo box. Only its entries are filled anew, with the labels of
        // the property's choices and the index of the one selected now.
        const wxPGWindowList controls = wxPGChoiceEditor::CreateControls(grid, property, position, size);
        if (auto* list = dynamic_cast<wxOwnerDrawnComboBox*>(controls.GetPrimary()))
            fillList(*list, property->GetChoices().GetLabels(), property->GetChoiceSelection());
        return controls;
    }
};

const wxPGEditor* listEditor() {
    // The static runs the registration once, at the first call. The toolkit owns the editor from
    // then on, so nothing here deletes it.
    static const wxPGEditor* const editor = wxPropertyGrid::RegisterEditorClass(new ListEditor);
    return editor;
}

wxString formatNumber(double value, const NumberRules& rules) {
    // Hexadecimal numbers are shown as whole ones, since the cast drops a fraction: 255.0 becomes
    // FF.
    if (rules.hexadecimal) return wxString::Format("%llX", static_cast<long long>(value));
    return wxString::Format("%.*f", rules.decimals, value);
}

Result<double> readHexadecimal(const wxString& text, const NumberRules& rules) {
    long long number = 0;
    // Spaces around the digits are allowed. The range is checked on the double, as the limits are
    // doubles too.
    const bool isNumber = text.Strip(wxString::both).ToLongLong(&number, 16);
    const auto value = static_cast<double>(number);
    if (isNumber && value >= rules.minimum && value <= rules.maximum) return value;
    // The refusal names the permitted range in the row's own notation: limits of 0 and 255 read 0
    // … FF.
    return Failure{formatNumber(rules.minimum, rules) + L" … " + formatNumber(rules.maximum, rules)};
}

Result<double> readValue(const wxString& text, const NumberRules& rules) {
    if (rules.hexadecimal) return readHexadecimal(text, rules);
    // The step follows from the decimals: with 2 of them it is 10 to the power of -2, which is
    // 0.01.
    const auto number = readNumber(text, {.lowest = rules.minimum,
                                          .highest = rules.maximum,
                                          .step = std::pow(10, -rules.decimals),
                                          .unit = rules.units});
    if (!number) return number;
    // Rounding comes before clamping, so that a whole number rounded past a limit of 9.5 still
    // ends at 9.5 and not at 10.
    return std::clamp(rules.decimals == 0 ? std::round(*number) : *number, rules.minimum, rules.maximum);
}

/// A number beside a pair of arrows.
class NumberProperty : public wxFloatProperty {
public:
    // The rules are copied, so the property does not depend on the row it was made from.
    NumberProperty(const wxString& label, const wxString& name, const NumberValue& number)
        : wxFloatProperty(label, name, number.value), m_rules(number.rules) {
        SetEditor(numberEditor());
        SetAttribute(wxPG_ATTR_UNITS, m_rules.units);
    }

    wxString ValueToString(wxVariant& value, int) const override {
        return formatNumber(value.GetDouble(), m_rules);
    }

    /// A text that stands for the present value, rounded as it is shown, is no change.
    bool StringToValue(wxVariant& value, const wxString& text, int) const override {
        // Without this, opening and closing the editor could lose digits: a stored 1.23456 shown
        // with 2 decimals reads 1.23, and would be stored as that.
        if (text == formatNumber(m_value.GetDouble(), m_rules)) return false;
        const auto number = readValue(text, m_rules);
        // An unreadable text travels on as NAN, and true is returned all the same. That way
        // ValidateValue gets to refuse it with the message kept here.
        value = number ? *number : NAN;
        if (!number) m_refusal = number.error();
        return true;
    }

    bool ValidateValue(wxVariant& value, wxPGValidationInfo& info) const override {
        info.SetFailureMessage(m_refusal);
        return !std::isnan(value.GetDouble());
    }

    // The base class would bring a validator for decimal numbers, which has no place for the
    // letters of a hexadecimal one. Texts are judged in StringToValue instead.
    wxValidator* DoGetValidator() const override { return nullptr; }

    /// The arrows go on from what the user has typed, in decimal steps: ten times 0.1 is exactly 1.
    wxVariant AddSpinStepValue(long steps) const override {
        const wxTextCtrl* editor = GetGrid()->GetEditorTextCtrl();
        const double stored = m_value.GetDouble();
        // The text is compared with the stored value as it is shown. If they are equal, stepping
        // starts from the stored value with its hidden digits; an unreadable text falls back on it
        // as well.
        const bool isTyped = editor->GetValue() != formatNumber(stored, m_rules);
        const auto typed = readValue(editor->GetValue(), m_rules);
        const double from = isTyped && typed ? *typed : stored;
        // Rounding to six decimals removes the binary remainder: 0.7 + 0.1 gives
        // 0.7999999999999999, which becomes 0.8. A step that passes a limit ends on the limit.
        const double next = std::round((from + steps * m_rules.step) * 1e6) / 1e6;
        return std::clamp(next, m_rules.minimum, m_rules.maximum);
    }

private:
    NumberRules m_rules;
    // Mutable because the toolkit's StringToValue is const, yet has to leave its message for
    // ValidateValue.
    mutable wxString m_refusal; ///< of the text read last
};

/// A text that the ECU holds.
class TextProperty : public wxStringProperty {
public:
    TextProperty(const wxString& label, const wxString& name, const TextValue& text)
        : wxStringProperty(label, name, text.value), longest(text.maximumLength) {}

    // The message is set only on refusal; a text that passes leaves the validation info as it was.
    bool ValidateValue(wxVariant& value, wxPGValidationInfo& info) const override {
        const auto checked = checkEcuText(value.GetString());
        if (!checked) info.SetFailureMessage(checked.error());
        return bool(checked);
    }

    // Kept for longestText, which finds it through the property alone.
    const int longest;
};

/// A value that only a dialog changes: it has a button, and leaves the keys to the grid.
class DialogEditor : public wxPGEditor {
public:
    static const wxPGEditor* instance() {
        static const wxPGEditor* const editor = wxPropertyGrid::RegisterEditorClass(new DialogEditor);
        return editor;
    }
    wxString GetName() const override { return "Dialog"; }
    wxPGWindowList CreateControls(wxPropertyGrid* grid, wxPGProperty*, const wxPoint& position,
                                  const wxSize& size) const override {
        // The first window of the pair is the main control, and there is none: only the button is
        // made. Code that asks for the grid's text control has to expect null on such a row.
        return {nullptr, grid->GenerateEditorButton(position, size)};
    }
    void UpdateControl(wxPGProperty*, wxWindow*) const override {}
    // No event counts as a change of value. PropertyPage handles the button's click itself.
    bool OnEvent(wxPropertyGrid*, wxPGProperty*, wxWindow*, wxEvent&) const override { return false; }
};

/// One function for each kind of row.
template <typename... Functions>
struct ForKind : Functions... {
    using Functions::operator()...;
};

wxPGProperty* makeChoiceProperty(const wxString& label, const wxString& name, const ChoiceValue& choice) {
    wxPGChoices choices;
    // The list shows label and remark together, while the property holds the item's value and not
    // its position in the list.
    for (const ePropertyEnumItem& item : choice.choices)
        choices.Add(item.label + item.remark, item.value);
    auto* property = new wxEnumProperty(label, name, choices, choice.value);
    property->SetEditor(listEditor());
    return property;
}

wxPGProperty* makeTextProperty(const wxString& label, const wxString& name, const TextValue& text) {
    wxPGProperty* const property =
        text.isForEcu ? new TextProperty(label, name, text) : new wxStringProperty(label, name, text.value);
    // Two questions decide the editor. With a dialog and a store the user can type or press the
    // button; with a dialog alone there is just the button; with neither the row is read-only. A
    // store alone keeps the toolkit's text editor.
    if (text.open)
        property->SetEditor(text.store ? wxPGEditor_TextCtrlAndButton : DialogEditor::instance());
    else if (!text.store)
        property->ChangeFlag(wxPG_PROP_READONLY, true);
    return property;
}

} // namespace

wxPGProperty* makeProperty(const ePropertyItem& item, const wxString& name) {
    // std::visit needs one return type for all kinds, so the lambdas name the base pointer. The
    // generic one comes last in overload resolution and turns titles and notes into categories.
    const auto make = ForKind{
        [&](const NumberValue& number) -> wxPGProperty* {
            return new NumberProperty(item.label, name, number);
        },
        [&](const SwitchValue& state) -> wxPGProperty* {
            auto* property = new wxBoolProperty(item.label, name, state.value);
            property->SetAttribute(wxPG_BOOL_USE_CHECKBOX, true);
            return property;
        },
        [&](const ChoiceValue& choice) { return makeChoiceProperty(item.label, name, choice); },
        [&](const ColourValue& colour) -> wxPGProperty* {
            return new wxColourProperty(item.label, name, colourOf(colour.value));
        },
        [&](const TextValue& text) { return makeTextProperty(item.label, name, text); },
        [&](const auto&) -> wxPGProperty* { return new wxPropertyCategory(item.label, name); },
    };
    return std::visit(make, item.value);
}

wxVariant propertyValue(const ePropertyItem& item) {
    // The types must match what the property holds, or the comparison in PropertyPage::update
    // would find a difference each time. A choice is therefore a long, and a title or note an
    // empty variant.
    const auto convert = ForKind{
        [](const ChoiceValue& choice) { return wxVariant(static_cast<long>(choice.value)); },
        [](const ColourValue& colour) {
            wxVariant value;
            value << colourOf(colour.value);
            return value;
        },
        [](const CategoryTitle&) { return wxVariant(); },
        [](const Note&) { return wxVariant(); },
        [](const auto& other) { return wxVariant(other.value); },
    };
    return std::visit(convert, item.value);
}

void storeProperty(const ePropertyItem& item, const wxVariant& value) {
    // A text must have a store when it gets here. Rows without one offer no text editor, see
    // makeTextProperty. Titles and notes have nothing to store.
    const auto store = ForKind{
        [&](const NumberValue& number) { number.store(value.GetDouble()); },
        [&](const SwitchValue& state) { state.store(value.GetBool()); },
        [&](const ChoiceValue& choice) { choice.store(static_cast<int>(value.GetLong())); },
        [&](const ColourValue& colour) {
            wxColour chosen;
            chosen << value;
            colour.store({chosen.Red(), chosen.Green(), chosen.Blue()});
        },
        [&](const TextValue& text) { text.store(value.GetString()); },
        [](const auto&) {},
    };
    std::visit(store, item.value);
}

bool haveSameShape(const ePropertyItem& a, const ePropertyItem& b) {
    // Once the kinds are known to be equal, the std::get calls below cannot throw. Values, tints
    // and hints are left out on purpose: a property can take those over without being made anew.
    if (a.label != b.label || a.value.index() != b.value.index()) return false;
    const auto compare = ForKind{
        [&](const NumberValue& number) { return number.rules == std::get<NumberValue>(b.value).rules; },
        [&](const ChoiceValue& choice) { return choice.choices == std::get<ChoiceValue>(b.value).choices; },
        [&](const TextValue& text) {
            const auto& other = std::get<TextValue>(b.value);
            // Functions cannot be compared with each other, so only their presence counts. It is
            // what makeTextProperty chooses the editor by.
            return text.maximumLength == other.maximumLength && text.isForEcu == other.isForEcu &&
                   !text.store == !other.store && !text.open == !other.open;
        },
        [](const auto&) { return true; },
    };
    return std::visit(compare, a.value);
}

std::vector<wxString> widestTexts(const ePropertyItem& item) {
    std::vector<wxString> texts;
    if (const auto* number = std::get_if<NumberValue>(&item.value)) {
        // Both limits are needed, as the lower one can be the wider: -100 takes more room than 50.
        for (const double limit : {number->rules.minimum, number->rules.maximum})
            texts.push_back(formatNumber(limit, number->rules) + " " + number->rules.units);
    } else if (const auto* choice = std::get_if<ChoiceValue>(&item.value)) {
        for (const ePropertyEnumItem& offered : choice->choices)
            texts.push_back(offered.label);
    } else if (const auto* text = std::get_if<TextValue>(&item.value)) {
        texts.push_back(text->value);
        // The letter W stands for the widest character, repeated as often as the text may be long.
        // Today's text is listed too, in case it is wider.
        texts.push_back(wxString('W', text->maximumLength));
    }
    return texts;
}

int longestText(const wxPGProperty& property) {
    const auto* text = dynamic_cast<const TextProperty*>(&property);
    // A text that is not for the ECU is a plain wxStringProperty, so it gives 0 like the other
    // kinds.
    return text ? text->longest : 0;
}

bool beginsNumber(wxUniChar typed, const NumberRules& rules) {
    // Both decimal marks and the signs may begin a decimal number. A hexadecimal one begins with a
    // digit only, so a minus sign is not taken there.
    return wxString(rules.hexadecimal ? "0123456789abcdefABCDEF" : "0123456789+-.,").Contains(typed);
}
