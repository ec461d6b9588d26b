/*
 * Keeps the id of one chosen channel and works out the pixel columns in which it is above 0.
 * `setChannel` checks only the kind of id; whether the channel exists is asked anew through
 * `chooserIndex` at each use. `visibleMarkSpans` then cuts the samples in view out of the log or
 * the math channel's cache, and `spansAboveZero` turns them into columns.
 */
#include "Application/math/channelSelection.h"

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
    // False for NaN too, so places without a value stay unmarked.
    const auto marks = [](float value) { return value > 0; };
    const auto columnOf = [&](auto place) {
        const double frames = static_cast<double>(place - values.begin()) / samplesPerFrame;
        return std::min<double>(frames * pixelsPerFrame, width);
    };
    std::vector<PixelSpan> spans;
    for (auto first = std::ranges::find_if(values, marks); first != values.end();) {
        const auto end = std::find_if_not(first, values.end(), marks);
        // Rounds outwards, so that a run narrower than a pixel still gets a column.
        const PixelSpan span{static_cast<int>(columnOf(first)), static_cast<int>(std::ceil(columnOf(end)))};
        if (span.left == width) break;
        // At half a pixel a frame, frames 1 and 3 give 0 … 1 and 1 … 2, which become 0 … 2. Runs
        // come in order, so the new right end is never the smaller one.
        if (!spans.empty() && span.left <= spans.back().right)
            spans.back().right = span.right;
        else
            spans.push_back(span);
        first = std::find_if(end, values.end(), marks);
    }
    return spans;
}

} // namespace

// An id in range is kept even while no such channel exists, so the choice takes effect again when
// the channel comes back.
void eChannelSelection::setChannel(int id) {
    m_channel = (id >= 0 && id <= lastFrameChannelId) || isMathChannelId(id) ? id : noChannel;
}

int eChannelSelection::chooserIndex() const {
    const bool exists =
        m_math.findById(m_channel) || usableLogChannel(std::as_const(m_live).logMap(), m_channel);
    return exists ? std::as_const(m_live).logMap().getChannelIndex(m_channel) : noChannel;
}

std::vector<PixelSpan> eChannelSelection::visibleMarkSpans(int firstFrame, double pixelsPerFrame, int width,
                                                           int frameLimit) const {
    // From here on the channel is known to have a source, and the division by the zoom below gives
    // a usable number.
    if (chooserIndex() == noChannel || width <= 0 || !std::isfinite(pixelsPerFrame) || pixelsPerFrame <= 0)
        return {};
    const eLogMapEntry* logged = usableLogChannel(std::as_const(m_live).logMap(), m_channel);
    const MathChannelCache& computed = m_math.channelInfo(m_channel);
    const int rate = logged ? logged->elementCount : computed.samplesPerFrame;

    // With several samples in a frame, frame `firstFrame` + 1 stands at column 0.
    const int first = std::max(firstFrame, 0) + (rate > 1 ? 1 : 0);
    const double known = std::min(frameLimit, m_live.frames.storedFrameCount());
    // Below 1 when the graph begins behind the last known frame.
    const double inView = std::min(std::ceil(width / pixelsPerFrame), known - first);
    if (inView < 1) return {};
    const std::size_t count = static_cast<std::size_t>(inView) * rate;
    if (!logged)
        return spansAboveZero(std::span(computed.values).subspan(first * rate, count), rate, pixelsPerFrame,
                              width);
    std::vector<float> values(count);
    readSamples(m_live.frames, *logged, first, values, true);
    return spansAboveZero(values, rate, pixelsPerFrame, width);
}
