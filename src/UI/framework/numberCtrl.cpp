/*
 * Keeps a whole number as editable text. `setValue` remembers the number it wrote, `value` parses
 * the text against the rules, and `commit` turns a failure into a refusal at the field.
 */
#include "UI/framework/numberCtrl.h"

#include "Application/entry/entryKeys.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <tuple>

wxNumberCtrl::wxNumberCtrl(wxWindow* parent, int value, long style)
    : TextField(parent, std::to_string(value), wxDefaultSize, style),
      m_given(value), m_rules{.lowest = std::numeric_limits<int>::min(),
                              .highest = std::numeric_limits<int>::max(),
                              .step = 1} {
    Bind(wxEVT_KEY_DOWN, &wxNumberCtrl::leadOn, this);
}

void wxNumberCtrl::setValue(int value) {
    m_given = value;
    SetValue(std::to_string(value));
}

void wxNumberCtrl::setRange(int a, int b) {
    // With 10 and -5 the limits become -5 and 10.
    std::tie(m_rules.lowest, m_rules.highest) = std::minmax<double>(a, b);
}

Result<int> wxNumberCtrl::value() const {
    // Unchanged text skips the rules, so a given number outside the range comes back as it was.
    if (GetValue() == std::to_string(m_given)) return m_given;
    const auto number = readNumber(GetValue(), m_rules);
    if (!number) return Failure{number.error()};
    // Clamped before rounding: within 0 to 10, a 12 would give 10 and a 2.5 would give 3.
    return static_cast<int>(std::lround(std::clamp(*number, m_rules.lowest, m_rules.highest)));
}

bool wxNumberCtrl::commit() {
    const auto number = value();
    return number || refuse(number.error());
}

void wxNumberCtrl::leadOn(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    // Tab is left to the ordinary handling by `Skip`; of the other leading keys, Down goes forward
    // and the rest back.
    const bool leads = meaningOf(key, EntryState::opened) == EntryKey::storeAndMove && key != WXK_TAB;
    if (leads)
        Navigate(key == WXK_DOWN ? wxNavigationKeyEvent::IsForward : wxNavigationKeyEvent::IsBackward);
    else
        event.Skip();
}
