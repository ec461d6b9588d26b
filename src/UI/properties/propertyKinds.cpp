#include "UI/properties/propertyKinds.h"

#include "Foundation/helpers/numberParsing.h"
#include "UI/framework/colours.h"
#include "UI/properties/listEditor.h"
#include "UI/properties/numberEditor.h"

#include <wx/propgrid/advprops.h>
#include <wx/propgrid/propgrid.h>

#include <cmath>
#include <optional>

namespace {

wxString formatNumber(double value, const NumberRules& rules) {
    if (rules.hexadecimal) return wxString::Format("%llX", static_cast<long long>(value));
    return wxString::Format("%.*f", rules.decimals, value);
}

/// A pasted number may bring its unit, as pages show it.
std::optional<double> parseNumber(wxString text, const NumberRules& rules) {
    text.Trim();
    text.EndsWith(" " + rules.units, &text);
    long long whole = 0;
    double number = 0;
    if (rules.hexadecimal) return text.ToLongLong(&whole, 16) ? std::optional<double>(whole) : std::nullopt;
    if (!toDoubleLenient(text, &number)) return std::nullopt;
    return rules.decimals == 0 ? std::round(number) : number;
}

/// "0 … 5 V"
wxString describeLimits(const NumberRules& rules) {
    return formatNumber(rules.minimum, rules) + L" … " + formatNumber(rules.maximum, rules) + " " +
           rules.units;
}

/// Keeps other characters out while the user types. What he pastes is judged by the row alone, and keys with
/// Alt are those of the menus.
class NumberCharacters : public wxValidator {
public:
    explicit NumberCharacters(const wxString& characters) : m_characters(characters) {
        Bind(wxEVT_CHAR, [this](wxKeyEvent& event) {
            const wxUniChar typed = event.GetUnicodeKey();
            event.Skip(event.HasModifiers() || !wxIsprint(typed) || m_characters.Contains(typed));
        });
    }
    wxObject* Clone() const override { return new NumberCharacters(m_characters); }
    bool Validate(wxWindow*) override { return true; }
    bool TransferToWindow() override { return true; }
    bool TransferFromWindow() override { return true; }

private:
    wxString m_characters;
};

/// A number beside a pair of arrows.
class NumberProperty : public wxFloatProperty {
public:
    NumberProperty(const wxString& label, const wxString& name, const NumberValue& number)
        : wxFloatProperty(label, name, number.value), m_rules(number.rules),
          m_characters(charactersOf(number.rules)) {
        SetEditor(numberEditor());
        SetAttribute(wxPG_ATTR_UNITS, m_rules.units);
    }

    wxString ValueToString(wxVariant& value, int) const override {
        return formatNumber(value.GetDouble(), m_rules);
    }

    /// A text that stands for the present value, rounded as it is shown, is no change.
    bool StringToValue(wxVariant& value, const wxString& text, int) const override {
        if (text == formatNumber(m_value.GetDouble(), m_rules)) return false;
        value = parseNumber(text, m_rules).value_or(NAN);
        return true;
    }

    bool ValidateValue(wxVariant& value, wxPGValidationInfo& info) const override {
        info.SetFailureMessage(describeLimits(m_rules));
        return value.GetDouble() >= m_rules.minimum && value.GetDouble() <= m_rules.maximum;
    }

    wxValidator* DoGetValidator() const override { return &m_characters; }

    /// The arrows go on from what the user has typed, in decimal steps: ten times 0.1 is exactly 1.
    wxVariant AddSpinStepValue(long steps) const override {
        const wxTextCtrl* editor = GetGrid()->GetEditorTextCtrl();
        const double stored = m_value.GetDouble();
        const bool isTyped = editor->GetValue() != formatNumber(stored, m_rules);
        const double from = isTyped ? parseNumber(editor->GetValue(), m_rules).value_or(stored) : stored;
        const double next = std::round((from + steps * m_rules.step) * 1e6) / 1e6;
        return std::clamp(next, m_rules.minimum, m_rules.maximum);
    }

private:
    NumberRules m_rules;
    mutable NumberCharacters m_characters;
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
        return {nullptr, grid->GenerateEditorButton(position, size)};
    }
    void UpdateControl(wxPGProperty*, wxWindow*) const override {}
    bool OnEvent(wxPropertyGrid*, wxPGProperty*, wxWindow*, wxEvent&) const override { return false; }
};

/// One function for each kind of row.
template <typename... Functions>
struct ForKind : Functions... {
    using Functions::operator()...;
};

wxPGProperty* makeChoiceProperty(const wxString& label, const wxString& name, const ChoiceValue& choice) {
    wxPGChoices choices;
    for (const ePropertyEnumItem& item : choice.choices)
        choices.Add(item.label, item.value);
    auto* property = new wxEnumProperty(label, name, choices, choice.value);
    property->SetEditor(listEditor());
    return property;
}

wxPGProperty* makeTextProperty(const wxString& label, const wxString& name, const TextValue& text) {
    auto* property = new wxStringProperty(label, name, text.value);
    property->SetMaxLength(text.maximumLength);
    if (text.open)
        property->SetEditor(text.store ? wxPGEditor_TextCtrlAndButton : DialogEditor::instance());
    else if (!text.store)
        property->ChangeFlag(wxPG_PROP_READONLY, true);
    return property;
}

} // namespace

wxPGProperty* makeProperty(const ePropertyItem& item, const wxString& name) {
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
    if (a.label != b.label || a.value.index() != b.value.index()) return false;
    const auto compare = ForKind{
        [&](const NumberValue& number) { return number.rules == std::get<NumberValue>(b.value).rules; },
        [&](const ChoiceValue& choice) { return choice.choices == std::get<ChoiceValue>(b.value).choices; },
        [&](const TextValue& text) {
            const auto& other = std::get<TextValue>(b.value);
            return text.maximumLength == other.maximumLength && !text.store == !other.store &&
                   !text.open == !other.open;
        },
        [](const auto&) { return true; },
    };
    return std::visit(compare, a.value);
}

std::vector<wxString> widestTexts(const ePropertyItem& item) {
    std::vector<wxString> texts;
    if (const auto* number = std::get_if<NumberValue>(&item.value)) {
        for (const double limit : {number->rules.minimum, number->rules.maximum})
            texts.push_back(formatNumber(limit, number->rules) + " " + number->rules.units);
    } else if (const auto* choice = std::get_if<ChoiceValue>(&item.value)) {
        for (const ePropertyEnumItem& offered : choice->choices)
            texts.push_back(offered.label);
    } else if (const auto* text = std::get_if<TextValue>(&item.value)) {
        texts.push_back(text->value);
    }
    return texts;
}

wxString charactersOf(const NumberRules& rules) {
    return rules.hexadecimal ? "0123456789abcdefABCDEF" : "0123456789-.,";
}
