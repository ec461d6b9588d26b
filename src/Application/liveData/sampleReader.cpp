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

/// A frame takes nine cache lines, too wide a step for the processor to see the next one coming.
constexpr std::size_t framesFetchedAhead = 16;

/// `field` takes the stored number out of its byte or word.
template <typename Stored, typename Field>
void decodeAs(Frames frames, const eLogMapEntry& channel, float* out, Field field) {
    static_assert(std::endian::native == std::endian::little);
    const int position = channel.byteOffset, count = channel.elementCount;
    const std::int64_t offset = channel.offset;
    const float factor = channel.divider < 0 ? -channel.divider : 1;
    const float divider = channel.divider < 0 ? 1 : channel.divider;
    for (std::size_t i = 0; i < frames.size(); ++i) {
        __builtin_prefetch(&frames[std::min(i + framesFetchedAhead, frames.size() - 1)].bytes[position]);
        const std::uint8_t* bytes = &frames[i].bytes[position];
        for (int sample = 0; sample < count; ++sample, bytes += sizeof(Stored)) {
            Stored stored;
            std::memcpy(&stored, bytes, sizeof stored);
            *out++ = static_cast<float>(static_cast<int>(field(stored) + offset)) * factor / divider;
        }
    }
}

template <typename Stored>
void decodeAs(Frames frames, const eLogMapEntry& channel, float* out) {
    if (channel.bitWidth() == 0)
        return decodeAs<Stored>(frames, channel, out, [](int whole) { return whole; });
    const int unused = 32 - channel.bitWidth(), above = unused - channel.bitPosition;
    decodeAs<Stored>(frames, channel, out, [=](Stored container) -> int {
        using Wide = std::conditional_t<std::is_signed_v<Stored>, int, unsigned>;
        return static_cast<Wide>(static_cast<unsigned>(container) << above) >> unused;
    });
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
