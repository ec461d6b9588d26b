#pragma once

#include "Application/userLogic/userFunctions.h"
#include "UI/framework/numberCtrl.h"

#include <wx/dialog.h>

class eParamBlock;
class wxCheckBox;
class wxChoice;
class wxSizer;
class wxTextCtrl;

/// Edits one user function: its name, output and action, and its operators.
///
/// It works on a copy of the table, so project and ECU see nothing of it before OK.
class eUserFunctionsWindow : public wxDialog {
public:
    eUserFunctionsWindow(wxWindow* parent, const eUserFunctionsTable& table, int function);

    /// The table with all that the user has entered.
    const eUserFunctionsTable& table();

private:
    bool Validate() override { return !m_value->IsEnabled() || m_value->commit(); }
    wxSizer* createFields();
    void followChoices();

    eUserFunctionsTable m_table;
    eUserFunctions m_functions{m_table};
    int m_function;
    wxTextCtrl* m_name;
    wxChoice* m_output;
    wxCheckBox* m_invert;
    wxChoice* m_action;
    wxNumberCtrl* m_value;
};

/// Shows the editor for a function node of the configuration tree. OK makes one undo step of it, and sends
/// it.
void editUserFunction(wxWindow* parent, const eParamBlock& node);
