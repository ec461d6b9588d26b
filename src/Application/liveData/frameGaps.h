#pragma once

#include <span>

class eFrameStore;
class eLogMap;
class eLogMapEntry;
struct eLogFrame;

/// Tells where frames are missing: while the user paused, where conditional logging left them out, where the
/// line lost them, between two connections, and between two logs that were joined.
///
///     if (gaps.framesBetween(previous, frame) > 1) …  // what was seen before does not count any more
///
/// Whatever takes stored frames for time has to ask: the frame before may be from another day.
class FrameGaps {
public:
    explicit FrameGaps(const eLogMap& channels);

    /// How many frames later the ECU made the second one: 1 when nothing is missing in between, 0 when it is
    /// the same one again, or when the firmware does not number its frames.
    int framesBetween(const eLogFrame& earlier, const eLogFrame& later) const;
    /// Tells for each of the stored frames from `first` on whether others are missing before it. For those
    /// who walk through a whole log: the stamp lies far from what else they read of a frame.
    void find(const eFrameStore& frames, int first, std::span<bool> isBehindGap) const;

private:
    const eLogMapEntry* m_stamp;
};
