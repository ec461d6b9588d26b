#pragma once

#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMapEntry.h"

#include <bit>
#include <cstring>

/// Reads one channel from frame after frame, as `eLogMapEntry::valueIn` does. What that works out each time
/// is known beforehand here, so this is for those who look at every frame of a log. The channel's first
/// sample counts, and it has to be a byte, a word or some bits of them.
class SampleDecoder {
public:
    SampleDecoder() = default; ///< reads 0
    explicit SampleDecoder(const eLogMapEntry& channel)
        : m_byte(channel.byteOffset), m_bit(channel.bitPosition), m_offset(channel.offset),
          m_factor(channel.divider < 0 ? -channel.divider : 1),
          m_divider(channel.divider < 0 ? 1 : channel.divider) {
        const int width = channel.bitWidth() ? channel.bitWidth() : 8 * channel.getStorageSize();
        const bool hasSign = channel.storage() == Storage::sbyte || channel.storage() == Storage::sword;
        m_mask = (1u << width) - 1;
        m_sign = hasSign ? 1u << (width - 1) : 0;
    }

    int rawIn(const eLogFrame& frame) const {
        static_assert(std::endian::native == std::endian::little);
        std::uint16_t container; // behind the last byte of data there are others
        std::memcpy(&container, frame.bytes.data() + m_byte, sizeof container);
        return rawOf(container);
    }
    float valueIn(const eLogFrame& frame) const { return valueOf(rawIn(frame)); }

    /// Of the byte or the word that holds the channel.
    int rawOf(unsigned container) const {
        const unsigned stored = container >> m_bit & m_mask;
        return static_cast<int>((stored ^ m_sign) - m_sign) + m_offset;
    }
    float valueOf(int raw) const { return static_cast<float>(raw) * m_factor / m_divider; }

private:
    int m_byte = 0;
    int m_bit = 0;
    unsigned m_mask = 0;
    unsigned m_sign = 0; ///< the highest bit of a number that can be negative
    int m_offset = 0;
    float m_factor = 1;
    float m_divider = 1;
};
