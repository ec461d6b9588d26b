#pragma once

#include <wx/dialog.h>

class wxNumberCtrl;
class wxStaticText;
class wxTextCtrl;

/// The dialog for one math channel: its name, formula, decimals and unit.
///
/// OK saves the channel. What the store refuses is told under the fields, and the dialog stays as the user
/// filled it. F4 inserts a channel from the chooser into the formula.
class MathEditor : public wxDialog {
public:
    /// `noChannel` for a new one.
    MathEditor(wxWindow* parent, int id);

    /// After OK, the id of the channel that was saved.
    int channel() const { return m_id; }

private:
    void layOut(wxWindow* insertButton);
    void insertChannel();
    void save();

    int m_id;
    wxTextCtrl* m_name;
    wxTextCtrl* m_expression;
    wxNumberCtrl* m_decimals;
    wxTextCtrl* m_unit;
    wxStaticText* m_error;
};
