#pragma once

class wxWindow;
struct eParamBlock;

/// Lets the user take trigger, firing order and outputs from the preset of an engine like his, and tells him
/// what was set.
void showTriggerWizard(wxWindow* parent, const eParamBlock& node);
