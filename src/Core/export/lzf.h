#pragma once

#include <array>
#include <cstdint>
#include <span>

/// A Lempel-Ziv codec for targets with little memory: a decoder needs only the last 2048 bytes of its output.
///
/// A stream is a row of tokens without header or end mark. Each begins with a control byte C:
///
///     0 … 31      C + 1 bytes follow as they are
///     32 … 247    B follows:    repeat C / 8 − 1 bytes
///     248 … 255   E, B follow:  repeat 30 + E bytes
///
/// A repeat begins (C mod 8) × 256 + B + 1 bytes back, and may run into its own output.
///
/// All functions return the number of bytes that they produced, and 0 when they fail. The decoders then set
/// errno: E2BIG when the output has no room, EINVAL when the input is damaged.

inline constexpr std::size_t lzfWindowSize = 2048;
using LzfInput = std::span<const std::uint8_t>;
using LzfOutput = std::span<std::uint8_t>;
using LzfRing = std::array<std::uint8_t, lzfWindowSize>;

// A block on its own

std::size_t lzf_compress(LzfInput input, LzfOutput output);

/// Decodes a whole stream. The output needs three bytes to spare behind the last repeat. `history` bytes at
/// its start hold earlier output, into which repeats may reach.
std::size_t lzfDecompress(LzfInput input, LzfOutput output, std::size_t history = 0);

// A stream, piece by piece. The outputs for all pieces together are one stream, which either decoder reads.

/// What the compressor remembers of earlier pieces. A new one begins a new stream.
struct lzufState {
    std::array<std::uint16_t, 65536> lastPositions{}; ///< by hash of three bytes; the low 16 bits
    LzfRing window{};                                 ///< the byte at position p lies at p mod 2048
    std::uint64_t position = 0;
};

std::size_t lzuf_compressChunk(LzfInput input, LzfOutput output, lzufState& state);

/// Decodes whole tokens from `inputPosition` on, which it advances, until `wanted` bytes are there or the
/// input ends. They go into the ring behind the `outputPosition` bytes that the stream has given before.
std::size_t lzufDecompressChunk(LzfInput input, std::size_t& inputPosition, LzfRing& ring,
                                std::size_t outputPosition, std::size_t wanted);

// Whole inputs through the chunk compressor, cut as its users cut them

/// In pieces of 1024 bytes.
std::size_t lzufCompressChunked(LzfInput input, LzfOutput output);
/// A header of 16 bytes and whole packets, each (its second byte + 1) × 8 bytes long. The header goes with
/// the first packet.
std::size_t lzufCompressPackets(LzfInput input, LzfOutput output);
/// In one piece.
std::size_t lzufCompressOnce(LzfInput input, LzfOutput output);
