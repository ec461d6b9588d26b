/*
 * Reads one channel from a range of frames into a flat array of floats. readSamples clips the
 * range to the stored frames, fills the rest with NaN and passes each contiguous run to decode.
 * Bytes and words, with or without sign, are gathered and converted in blocks; other storages go
 * through valueIn one by one.
 */
#include "Application/liveData/sampleReader.h"

#include "Application/liveData/frameStore.h"
#include "Application/liveData/sampleDecoder.h"
#include "Foundation/settings/appSettings.h"

#include <algorithm>
#include <cstring>
#include <limits>

namespace {

using Frames = std::span<const eLogFrame>;

/// Copies `size` bytes from this place in each frame. The common sizes take a single load.
void gather(Frames frames, std::size_t place, std::size_t size, void* target) {
    // An integral_constant carries the size in its type, so memcpy sees a compile-time constant.
    // The last call below passes a plain number and copies with a size known only at run time.
    const auto copy = [=](auto bytes) {
        auto* next = static_cast<std::uint8_t*>(target);
#pragma GCC unroll 8
        for (const eLogFrame& frame : frames) {
            std::memcpy(next, frame.bytes.data() + place, bytes);
            next += bytes;
        }
    };
    if (size == 1) return copy(std::integral_constant<std::size_t, 1>());
    if (size == 2) return copy(std::integral_constant<std::size_t, 2>());
    if (size == 4) return copy(std::integral_constant<std::size_t, 4>());
    copy(size);
}

/// Frames lie far apart, and the memory is only kept busy by a loop that does nothing but fetch. So the
/// stored numbers are gathered first, and then made into values many at a time.
template <typename Container>
void decodeAs(Frames frames, const eLogMapEntry& channel, float* out) {
    // An elementCount of at most maxDataSize leaves room for 16 frames or more, so framesAtOnce
    // cannot be 0 and the loop advances.
    std::array<Container, 16 * eLogFrame::maxDataSize> gathered;
    const SampleDecoder decoder(channel);
    const std::size_t count = channel.elementCount, framesAtOnce = gathered.size() / count;
    while (!frames.empty()) {
        const Frames some = frames.first(std::min(frames.size(), framesAtOnce));
        gather(some, channel.byteOffset, count * sizeof(Container), gathered.data());
        for (const Container container : std::span(gathered).first(some.size() * count))
            *out++ = decoder.valueOf(decoder.rawOf(container));
        frames = frames.subspan(some.size());
    }
}

void decode(Frames frames, const eLogMapEntry& channel, float* out) {
    switch (channel.storage()) {
    case Storage::ubyte:
    case Storage::sbyte:
        return decodeAs<std::uint8_t>(frames, channel, out);
    case Storage::word:
    case Storage::sword:
        return decodeAs<std::uint16_t>(frames, channel, out);
    default:
        for (const eLogFrame& frame : frames)
            for (int sample = 0; sample < channel.elementCount; ++sample)
                *out++ = channel.valueIn(frame, false, sample);
    }
}

} // namespace

void readSamples(const eFrameStore& frames, const eLogMapEntry& channel, int firstFrame,
                 std::span<float> samples, bool convert) {
    const std::int64_t perFrame = channel.elementCount;
    const std::int64_t wantedEnd = firstFrame + std::ssize(samples) / perFrame;
    // From frame -3 on with room for 10 frames, wantedEnd is 7 and first is 0. If 5 frames are
    // stored, end is 5, so frames -3 to -1 and 5 to 6 become NaN. The clamps also cover ranges
    // wholly outside the log.
    const std::int64_t first = std::clamp<std::int64_t>(0, firstFrame, wantedEnd);
    const std::int64_t end = std::clamp<std::int64_t>(frames.storedFrameCount(), first, wantedEnd);
    const auto placeOf = [&](std::int64_t frame) { return samples.data() + (frame - firstFrame) * perFrame; };

    constexpr float missing = std::numeric_limits<float>::quiet_NaN();
    std::fill(samples.data(), placeOf(first), missing);
    std::fill(placeOf(end), samples.data() + samples.size(), missing);
    for (std::int64_t next = first; next < end;) {
        Frames run = frames.recordedRun(static_cast<int>(next));
        // The provisional frame is in no recorded run, so it is read as a run of one. This also
        // guarantees that `next` moves on.
        if (run.empty()) run = {&frames.newestFrame(), 1};
        // A run may reach beyond the wanted range; uncut, decode would write behind the samples.
        run = run.first(std::min(std::ssize(run), end - next));
        decode(run, channel, placeOf(next));
        next += std::ssize(run);
    }

    if (!convert || channel.unitKind() == UnitKind::none || !appSettings().imperialUnits()) return;
    toImperial(channel.unitKind(), samples, channel.temperatureDifference);
}
