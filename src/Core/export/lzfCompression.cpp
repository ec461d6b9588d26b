#include "Core/export/lzf.h"

#include "Foundation/helpers/trace.h"

#include <algorithm>
#include <memory>

namespace {

using Index = std::ptrdiff_t;

constexpr Index shortestMatch = 3;
constexpr Index longestShortMatch = 29;
constexpr Index longestMatch = 285;
constexpr Index longestRun = 32;

std::uint16_t hashAt(LzfInput input, Index at) {
    return static_cast<std::uint16_t>((input[at] << 8 | input[at + 1]) -
                                      5 * (input[at + 1] << 8 | input[at + 2]));
}

/// Writes tokens. One byte is always kept free for the control byte of the literal run that is open.
class TokenWriter {
public:
    explicit TokenWriter(LzfOutput output) : m_output(output) {}

    Index room() const { return std::ssize(m_output) - m_end; }

    bool literal(std::uint8_t byte) {
        if (room() <= 0) return false;
        m_output[m_end++] = byte;
        if (++m_run == longestRun) {
            closeRun();
            ++m_end;
        }
        return true;
    }

    bool repeat(Index distance, Index length) {
        closeRun();
        if (room() <= 4) return false;
        const Index high = (distance - 1) >> 8;
        if (length <= longestShortMatch) {
            put((length + 1) * 8 + high);
        } else {
            put(248 + high);
            put(length - 30);
        }
        put(distance - 1);
        ++m_end;
        return true;
    }

    std::size_t finish() {
        closeRun();
        return m_end;
    }

private:
    void put(Index byte) { m_output[m_end++] = static_cast<std::uint8_t>(byte); }

    void closeRun() {
        if (m_run == 0)
            --m_end;
        else
            m_output[m_end - m_run - 1] = static_cast<std::uint8_t>(m_run - 1);
        m_run = 0;
    }

    LzfOutput m_output;
    Index m_end = 1;
    Index m_run = 0;
};

/// What came before within one block.
struct BlockHistory {
    LzfInput input;
    std::array<std::uint32_t, 65536> lastPositions{};

    /// Notes the three bytes at this place, and returns how far back their like was last seen; 0 for too far.
    Index enter(Index at) {
        const Index distance = at - std::exchange(lastPositions[hashAt(input, at)], at);
        return distance <= Index{lzfWindowSize} ? distance : 0;
    }
    std::uint8_t byteAt(Index at) const { return input[at]; }
};

/// The same for a piece of a stream: places before the piece are negative, and lie in the state's window.
struct StreamHistory {
    static constexpr std::uint64_t farthest = 2045;

    LzfInput input;
    lzufState& state;

    Index enter(Index at) {
        const std::uint64_t position = state.position + at;
        const std::uint16_t last = std::exchange(state.lastPositions[hashAt(input, at)], position);
        const std::uint64_t distance = (position - last) % lzfWindowSize;
        return distance <= std::min(farthest, position) ? distance : 0;
    }
    std::uint8_t byteAt(Index at) const {
        return at >= 0 ? input[at] : state.window[(state.position + at) % lzfWindowSize];
    }
};

template <typename History>
std::size_t compress(History& history, LzfOutput output) {
    const LzfInput input = history.input;
    if (input.empty() || output.empty()) return 0;
    const Index lastStart = std::ssize(input) - shortestMatch;
    TokenWriter writer(output);
    Index at = 0;
    while (at <= lastStart) {
        const Index distance = history.enter(at);
        const Index most = distance ? std::min(std::ssize(input) - at, longestMatch) : 0;
        Index length = 0;
        while (length < most && history.byteAt(at - distance + length) == input[at + length])
            ++length;

        if (length < shortestMatch) {
            if (!writer.literal(input[at++])) return 0;
            continue;
        }
        if (!writer.repeat(distance, length)) return 0;
        at += length;
        if (at > lastStart) break;
        history.enter(at - 2);
        history.enter(at - 1);
    }
    if (writer.room() < 3) return 0;
    for (; at < std::ssize(input); ++at)
        writer.literal(input[at]);
    return writer.finish();
}

/// `pieceLength` tells how many of the bytes that remain, from this place on, make the next piece.
std::size_t compressPieces(LzfInput input, LzfOutput output, auto pieceLength) {
    const auto state = std::make_unique<lzufState>();
    std::size_t written = 0;
    for (std::size_t at = 0; at < input.size();) {
        const std::size_t length = pieceLength(at);
        if (length > input.size() - at) return 0;
        const std::size_t count =
            lzuf_compressChunk(input.subspan(at, length), output.subspan(written), *state);
        if (count == 0) return 0;
        written += count;
        at += length;
    }
    return written;
}

} // namespace

std::size_t lzf_compress(LzfInput input, LzfOutput output) {
    BlockHistory history{input};
    return compress(history, output);
}

std::size_t lzuf_compressChunk(LzfInput input, LzfOutput output, lzufState& state) {
    StreamHistory history{input, state};
    const std::size_t written = compress(history, output);
    if (written == 0) return 0;
    for (const std::uint8_t byte : input)
        state.window[state.position++ % lzfWindowSize] = byte;
    return written;
}

std::size_t lzufCompressChunked(LzfInput input, LzfOutput output) {
    return compressPieces(input, output,
                          [&](std::size_t at) { return std::min<std::size_t>(1024, input.size() - at); });
}

std::size_t lzufCompressPackets(LzfInput input, LzfOutput output) {
    return compressPieces(input, output, [&](std::size_t at) -> std::size_t {
        const std::size_t header = at == 0 ? 16 : 0;
        const std::size_t lengthByte = at + header + 1;
        return lengthByte < input.size() ? header + (input[lengthByte] + 1) * 8 : 0;
    });
}

std::size_t lzufCompressOnce(LzfInput input, LzfOutput output) {
    constexpr char rule[] = "=====================================\n";
    printfToFile("%sB lzuf_compressChunk\n", rule);
    const std::size_t written = compressPieces(input, output, [&](std::size_t) { return input.size(); });
    printfToFile("A lzuf_compressChunk: %zu -> %zu\n%s", input.size(), written, rule);
    return written;
}
