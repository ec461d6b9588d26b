#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <functional>
#include <optional>
#include <vector>

struct LiveData;

/// What a CSV file of the log holds.
struct CsvOptions {
    /// The only channels to write, by id, as the slots of a log graph's page hold them; array groups are
    /// expanded. Without it every live and every math channel is written.
    std::optional<std::vector<int>> channels;
    int rowsPerFrame = 1; ///< 1, 2 or 4

    /// Frames from the smaller index up to, but without, the larger. Equal: the whole log.
    int selectionStart = 0;
    int selectionEnd = 0;
};

/// Writes recorded frames as text: "TIME;" and the channel names, then rows of "%.3f;" in the units that the
/// user sees, with the system's decimal mark. A value that does not exist leaves its cell empty.
///
/// `goOn` hears the share that is done, from 0 to 1, some times in a second; when it answers false the export
/// ends without a file, which is no failure. The frame store must not change meanwhile.
Result<void> exportCsv(LiveData& live, const wxString& path, const CsvOptions& options,
                       const std::function<bool(double)>& goOn);
