/*
 * Carries frames from one firmware's layout to another's by matching channels by name. The
 * constructor compares both layouts once, bit by bit, and reduces them to masked byte moves; the
 * call operator then replays these moves on each frame.
 */
#include "Application/liveData/channelPlaces.h"

#include "Application/liveData/logMapEntry.h"

#include <algorithm>

ChannelPlaces placesOf(std::span<const eLogMapEntry> channels) {
    ChannelPlaces layout;
    for (const eLogMapEntry& channel : channels)
        layout.push_back(
            {channel.name, 8 * channel.byteOffset + channel.bitPosition,
             channel.bitWidth() ? channel.bitWidth() : 8 * channel.getStorageSize() * channel.elementCount});
    return layout;
}

FrameConversion::FrameConversion(const ChannelPlaces& from, const ChannelPlaces& to) {
    for (const ChannelPlace& place : to) {
        const auto old = std::ranges::find(from, place.name, &ChannelPlace::name);
        if (old == from.end()) continue;
        // Where the sizes differ, only as many bits move as both have, counted from the first.
        for (int bit = 0; bit < std::min(place.bits, old->bits); ++bit) {
            const int source = old->firstBit + bit, target = place.firstBit + bit;
            // A bit that goes from 83 to 101 has source byte 10, target byte 12, mask 8 and shift
            // 2.
            const Piece piece{source / 8, target / 8, std::uint8_t(1 << source % 8), target % 8 - source % 8};
            const auto isSameMove = [&](const Piece& last) {
                return last.source == piece.source && last.target == piece.target &&
                       last.shift == piece.shift;
            };
            // Successive bits with the same move share a piece: 16 bits that start on a byte in
            // both layouts need two pieces with mask 255.
            if (!m_pieces.empty() && isSameMove(m_pieces.back()))
                m_pieces.back().bits |= piece.bits;
            else
                m_pieces.push_back(piece);
        }
    }
}

eLogFrame FrameConversion::operator()(const eLogFrame& frame) const {
    eLogFrame converted;
    converted.setMarker(frame.marker());
    converted.setTimeOfDay(frame.timeOfDay());
    converted.setFuelScale(frame.fuelScale());
    for (const auto& [source, target, bits, shift] : m_pieces) {
        const int moved = frame.bytes[source] & bits;
        // Several pieces may fill one target byte, so each is or-ed in; this needs a new frame to
        // start with zeros.
        converted.bytes[target] |= static_cast<std::uint8_t>(shift < 0 ? moved >> -shift : moved << shift);
    }
    return converted;
}
