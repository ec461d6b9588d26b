#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

struct LiveData;

/// What came out of reading a log.
struct LoadedLog {
    int frames = 0;
    /// What the user should know although frames were read: the file is damaged. Empty otherwise.
    wxString warning;
};

/// Reads a log file into the frame store, in place of its frames or behind them. A file that is no log, of an
/// unknown version or without one whole frame leaves the store as it was.
Result<LoadedLog> loadLogFile(LiveData& live, const wxString& path, bool append = false);

/// Writes the recorded frames. A failure leaves an older file of that name whole.
Result<void> saveLogFile(const LiveData& live, const wxString& path);
