#pragma once

class wxWindow;

/// Dialogs that work the ECU's outputs while the engine stands. They stay open for one test after the other,
/// and leaving them stops what still runs.

void testOutputs(wxWindow* parent);
void bleedDifferentialOil(wxWindow* parent);
