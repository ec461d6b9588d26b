/*
 * Packs the bits of several channels into masks over words of eight bytes, so that one read
 * answers for all channels in a word. The constructor builds the masks from the log map, and the
 * queries only read them.
 */
#include "Application/autotune/addedFuel.h"

#include "Application/liveData/frameStore.h"
#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"
#include "Foundation/helpers/littleEndian.h"

#include <algorithm>

namespace {

constexpr int wordSize = 8;

bool holds(const eLogFrame& frame, int firstByte, std::uint64_t bits) {
    return (readLittleEndian<std::uint64_t>(frame.bytes, firstByte) & bits) != 0;
}

} // namespace

AddedFuel::AddedFuel(const eLogMap& channels) {
    for (const char* name :
         {"fuelCorrEGT", "fuelCorrTimer", "fuelCorrLaunch", "fuelCorrAntiLag", "fuelCorrFlatShift",
          "fuelCorrNitrous", "fuelCorrLambdaGuard", "knockActionActive"})
        if (const eLogMapEntry* channel = channels.findChannel(ifDefined(name))) {
            const auto isNear = [&](const Word& word) {
                // A channel that begins before a word does not join it, even if it is close.
                const int distance = channel->byteOffset - word.firstByte;
                return distance >= 0 && distance < wordSize;
            };
            auto word = std::ranges::find_if(m_words, isNear);
            // Near the frame's end the word starts earlier, so that reading eight bytes stays
            // inside. A channel in the last byte then lies 7 bytes into its word.
            if (word == m_words.end())
                word = m_words.insert(word,
                                      {std::min(channel->byteOffset, eLogFrame::maxDataSize - wordSize), 0});
            const int width = channel->bitWidth() ? channel->bitWidth() : 8;
            // A channel of 1 bit at position 3 gives 8; two bytes into the word that is shifted by
            // 16 more bits, to 0x80000.
            const std::uint64_t field = ((1U << width) - 1) << channel->bitPosition;
            word->bits |= field << 8 * (channel->byteOffset - word->firstByte);
        }
}

bool AddedFuel::isIn(const eLogFrame& frame) const {
    return std::ranges::any_of(m_words,
                               [&](const Word& word) { return holds(frame, word.firstByte, word.bits); });
}

/// One word after the other, since so the processor fetches many frames at once.
void AddedFuel::find(const eFrameStore& frames, int first, std::span<bool> hasAddedFuel) const {
    // Needed because the words are joined with "or" below.
    std::ranges::fill(hasAddedFuel, false);
    for (const auto [firstByte, bits] : m_words)
        for (std::size_t i = 0; i < hasAddedFuel.size(); ++i)
            hasAddedFuel[i] |= holds(frames.getLogFrame(first + static_cast<int>(i)), firstByte, bits);
}
