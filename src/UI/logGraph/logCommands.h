#pragma once

#include "Core/logs/csvExport.h"
#include "Core/logs/logFiles.h"

class wxWindow;

/// What the user does with the stored log. The log graph's toolbar has the commands; each answers whether the
/// stored frames are others now, so that the graph shows them. Failures are told to the user here.

/// Opens a log file in place of the stored frames, or behind them.
bool openLog(wxWindow* parent, bool append);

/// The same for a file that is known, of either kind. It shows its progress, and leaves the rest to the
/// caller.
Result<LoadedLog> readLog(wxWindow* parent, const wxString& path, bool append);

/// Before the log is reckoned with the open values: whether it is from their car, or the user takes it all
/// the same. He is asked once for each log.
bool mayUseLog(wxWindow* parent);

void saveLog(wxWindow* parent);

/// Asks before it drops the shown frames.
bool clearLog(wxWindow* parent);

/// Writes the log, or its marked part, as CSV. The user picks the rate, and whether only the channels in
/// `options`, which he sees, are written.
void exportLog(wxWindow* parent, CsvOptions options);
