#pragma once

#include <wx/string.h>

/// The folder that holds the project, for fixtures kept beside the tests.
wxString sourceFolder();

/// The folder that holds the built programs and their run-time data.
wxString programFolder();
