#pragma once

#include "Application/liveData/channelIds.h"

#include <vector>

struct LiveData;
class MathChannelStore;

/// Columns of pixels, `right` not among them.
struct PixelSpan {
    int left = 0;
    int right = 0;
    bool operator==(const PixelSpan&) const = default;
};

/// Conditional marking: the parts of the log in which a chosen channel is above 0, which a log graph shades.
/// Most often the channel is a formula that compares.
///
/// Only the frames in view are looked at, so the length of the log plays no part and nothing can be stale.
class eChannelSelection {
public:
    eChannelSelection(LiveData& live, MathChannelStore& math) : m_live(live), m_math(math) {}

    /// The id of a frame or math channel, as window states keep it; `noChannel` for none.
    int channel() const { return m_channel; }
    /// What is no such id means none.
    void setChannel(int id);
    /// The channel as the channel chooser knows it; `noChannel` also for one that is gone.
    int chooserIndex() const;

    /// What to shade in a graph of this width that begins with `firstFrame` and knows the frames below
    /// `frameLimit`. Like its trace, a channel with several samples in a frame stands one frame to the left.
    std::vector<PixelSpan> visibleMarkSpans(int firstFrame, double pixelsPerFrame, int width,
                                            int frameLimit) const;

private:
    LiveData& m_live;
    MathChannelStore& m_math;
    int m_channel = noChannel;
};
