#include "Application/autotune/addedFuel.h"

#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"

#include <algorithm>

AddedFuel::AddedFuel(const eLogMap& channels) {
    for (const char* name :
         {"fuelCorrEGT", "fuelCorrTimer", "fuelCorrLaunch", "fuelCorrAntiLag", "fuelCorrFlatShift",
          "fuelCorrNitrous", "fuelCorrLambdaGuard", "knockActionActive"})
        if (const eLogMapEntry* channel = channels.findChannel(ifDefined(name))) {
            const int width = channel->bitWidth() ? channel->bitWidth() : 8;
            const int bits = ((1 << width) - 1) << channel->bitPosition;
            m_places.push_back({channel->byteOffset, static_cast<std::uint8_t>(bits)});
        }
}

bool AddedFuel::isIn(const eLogFrame& frame) const {
    return std::ranges::any_of(m_places,
                               [&](const Place& place) { return frame.bytes[place.byte] & place.bits; });
}
