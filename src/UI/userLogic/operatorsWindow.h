#pragma once

#include "Application/userLogic/operatorForm.h"

#include <optional>

class wxWindow;

/// Edits one operator of a user function. Its rows are those of the chosen operation. The changed operator;
/// none when the user cancelled.
std::optional<eUserOperatorRecord> editOperator(wxWindow* parent, const eUserOperatorRecord& record);
