#pragma once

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
/// `channel` is the id of a frame or math channel; any other marks nothing. The graph begins with
/// `firstFrame`. Like its trace, a channel with several samples in a frame stands one frame to the left.
std::vector<PixelSpan> markedSpans(const LiveData& live, MathChannelStore& math, int channel, int firstFrame,
                                   double pixelsPerFrame, int width);
