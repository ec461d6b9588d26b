/*
 * Walks once through the chosen frames and makes a sample of each that moves time forward. The
 * channels are looked up by name before the loop; one that is not found stays a null pointer,
 * which the two reading helpers answer with 0. Time is counted in whole frames and turned into
 * seconds only when a sample is stored, so no rounding error builds up.
 */
#include "Application/dyno/dynoSamples.h"

#include "Application/liveData/frameGaps.h"
#include "Application/liveData/liveData.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

float valueOf(const eLogMapEntry* channel, const eLogFrame& frame) {
    return channel ? channel->valueIn(frame, false) : 0;
}

// Takes the mean of the elements 0 and 1. Element 1 is read only from a channel that has at least
// two.
float meanOfTwoSamples(const eLogMapEntry* channel, const eLogFrame& frame) {
    if (!channel || channel->elementCount < 2) return valueOf(channel, frame);
    return (channel->valueIn(frame, false, 0) + channel->valueIn(frame, false, 1)) / 2;
}

} // namespace

Result<std::vector<eDynoSample>> collectDynoSamples(const LiveData& live, int from, int to) {
    const auto find = [&](const char* name) { return live.logMap().findChannel(name); };
    for (const char* needed : {"frameStamp", "RPM"})
        if (!find(needed)) return Failure{localizedText(Text::channelNotFound, needed)};
    const eLogMapEntry *rpm = find("RPM"), *map = find("MAP"), *boost = find("Boost"), *iat = find("IAT"),
                       *afr = find("wboAFR"), *lambda = find("wboLambda"), *speed = find("vssSpeed");
    const FrameGaps gaps(live.logMap());

    // From 500 to -3 in a log of 300 frames this covers 0 to 299. Equal indexes give an empty
    // result, not a failure.
    const int first = std::max(std::min(from, to), 0);
    const int end = std::min(std::max(from, to), live.frames.recordedFrameCount());
    std::vector<eDynoSample> samples;
    int elapsed = 0;
    for (int index = first; index < end; ++index) {
        const eLogFrame& frame = live.frames.getLogFrame(index);
        if (index > first) {
            // The step is measured from the frame directly before, even if that one was passed
            // over.
            const int step = gaps.framesBetween(live.frames.getLogFrame(index - 1), frame);
            if (step == 0) continue;
            elapsed += step;
        }
        samples.push_back({.time = static_cast<float>(double(elapsed) / logFrameRate),
                           .rpm = meanOfTwoSamples(rpm, frame),
                           .map = meanOfTwoSamples(map, frame),
                           .boost = valueOf(boost, frame),
                           .iat = std::clamp(valueOf(iat, frame), -20.f, 110.f),
                           .afr = std::clamp(valueOf(afr, frame), 10.f, 19.f),
                           .lambda = valueOf(lambda, frame),
                           .vssSpeed = valueOf(speed, frame) * metresPerSecondInKmh});
    }
    return samples;
}
