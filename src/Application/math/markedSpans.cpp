/*
 * Finds the pixel columns in which a channel is above 0, and keeps nothing between calls.
 * `markedSpans` picks the source of the values, cuts out the samples in view and hands them to
 * `spansAboveZero`.
 */
#include "Application/math/markedSpans.h"

#include "Application/liveData/liveData.h"
#include "Application/liveData/sampleReader.h"
#include "Application/math/mathChannelStore.h"
#include "Application/math/mathReferences.h"

#include <algorithm>
#include <cmath>

namespace {

/// The columns of the values above 0, the first of which stands at column 0. Spans that touch are one.
std::vector<PixelSpan> spansAboveZero(std::span<const float> values, int samplesPerFrame,
                                      double pixelsPerFrame, int width) {
    const auto marks = [](float value) { return value > 0; };
    const auto columnOf = [&](auto place) {
        // Sample 3, at 2 samples and 4 pixels a frame, begins after 1.5 frames, at column 6.
        const double frames = static_cast<double>(place - values.begin()) / samplesPerFrame;
        return std::min<double>(frames * pixelsPerFrame, width);
    };
    std::vector<PixelSpan> spans;
    for (auto first = std::ranges::find_if(values, marks); first != values.end();) {
        const auto end = std::find_if_not(first, values.end(), marks);
        // The left end is rounded down and the right end up: 2.2 … 2.6 becomes 2 … 3.
        const PixelSpan span{static_cast<int>(columnOf(first)), static_cast<int>(std::ceil(columnOf(end)))};
        // Runs come from left to right, so the later ones lie beyond the edge as well.
        if (span.left == width) break;
        if (!spans.empty() && span.left <= spans.back().right)
            spans.back().right = span.right;
        else
            spans.push_back(span);
        first = std::find_if(end, values.end(), marks);
    }
    return spans;
}

} // namespace

std::vector<PixelSpan> markedSpans(const LiveData& live, MathChannelStore& math, int channel, int firstFrame,
                                   double pixelsPerFrame, int width) {
    const eLogMapEntry* logged = usableLogChannel(live.logMap(), channel);
    if (!logged && !math.findById(channel)) return {};
    // For an id that is no math channel this is an empty cache, and then `logged` is set and the
    // cache is not used.
    const MathChannelCache& computed = math.channelInfo(channel);
    const int rate = logged ? logged->elementCount : computed.samplesPerFrame;

    const int first = firstFrame + (rate > 1 ? 1 : 0);
    // A frame cut by the right edge counts: 100 pixels at 3 a frame show 34 frames.
    const double inView =
        std::min<double>(std::ceil(width / pixelsPerFrame), live.frames.storedFrameCount() - first);
    if (inView < 1) return {};
    const std::size_t count = static_cast<std::size_t>(inView) * rate;
    // The cache covers all stored frames, so the cut lies within it and needs no copy.
    if (!logged)
        return spansAboveZero(std::span(computed.values).subspan(first * rate, count), rate, pixelsPerFrame,
                              width);
    std::vector<float> values(count);
    readSamples(live.frames, *logged, first, values, true);
    return spansAboveZero(values, rate, pixelsPerFrame, width);
}
