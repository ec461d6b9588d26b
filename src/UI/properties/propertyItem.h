#pragma once

#include "Foundation/helpers/rgb.h"

#include <wx/string.h>

#include <functional>
#include <variant>
#include <vector>

/// The pale colours by which dialogs group their rows (`ePropertyItem::tinted`). None has a meaning of its
/// own.
namespace Tints {

inline constexpr Rgb none{255, 255, 255}, grey{239, 239, 239};
inline constexpr Rgb peach{254, 236, 226}, rose{255, 221, 221}, salmon{255, 213, 213};
inline constexpr Rgb yellow{255, 255, 221}, lime{233, 255, 164}, green{234, 254, 226}, mint{238, 255, 238};
inline constexpr Rgb turquoise{162, 240, 240}, cyan{221, 255, 255}, sky{226, 247, 254}, blue{221, 221, 255};
inline constexpr Rgb pink{255, 221, 255}, lilac{238, 204, 255}, violet{226, 176, 240};

} // namespace Tints

/// One entry of a drop-down list.
struct ePropertyEnumItem {
    wxString label;
    int value = 0;
    wxString remark = {}; ///< behind the label, only in the open list

    bool operator==(const ePropertyEnumItem&) const = default;
};
using ePropertyEnumList = std::vector<ePropertyEnumItem>;

/// How a number is shown and what the user may enter.
struct NumberRules {
    double minimum = 0;
    double maximum = 100;
    double step = 1;     ///< of the arrows beside the value
    int decimals = 2;    ///< of whole numbers always 0
    wxString units = {}; ///< stand behind the value
    bool hexadecimal = false;

    bool operator==(const NumberRules&) const = default;
};

/// The value of a row, by kind: what it shows now, and the function that takes the user's change.
///
/// A change is stored at once. The function may refuse it by storing nothing, may change other values, and
/// may ask the user: the page describes its rows anew afterwards.
struct NumberValue {
    double value;
    NumberRules rules;
    std::function<void(double)> store;
};
struct SwitchValue {
    bool value;
    std::function<void(bool)> store;
};
struct ChoiceValue {
    int value; ///< nothing is shown when no choice has it
    ePropertyEnumList choices;
    std::function<void(int)> store;
};
struct ColourValue {
    Rgb value;
    std::function<void(Rgb)> store;
};
struct TextValue {
    wxString value;
    std::function<void(const wxString&)> store = {}; ///< none: the text is not edited in place
    int maximumLength = 0;                           ///< in characters; 0: any
    bool isForEcu = false;                           ///< it takes only letters that the ECU can hold
    /// Opens a dialog that changes the value: the row has a button for it, and F4. A text that is not edited
    /// in place hands over the character that the user typed on it.
    std::function<void(const wxString& typed)> open = {};
    /// Empties the value, where that means something: the button "Clear all" does it, and Delete on a text
    /// that is not edited in place.
    std::function<void()> clear = {};
};
struct CategoryTitle {};
struct Note {};

/// One row of a property page, as plain data.
struct ePropertyItem {
    wxString label;
    std::variant<NumberValue, SwitchValue, ChoiceValue, ColourValue, TextValue, CategoryTitle, Note> value;
    Rgb tint = Tints::none; ///< groups related rows: their ground when light, their text when dark
    wxString hint = {};     ///< shown while the mouse rests on the row
    bool enabled = true;
    bool conflict = false; ///< the value cannot stay as it is; shown on red

    /// For rows in a list: `switchRow("Redline", m_on).tinted(Tints::rose).enabledIf(m_count > 0)`.
    ePropertyItem tinted(Rgb colour) && { return tint = colour, std::move(*this); }
    ePropertyItem hinted(const wxString& text) && { return hint = text, std::move(*this); }
    ePropertyItem enabledIf(bool condition) && { return enabled = condition, std::move(*this); }
    ePropertyItem conflictIf(bool condition) && { return conflict = condition, std::move(*this); }
};

/// The rows from top to bottom. A row that does not apply now is just not among them.
using PropertyRows = std::vector<ePropertyItem>;
