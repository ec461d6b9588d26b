#pragma once

#include "Application/userLogic/functionLines.h"
#include "UI/userLogic/recordList.h"

/// A user function as a formula. Activating a line edits its operator or adds one; the menu of a line removes
/// its operator or moves it to another or-group.
class OperatorList : public RecordList {
public:
    /// `changed` is called after every change of the functions.
    OperatorList(wxWindow* parent, eUserFunctions& functions, int function, std::function<void()> changed);

private:
    void refreshList(int selected);
    void editOperator(int line);
    void showMenu(int line);

    eUserFunctions& m_functions;
    int m_function;
    std::function<void()> m_changed;
    std::vector<FunctionLine> m_lines;
};
