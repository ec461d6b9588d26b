#pragma once

class wxWindow;

/// Inputs and outputs whose names are edited together, in the order of their commands.
enum class UserNameGroup { outputs, analogInputs, switches, canSwitches };

/// Lets the user name the ECU's outputs or inputs. Everywhere in the client his names then stand beside the
/// fixed ones; the ECU gets them when the settings are made permanent.
void editUserNames(wxWindow* parent, UserNameGroup group);
