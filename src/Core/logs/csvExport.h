#pragma once

#include "Application/liveData/channelIds.h"
#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <array>
#include <functional>

class eFrameStore;

/// What a CSV file of the log holds.
struct CsvOptions {
    /// The channels of a log graph's page. With `onlyVisible` they are the columns, array groups expanded;
    /// otherwise every live and every math channel is one.
    std::array<ChannelId, 16> slots{};
    bool onlyVisible = false;
    int rowsPerFrame = 1; ///< 1, 2 or 4

    /// Frames from the smaller index up to, but without, the larger. Equal: the whole log.
    int selectionStart = 0;
    int selectionEnd = 0;
};

/// Writes recorded frames as text: "TIME;" and the channel names, then rows of "%.3f;" in the units the user
/// sees. A value that does not exist leaves its cell empty.
///
/// `goOn` hears the share that is done, from 0 to 1, some times a second; when it answers false the export
/// ends without a file, which is no failure. The store must not change meanwhile.
Result<void> exportCsv(const eFrameStore& store, const wxString& path, const CsvOptions& options,
                       const std::function<bool(double)>& goOn);
