#pragma once

#include "UI/framework/limitsNote.h"
#include "UI/framework/textField.h"

#include <limits>
#include <optional>

/// A field for a whole number. It takes only the keys that make a number, and rounds it and brings it into
/// its range at Return and when the focus leaves: while the user types, it may be any. Beside it the owner
/// places the note that then tells the limits.
class wxNumberCtrl : public TextField {
public:
    /// The value 0 shows as an empty field.
    explicit wxNumberCtrl(wxWindow* parent, int value = 0, const wxSize& size = wxDefaultSize);

    /// The number as it will be stored; without one that nearest to 0.
    long getLong() const;
    void setValue(int value);

    /// The limits in either order.
    void setRange(int a, int b);
    void validateRange();
    /// For the dialog's OK. False when the user has typed another number than would be stored, and has not
    /// seen that one yet: it is shown then, and OK has to wait.
    [[nodiscard]] bool commit();

    LimitsNote* const limits;

private:
    std::optional<double> typed() const;
    void noteCorrection(bool isCorrected);
    void onCharHook(wxKeyEvent& event);

    bool m_isCorrected = false;
    int m_min = std::numeric_limits<int>::min() + 2;
    int m_max = std::numeric_limits<int>::max();
};
