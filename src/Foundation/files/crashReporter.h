#pragma once

#include <wx/string.h>

/// Leaves a report when the program crashes: what happened, in which version, and the calls that led there.
/// The report is a text file for whoever mends the program; nothing is sent.
///
/// Installed first thing at start. Until `setCrashReportFolder` tells where the user's files lie, reports go
/// to the standard error output only.
void installCrashReporter(const wxString& programName);
void setCrashReportFolder(const wxString& folder);
