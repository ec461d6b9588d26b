#include "UI/framework/numberCtrl.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr int passingKeys[] = {WXK_BACK,         WXK_TAB,    WXK_DELETE,       WXK_END,
                               WXK_HOME,         WXK_LEFT,   WXK_RIGHT,        WXK_NUMPAD_END,
                               WXK_NUMPAD_BEGIN, WXK_RETURN, WXK_NUMPAD_ENTER, WXK_ESCAPE};

} // namespace

wxNumberCtrl::wxNumberCtrl(wxWindow* parent, int value, const wxSize& size)
    : wxTextCtrl(parent, wxID_ANY, value ? std::to_string(value) : "", wxDefaultPosition, size) {
    Bind(wxEVT_CHAR_HOOK, &wxNumberCtrl::onCharHook, this);
    Bind(wxEVT_KILL_FOCUS, [this](wxFocusEvent& event) {
        validateRange();
        event.Skip();
    });
}

long wxNumberCtrl::getLong() const {
    return std::strtol(GetValue().utf8_str(), nullptr, 10);
}

void wxNumberCtrl::setValue(int value) {
    SetValue(std::to_string(value));
}

void wxNumberCtrl::setRange(int a, int b) {
    std::tie(m_min, m_max) = std::minmax(a, b);
    validateRange();
}

void wxNumberCtrl::validateRange() {
    const long limited = std::clamp<long>(getLong(), m_min, m_max);
    if (limited != getLong()) setValue(static_cast<int>(limited));
}

void wxNumberCtrl::onCharHook(wxKeyEvent& event) {
    const int key = event.GetKeyCode();
    const bool isDigit = (key >= '0' && key <= '9') || (key >= WXK_NUMPAD0 && key <= WXK_NUMPAD9);
    const bool isSign = (key == '-' || key == WXK_NUMPAD_SUBTRACT) && m_min < 0;
    if (long number; isDigit && GetValue().ToCLong(&number) && number == 0) Clear();
    if (key == WXK_RETURN || key == WXK_NUMPAD_ENTER) validateRange();
    event.Skip(isDigit || isSign || std::ranges::count(passingKeys, key));
}
