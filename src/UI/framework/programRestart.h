#pragma once

#include "Foundation/helpers/runMode.h"

#include <wx/string.h>

#include <functional>
#include <vector>

/// Starts the client anew for an edition, in the developer mode of this run, and closes the main window once
/// the present event is done. When no new client can be started, the user is told and this one goes on.
/// The new client gets `arguments` behind those two.
bool restartProgram(Edition edition, const std::vector<wxString>& arguments);

/// Starts a new process of this program with these switches. A test puts a function in its place.
using ProgramStarter = std::function<bool(const std::vector<wxString>& switches)>;
ProgramStarter& programStarter();
