#pragma once

#include "Core/link/wireFormat.h"

#include <optional>
#include <span>
#include <vector>

/// Cuts the received byte stream into frames, however the bytes arrive.
///
/// After a damaged frame the search goes on right behind its false start, so that a good frame behind it is
/// kept. The buffer stays small: at most the largest frame waits for its end.
class FrameCutter {
public:
    struct Frame {
        FrameType type;
        std::span<const std::uint8_t> payload; ///< valid until bytes are added
    };

    void add(std::span<const std::uint8_t> bytes);

    /// The next whole frame; nothing until more bytes have come.
    std::optional<Frame> next();

    /// What is still coming in: `none` while no frame has begun.
    FrameType incomingType() const { return m_incoming; }

    /// The rest of the frame that is coming in will not come: takes its start for noise.
    void giveUpIncoming();

    int badFrames() const { return m_badFrames; }

private:
    std::vector<std::uint8_t> m_bytes;
    std::size_t m_done = 0; ///< bytes at the front that are used up
    FrameType m_incoming = FrameType::none;
    int m_badFrames = 0;
};
