#pragma once

#include <wx/textctrl.h>

#include <limits>

/// A field for a whole number. It takes only the keys that make one, and brings the number into its range at
/// Return and when the focus leaves: while the user types, it may lie outside.
class wxNumberCtrl : public wxTextCtrl {
public:
    /// The value 0 shows as an empty field.
    explicit wxNumberCtrl(wxWindow* parent, int value = 0, const wxSize& size = wxDefaultSize);

    /// The number with which the text begins; 0 without one.
    long getLong() const;
    void setValue(int value);

    /// The limits in either order.
    void setRange(int a, int b);
    void validateRange();

private:
    void onCharHook(wxKeyEvent& event);

    int m_min = std::numeric_limits<int>::min() + 2;
    int m_max = std::numeric_limits<int>::max();
};
