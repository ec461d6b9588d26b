/*
 * Moves logs between files and the frame store. Loading unpacks the file, checks its head and then
 * passes whole frames in pieces to a LogLoading, which also gives the final result. Saving runs
 * the other way: writeLogFile asks for one run of stored frames after the other until it gets an
 * empty one.
 */
#include "Core/logs/logFiles.h"

#include "Application/liveData/liveData.h"
#include "Core/logs/logFormat.h"
#include "Core/logs/logLoading.h"
#include "Core/logs/packedStream.h"
#include "Foundation/texts/textNames.h"

#include <wx/log.h>
#include <wx/wfstream.h>

#include <algorithm>

namespace {

/// As many frames as stay in the processor's cache between inflating and storing them.
constexpr int framesAtOnce = 256;

} // namespace

Result<LoadedLog> loadLogFile(LiveData& live, const wxString& path, bool append,
                              const LogProgressListener& onProgress) {
    const wxLogNull quiet; // the caller hears what is wrong, in better words than those of the streams
    wxFFileInputStream file(path);
    if (!file.IsOk()) return Failure{localizedText(Text::fileNotOpened, path)};
    UnpackingStream stream(file);

    LogHead::Bytes bytes;
    if (!stream.ReadAll(bytes.data(), bytes.size())) return Failure{localizedText(Text::logFileUnsupported)};
    const auto head = LogHead::decode(bytes);
    if (!head) return Failure{localizedText(Text::logFileUnsupported)};
    if (head->version > LogHead::newestVersion) return Failure{localizedText(Text::logFileTooNew)};
    if (head->version < LogHead::oldestVersion) return Failure{localizedText(Text::logFileTooOld)};

    // Begun only after the head has passed, so a file that is refused for its head does not get as
    // far as the store.
    LogLoading loading(live, path, append);
    std::vector<eLogFrame> frames(framesAtOnce);
    const auto fileSize = static_cast<double>(file.GetLength());
    bool damaged = false;
    for (bool more = true; more;) {
        more = stream.ReadAll(frames.data(), frames.size() * sizeof(eLogFrame));
        const std::size_t size = stream.LastRead();
        // A short read is normal at the end of a log. It means damage if it ends inside a frame or
        // before the stream's end: 1100 bytes are 2 frames of 520 and 60 bytes too many.
        damaged = !more && (size % sizeof(eLogFrame) != 0 || !stream.Eof());
        const auto some = std::span(frames).first(size / sizeof(eLogFrame));
        // add() stands first so that the last, short piece is stored too. Its false ends the loop
        // early.
        more = loading.add(some) && more;
        // Both numbers count packed bytes of the file, not unpacked frames.
        if (onProgress) onProgress(file.TellI() / fileSize);
    }
    return loading.outcome(damaged);
}

Result<void> saveLogFile(const LiveData& live, const wxString& path, const LogProgressListener& onProgress) {
    const eFrameStore& store = live.frames;
    // The lambda keeps its place in first between calls. Progress is told when the next run is
    // asked for, thus after the run before was written; first > 0 also rules out a division by
    // zero.
    return writeLogFile(path, store.recordedFrameCount(), [&, first = 0]() mutable {
        if (onProgress && first > 0) onProgress(double(first) / store.recordedFrameCount());
        const auto run = store.recordedRun(first);
        first += static_cast<int>(run.size());
        return run;
    });
}
