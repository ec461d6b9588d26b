#pragma once

class wxWindow;
struct eParamBlock;

/// Shows the editor for a function node of the configuration tree. OK makes one undo step of it, and sends
/// it.
void editUserFunction(wxWindow* parent, const eParamBlock& node);
