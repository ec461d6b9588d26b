/*
 * Checks the compressors and decoders against fixed streams, against each other and with random
 * data. Every compressor's output has to come back unchanged through the plain decoder, and in the
 * round trip also through the one that works in steps out of a ring. The helpers size the buffers
 * and cut them to the length returned, so a failure, which returns 0, shows as an empty result.
 * Random generators have fixed seeds, so failures can be repeated.
 */
#include "Core/export/lzf.h"

#include <gmock/gmock.h>

#include <cerrno>
#include <numeric>
#include <random>

namespace {

using Bytes = std::vector<std::uint8_t>;

// Twice the input and 16 more is room enough even for single bytes, which take two each: a count
// and the byte.
Bytes compressed(std::size_t (*compress)(LzfInput, LzfOutput), const Bytes& input) {
    Bytes output(2 * input.size() + 16);
    output.resize(compress(input, output));
    return output;
}

// The 16 spare bytes let a stream that decodes to too much show up as a longer result.
Bytes decoded(const Bytes& stream, std::size_t length) {
    Bytes output(length + 16);
    output.resize(lzfDecompress(stream, output));
    return output;
}

/// As a small target does it: a little at a time, out of the ring.
Bytes decodedInSteps(const Bytes& stream, std::mt19937& random) {
    Bytes output;
    LzfRing ring{};
    // This position, the ring and the length so far are all that carries over from one step to the
    // next. The limit of 1 to 1000 bytes changes with each call, and a count of 0 ends the loop.
    std::size_t at = 0;
    while (const std::size_t count =
               lzufDecompressChunk(stream, at, ring, output.size(), 1 + random() % 1000))
        for (std::size_t i = 0; i < count; ++i)
            output.push_back(ring[output.size() % ring.size()]);
    return output;
}

/// Noise from an alphabet of some size, and repeats of every length from near and far.
Bytes mixedData(std::mt19937& random, std::size_t length) {
    // 1 to 256 different values, as % binds tighter than <<.
    const unsigned alphabet = 1u << random() % 9;
    Bytes data;
    while (data.size() < length) {
        // 0 stands for noise. A distance longer than the data so far gives noise too, until enough
        // has been written.
        const std::size_t distance = random() % 2 ? 0 : 1 + random() % (random() % 2 ? 4 : 2100);
        for (std::size_t count = random() % (random() % 4 ? 40 : 400); count > 0; --count)
            data.push_back(distance && distance <= data.size() ? data[data.size() - distance]
                                                               : random() % alphabet);
    }
    data.resize(length);
    return data;
}

TEST(Lzf, WritesTheTokensThatOtherDecodersRead) {
    // A literal run holds at most 32 bytes, and its first byte is the length less 1. These 33
    // therefore need two runs, 31 and 0..31, then 0 and 32. The later position is inserted first,
    // as the insertion at the front moves everything.
    Bytes counting(33);
    std::iota(counting.begin(), counting.end(), 0);
    Bytes twoRuns = counting;
    twoRuns.insert(twoRuns.begin() + 32, 0);
    twoRuns.insert(twoRuns.begin(), 31);
    const std::pair<Bytes, Bytes> cases[] = {
        {{9}, {0, 9}},
        {{5, 5, 0, 0}, {3, 5, 5, 0, 0}},
        {counting, twoRuns},
        {Bytes(30, 7), {0, 7, 0xF0, 0}},
        {Bytes(31, 7), {0, 7, 0xF8, 0, 0}},
        {Bytes(32, 7), {0, 7, 0xF8, 1, 0}},
        {Bytes(287, 7), {0, 7, 0xF8, 255, 0, 0, 7}},
    };
    // The runs of 7 test the limits of a repeat. After one literal, 29 more fit into two bytes;
    // from 30 on an extra byte holds the length less 30. At 287 it is full with 255, which makes
    // 285, so the last 7 is a literal again.
    for (const auto& [input, stream] : cases) {
        EXPECT_EQ(compressed(lzf_compress, input), stream);
        EXPECT_EQ(compressed(lzufCompressOnce, input), stream);
        EXPECT_EQ(decoded(stream, input.size()), input);
    }
}

TEST(Lzf, DataComesBackWholeWhereverItIsCut) {
    std::mt19937 random(1);
    for (int round = 0; round < 200; ++round) {
        const Bytes data = mixedData(random, round == 0 ? 150'000 : 1 + random() % 6000);
        Bytes inPieces;
        // Kept for all pieces of a round, whose outputs joined together have to form one valid
        // stream.
        const auto state = std::make_unique<lzufState>();
        for (LzfInput rest = data; !rest.empty();) {
            // Odd rounds cut into pieces of 1 to 9 bytes, even ones into up to 3000.
            const std::size_t length =
                std::min<std::size_t>(rest.size(), 1 + random() % (round % 2 ? 9 : 3000));
            Bytes piece(2 * length + 16);
            piece.resize(lzuf_compressChunk(rest.first(length), piece, *state));
            inPieces.insert(inPieces.end(), piece.begin(), piece.end());
            rest = rest.subspan(length);
        }
        for (const Bytes& stream :
             {compressed(lzf_compress, data), compressed(lzufCompressChunked, data), inPieces}) {
            ASSERT_EQ(decoded(stream, data.size()), data) << round;
            ASSERT_EQ(decodedInSteps(stream, random), data) << round;
        }
    }
}

TEST(Lzf, PacketsReferToEarlierOnesAndHaveToBeWhole) {
    std::mt19937 random(2);
    Bytes packet(64);
    std::ranges::generate(packet, std::ref(random));
    packet[1] = 7;
    Bytes data(16, 227);
    for (int i = 0; i < 10; ++i)
        data.insert(data.end(), packet.begin(), packet.end());

    const Bytes stream = compressed(lzufCompressPackets, data);
    // Ten packets in less than the space of two, so the repeats must have been found in earlier
    // packets.
    EXPECT_LT(stream.size(), 2 * packet.size());
    EXPECT_EQ(decoded(stream, data.size()), data);
    // Of 656 bytes, 16 come before the packets of 64. The cuts leave the last packet one byte
    // short (655), with a single byte (593), and the first with a single byte (17).
    for (const std::size_t cut : {data.size() - 1, data.size() - 63, std::size_t{17}})
        EXPECT_EQ(compressed(lzufCompressPackets, Bytes(data.begin(), data.begin() + cut)), Bytes{}) << cut;
}

TEST(Lzf, DecodersNameWhatIsWrong) {
    const std::tuple<Bytes, std::size_t, int> cases[] = {
        {{2, 1, 2}, 16, EINVAL},       // literals are missing
        {{0, 1, 0xF8, 0}, 64, EINVAL}, // the distance is missing
        {{0, 1, 32, 1}, 16, EINVAL},   // reaches before the start
        {{2, 1, 2, 3}, 2, E2BIG},      {{0, 1, 32, 0}, 6, E2BIG},
    };
    for (const auto& [stream, room, reason] : cases) {
        Bytes output(room);
        // Cleared so that the reason comes from this call and not from the case before.
        errno = 0;
        EXPECT_EQ(lzfDecompress(stream, output), 0u);
        EXPECT_EQ(errno, reason);
    }
}

TEST(Lzf, NoInputLeavesAnOutputThatIsTooSmall) {
    std::mt19937 random(3);
    for (int round = 0; round < 2000; ++round) {
        const Bytes data = mixedData(random, 1 + random() % 200);
        // Often too small, and sometimes empty.
        Bytes output(random() % 200);
        EXPECT_LE(lzfDecompress(data, output), output.size());
        // Random bytes are no proper stream, so the result does not matter, only that the loop
        // comes to an end.
        decodedInSteps(data, random);
        output.resize(lzf_compress(data, output));
        // The compressor may give up for lack of room, but whatever it does return has to be
        // complete.
        if (!output.empty()) {
            ASSERT_EQ(decoded(output, data.size()), data);
        }
    }
}

} // namespace
