#pragma once

#include "Application/liveData/logFrame.h"

#include <wx/string.h>

#include <span>
#include <vector>

class eLogMapEntry;

/// Where a channel lies in the frames of one firmware.
struct ChannelPlace {
    wxString name;
    int firstBit = 0; ///< of the frame
    int bits = 0;     ///< of all its samples

    bool operator==(const ChannelPlace&) const = default;
};
using ChannelPlaces = std::vector<ChannelPlace>;

ChannelPlaces placesOf(std::span<const eLogMapEntry> channels);

/// Makes frames of one firmware readable by the definition of another. Channels that one of them lacks read
/// 0.
class FrameConversion {
public:
    FrameConversion(const ChannelPlaces& from, const ChannelPlaces& to);

    eLogFrame operator()(const eLogFrame& frame) const;

private:
    /// Most bytes move as a whole.
    struct Piece {
        int source; ///< byte
        int target;
        std::uint8_t bits;
        int shift; ///< to the left
    };
    std::vector<Piece> m_pieces;
};
