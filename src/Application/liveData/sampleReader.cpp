#include "Application/liveData/sampleReader.h"

#include "Application/liveData/frameStore.h"
#include "Application/liveData/logMapEntry.h"
#include "Foundation/settings/appSettings.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <limits>

namespace {

using Frames = std::span<const eLogFrame>;

/// Copies `size` bytes from this place in each frame. The common sizes take a single load.
void gather(Frames frames, std::size_t place, std::size_t size, void* target) {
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
template <typename Stored>
void decodeAs(Frames frames, const eLogMapEntry& channel, float* out) {
    static_assert(std::endian::native == std::endian::little);
    std::array<Stored, 16 * eLogFrame::maxDataSize> gathered;
    const std::size_t count = channel.elementCount, framesAtOnce = gathered.size() / count;

    // A bit field goes to the top of a word, and comes down with its sign or without.
    using Wide = std::conditional_t<std::is_signed_v<Stored>, int, unsigned>;
    const int unused = 32 - (channel.bitWidth() ? channel.bitWidth() : 8 * static_cast<int>(sizeof(Stored)));
    const int above = unused - channel.bitPosition;
    const auto offset = static_cast<unsigned>(channel.offset);
    const float factor = channel.divider < 0 ? -channel.divider : 1;
    const float divider = channel.divider < 0 ? 1 : channel.divider;

    while (!frames.empty()) {
        const Frames some = frames.first(std::min(frames.size(), framesAtOnce));
        gather(some, channel.byteOffset, count * sizeof(Stored), gathered.data());
        for (const Stored container : std::span(gathered).first(some.size() * count)) {
            const Wide stored = static_cast<Wide>(static_cast<unsigned>(container) << above) >> unused;
            *out++ = static_cast<float>(static_cast<int>(stored + offset)) * factor / divider;
        }
        frames = frames.subspan(some.size());
    }
}

void decode(Frames frames, const eLogMapEntry& channel, float* out) {
    switch (channel.storage()) {
    case Storage::ubyte:
        return decodeAs<std::uint8_t>(frames, channel, out);
    case Storage::sbyte:
        return decodeAs<std::int8_t>(frames, channel, out);
    case Storage::word:
        return decodeAs<std::uint16_t>(frames, channel, out);
    case Storage::sword:
        return decodeAs<std::int16_t>(frames, channel, out);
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
    const std::int64_t first = std::clamp<std::int64_t>(0, firstFrame, wantedEnd);
    const std::int64_t end = std::clamp<std::int64_t>(frames.storedFrameCount(), first, wantedEnd);
    const auto placeOf = [&](std::int64_t frame) { return samples.data() + (frame - firstFrame) * perFrame; };

    constexpr float missing = std::numeric_limits<float>::quiet_NaN();
    std::fill(samples.data(), placeOf(first), missing);
    std::fill(placeOf(end), samples.data() + samples.size(), missing);
    for (std::int64_t next = first; next < end;) {
        Frames run = frames.recordedRun(static_cast<int>(next));
        if (run.empty()) run = {&frames.newestFrame(), 1};
        run = run.first(std::min(std::ssize(run), end - next));
        decode(run, channel, placeOf(next));
        next += std::ssize(run);
    }

    if (!convert || channel.unitKind() == UnitKind::none || !appSettings().imperialUnits()) return;
    toImperial(channel.unitKind(), samples, channel.temperatureDifference);
}
