#pragma once

#include "Foundation/helpers/runMode.h"

#include <wx/string.h>

#include <functional>
#include <vector>

class QorFrame;

/// Ends the client, and starts one for this edition in the developer mode of this run.
///
/// As at every end, files have all that was open: the project, if need be a copy of it, and the recorded log.
/// The new client opens the project again, unless an ECU brings it. When no new client can be started, the
/// user is told and this one goes on.
void restartClient(QorFrame& frame, Edition edition);

/// Starts a new process of this program with these arguments. A test puts a function in its place.
using ProgramStarter = std::function<bool(const std::vector<wxString>& arguments)>;
ProgramStarter& programStarter();
