#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <functional>

struct LiveData;

/// Hears, many times in a second, which share of a log is done: from 0 to 1.
using LogProgressListener = std::function<void(double)>;

/// What came out of reading a log.
struct LoadedLog {
    int frames = 0;
    /// What the user should know although the file is a log: it is damaged, or did not fit. Empty otherwise.
    wxString warning;
};

/// Reads a log file into the frame store, in place of its frames or behind them. A file that is no log, of an
/// unknown version or without one whole frame leaves the store as it was.
Result<LoadedLog> loadLogFile(LiveData& live, const wxString& path, bool append = false,
                              const LogProgressListener& onProgress = {});

/// Writes the recorded frames. A failure leaves an older file of that name whole.
Result<void> saveLogFile(const LiveData& live, const wxString& path,
                         const LogProgressListener& onProgress = {});
