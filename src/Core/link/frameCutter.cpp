/*
 * Collects received bytes and has eWireFormat find the frames in them: after each add, next is
 * called until it returns nothing.
 */
#include "Core/link/frameCutter.h"

void FrameCutter::add(std::span<const std::uint8_t> bytes) {
    // Used bytes are removed only here and not in next, because the payloads handed out point into
    // this buffer.
    m_bytes.erase(m_bytes.begin(), m_bytes.begin() + m_done);
    m_done = 0;
    m_bytes.insert(m_bytes.end(), bytes.begin(), bytes.end());
}

std::optional<FrameCutter::Frame> FrameCutter::next() {
    while (true) {
        const auto cut = eWireFormat::nextFrame(std::span(m_bytes).subspan(m_done));
        m_incoming = FrameType::none;
        m_done += cut.size;
        switch (cut.kind) {
        case eWireFormat::Cut::Kind::frame:
            return Frame{cut.type, cut.payload};
        case eWireFormat::Cut::Kind::moreNeeded:
            m_incoming = cut.type;
            return std::nullopt;
        case eWireFormat::Cut::Kind::badCheck:
            ++m_badFrames;
            break;
        case eWireFormat::Cut::Kind::noise:
            break;
        }
    }
}

void FrameCutter::giveUpIncoming() {
    if (m_incoming == FrameType::none) return;
    // Only two bytes are given up. The search goes on in the rest, which may hold a good frame.
    m_done += 2;
    ++m_badFrames;
    m_incoming = FrameType::none;
}
