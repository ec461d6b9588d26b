#pragma once

#include "Foundation/helpers/runMode.h"

#include <wx/string.h>

#include <functional>
#include <string>
#include <vector>

/// Starts the client anew for an edition, in the developer mode of this run, and closes the main window once
/// the present event is done. When no new client can be started, the user is told and this one goes on.
///
/// The new client finds `state` in its standard input, which only the two of them can read, and is told so by
/// the switch `-restart`.
bool restartProgram(Edition edition, const std::string& state = {});

/// What the client before has handed on; empty when standard input is anything else.
std::string stateOfClientBefore();

/// Starts a new process of this program with these switches and this standard input. A test puts a function
/// in its place.
using ProgramStarter = std::function<bool(const std::vector<wxString>& switches, const std::string& input)>;
ProgramStarter& programStarter();
