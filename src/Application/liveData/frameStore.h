#pragma once

#include "Application/liveData/logFrame.h"
#include "Foundation/helpers/hugePages.h"

#include <wx/string.h>

#include <memory>
#include <span>
#include <vector>

class eLogMapEntry;

/// Memory for the frames of three minutes: one huge page, of which nothing is written before the frames are.
struct FrameBlock {
    static constexpr int capacity = HugePages::pageSize / sizeof(eLogFrame);

    eLogFrame& operator[](int index) const { return frames[index]; }

    static void giveBack(eLogFrame* frames) { HugePages::giveBack(frames, HugePages::pageSize); }
    std::unique_ptr<eLogFrame[], decltype(&giveBack)> frames{
        static_cast<eLogFrame*>(HugePages::take(HugePages::pageSize)), giveBack};
};

/// The frames of the live log or of an opened one, in the order in which they came, index 0 the oldest.
///
/// A day of driving is more than a gigabyte. So frames lie in blocks that are never moved: memory grows with
/// what is stored, appending costs the same at any length, and any frame is found at once by its index.
///
/// Behind the recorded frames there can be one provisional frame: what the ECU sends while recording is
/// paused or filtered out. Live views show it as the newest; the next frame takes its place, and it is never
/// saved.
///
/// Only the GUI thread uses the store; the link hands its frames over.
class eFrameStore {
public:
    static constexpr int maxFrames = 25 * 3600 * logFrameRate; ///< 25 hours
    int capacity = maxFrames;

    eFrameStore();
    eFrameStore(const eFrameStore&) = delete;
    eFrameStore& operator=(const eFrameStore&) = delete;

    bool hasFrames() const { return storedFrameCount() > 0; }
    int storedFrameCount() const { return m_recorded + (m_hasProvisional ? 1 : 0); }
    int recordedFrameCount() const { return m_recorded; }

    /// Appends frames to the log, in place of a provisional one. Returns how many were taken: the rest is
    /// beyond the limit.
    int record(std::span<const eLogFrame> frames);
    /// Shows a frame as the newest without recording it.
    void showProvisional(const eLogFrame& frame);

    /// The stored frame; for an index outside the store the newest one.
    const eLogFrame& getLogFrame(int index) const {
        return index >= 0 && index < storedFrameCount() ? at(index) : newestFrame();
    }
    /// What the ECU sent last, or the end of a loaded log. A frame of zeros while nothing is stored.
    const eLogFrame& newestFrame() const;
    /// The recorded frames that lie in one piece from this index on; empty at the end. For those who walk
    /// through the whole log:
    ///
    ///     for (auto run = store.recordedRun(0); !run.empty(); run = store.recordedRun(next)) …
    std::span<const eLogFrame> recordedRun(int first) const;

    /// Drops all frames, and what is known about them.
    void clearStoredFrames();
    /// Crops the log to these recorded frames.
    void copyFrames(int first, int count);
    /// The two change places, each with all that is known about it.
    void swap(eFrameStore& other);

    /// Replaces the raw values of one channel from this frame on: for what the client itself finds out about
    /// frames, such as why autotune left them out.
    void annotate(const eLogMapEntry& channel, int firstFrame, std::span<const int> raws);

    /// Changes when recorded frames are replaced, annotated or cut, not when frames are appended. With the
    /// same revision, values computed from recorded frames stay right; those of the provisional frame never
    /// do. No two logs have the same one, nor the same generation.
    int revision() const { return m_revision; }
    /// Changes when the log is cleared or cut: an index from before means another frame then.
    int generation() const { return m_generation; }
    /// Changes whenever a frame is recorded or shown provisionally.
    unsigned changeCount() const { return m_changeCount; }

    /// The path of the opened log, and in further lines those of what was appended; of the live one the path
    /// that its file would have.
    wxString logName;
    /// The drives that went on when files were opened whose folder names no car, as paths in further lines:
    /// such a log belongs to the car that was in sight.
    wxString drivesBeside;
    int unsavedFrames = 0; ///< live ones that no log file or journal holds: so many of the newest recorded

    /// The number that incoming frames carry from the user's last log marker on.
    int logMarker() const { return m_logMarker; }
    void startNextMarker() { m_logMarker = m_logMarker % 255 + 1; }

private:
    eLogFrame& at(int index) const {
        const unsigned place = m_offset + index;
        return m_blocks[place / FrameBlock::capacity][place % FrameBlock::capacity];
    }
    void placeBehindRecorded(const eLogFrame& frame);

    std::vector<FrameBlock> m_blocks;
    int m_offset = 0; ///< place of frame 0 in the first block
    int m_recorded = 0;
    bool m_hasProvisional = false;
    int m_revision;
    int m_generation;
    unsigned m_changeCount = 0;
    int m_logMarker = 0;
};
