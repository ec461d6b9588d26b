#pragma once

class wxWindow;
struct eParamBlock;

/// The wizards that fill a calibration table from a list of known parts. Their node says which table: see
/// Application/wizards/wizardTarget.h. Nothing changes before OK, and then as one undo step.

void showInjectorsWizard(wxWindow* parent, const eParamBlock& node);
void showCoilsWizard(wxWindow* parent, const eParamBlock& node);
void showPressureWizard(wxWindow* parent, const eParamBlock& node);
void showTemperatureWizard(wxWindow* parent, const eParamBlock& node);
