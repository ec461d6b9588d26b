#pragma once

#include "Application/userLogic/operatorForm.h"
#include "UI/properties/propertyWindow.h"

/// Edits one operator of a user function. Its rows are those of the chosen operation.
class eOperatorsWindow : public ePropertyWindow {
public:
    /// The changed operator; none when the user cancelled.
    static std::optional<eUserOperatorRecord> edit(wxWindow* parent, const eUserOperatorRecord& record);

private:
    eOperatorsWindow(wxWindow* parent, const eUserOperatorRecord& record);

    PropertyRows rows();
    ePropertyItem rowOf(OperatorField field);
    void onOk() override;

    OperatorForm m_form;
};
