#pragma once

#include "Application/entry/valueEntry.h"
#include "UI/framework/textField.h"

/// A field for a whole number. What the user types stays as it is; a number that is not taken holds the
/// dialog up, with the reason beside the field. One that nobody has changed is taken as it is.
class wxNumberCtrl : public TextField {
public:
    explicit wxNumberCtrl(wxWindow* parent, int value = 0, long style = 0);

    void setValue(int value);
    /// The limits in either order.
    void setRange(int a, int b);

    Result<int> value() const;
    /// For the dialog's OK. When the number is refused, the field says why and has the keyboard.
    [[nodiscard]] bool commit();

private:
    void leadOn(wxKeyEvent& event);

    int m_given;
    EntryRules m_rules;
};
