#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

class eFrameStore;

/// Log files (`.qornlog3`): one zlib stream of the magic 0x32446082, the version 16, the number of frames and
/// the frames of 520 bytes, all numbers 32 bits wide and little-endian.
///
/// A log may be cut short: the program was killed, the disk was full. So the number of frames is not trusted
/// and every whole frame before a damaged or missing tail counts.

struct LoadedLog {
    int frames = 0;
    /// What the user should know although frames were read: the file is damaged. Empty otherwise.
    wxString warning;
};

/// Reads a log into the store, in place of its frames or behind them. A file that is no log, of an unknown
/// version or without one whole frame leaves the store as it was.
Result<LoadedLog> loadLogFile(eFrameStore& store, const wxString& path, bool append = false);

/// Writes the recorded frames. A failure leaves an older file of that name whole.
Result<void> saveLogFile(const eFrameStore& store, const wxString& path);
