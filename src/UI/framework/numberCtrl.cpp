#include "UI/framework/numberCtrl.h"

#include "Foundation/helpers/numberParsing.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr int passingKeys[] = {WXK_BACK,         WXK_TAB,    WXK_DELETE,       WXK_END,
                               WXK_HOME,         WXK_LEFT,   WXK_RIGHT,        WXK_NUMPAD_END,
                               WXK_NUMPAD_BEGIN, WXK_RETURN, WXK_NUMPAD_ENTER, WXK_ESCAPE};
constexpr int points[] = {'.', ',', WXK_NUMPAD_DECIMAL, WXK_NUMPAD_SEPARATOR};

} // namespace

wxNumberCtrl::wxNumberCtrl(wxWindow* parent, int value, const wxSize& size)
    : TextField(parent, value ? std::to_string(value) : "", size), limits(new LimitsNote(parent)) {
    Bind(wxEVT_CHAR_HOOK, &wxNumberCtrl::onCharHook, this);
    Bind(wxEVT_TEXT, [this](wxCommandEvent& event) {
        event.Skip();
        noteCorrection(false);
    });
    Bind(wxEVT_KILL_FOCUS, [this](wxFocusEvent& event) {
        validateRange();
        event.Skip();
    });
}

/// A pasted number may bring its unit.
std::optional<double> wxNumberCtrl::typed() const {
    double number = 0;
    const wxString text = GetValue().Strip(wxString::both).BeforeFirst(' ');
    return text.empty() || toDoubleLenient(text, &number) ? std::optional(number) : std::nullopt;
}

long wxNumberCtrl::getLong() const {
    return std::lround(std::clamp<double>(typed().value_or(0), m_min, m_max));
}

void wxNumberCtrl::setValue(int value) {
    SetValue(std::to_string(value));
}

void wxNumberCtrl::setRange(int a, int b) {
    std::tie(m_min, m_max) = std::minmax(a, b);
    limits->setLimits(m_min, m_max);
    validateRange();
    noteCorrection(false);
}

bool wxNumberCtrl::commit() {
    validateRange();
    if (!std::exchange(m_isCorrected, false)) return true;
    SetFocus();
    SelectAll();
    return false;
}

void wxNumberCtrl::validateRange() {
    const std::optional<double> wanted = typed();
    const bool isRefused = !wanted || *wanted < m_min || *wanted > m_max;
    const int number = static_cast<int>(getLong());
    const bool isShown = IsEmpty() ? number == 0 : GetValue() == std::to_string(number);
    if (!isShown) setValue(number);
    if (isRefused) noteCorrection(true);
}

void wxNumberCtrl::noteCorrection(bool isCorrected) {
    m_isCorrected = isCorrected;
    limits->Show(isCorrected);
}

void wxNumberCtrl::onCharHook(wxKeyEvent& event) {
    if (event.HasModifiers()) return event.Skip();             // Ctrl+A, Ctrl+V and the menus
    const auto sign = static_cast<int>(event.GetRawKeyCode()); // as the user's keyboard has it
    const int key = sign > ' ' && sign <= '~' ? sign : event.GetKeyCode();
    const bool isDigit = (key >= '0' && key <= '9') || (key >= WXK_NUMPAD0 && key <= WXK_NUMPAD9);
    const bool isSign = key == '-' || key == WXK_NUMPAD_SUBTRACT;
    if ((isDigit || isSign) && GetValue() == "0") Clear();
    if (key == WXK_RETURN || key == WXK_NUMPAD_ENTER) validateRange();
    long start = 0, end = 0;
    GetSelection(&start, &end);
    event.Skip(isDigit || (isSign && start == 0) || std::ranges::count(points, key) ||
               std::ranges::count(passingKeys, key));
}
