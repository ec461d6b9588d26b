#include "Application/autotune/addedFuel.h"

#include "Application/liveData/logFrame.h"
#include "Application/liveData/logMap.h"

#include <algorithm>

AddedFuel::AddedFuel(const eLogMap& channels, WarmUp warmUp) {
    const auto add = [&](std::initializer_list<const char*> names) {
        for (const char* name : names)
            if (const eLogMapEntry* channel = channels.findChannel(ifDefined(name))) {
                const int width = channel->bitWidth() ? channel->bitWidth() : 8;
                m_places.push_back({channel->byteOffset,
                                    static_cast<std::uint8_t>(((1 << width) - 1) << channel->bitPosition)});
            }
    };
    add({"fuelCorrEGT", "fuelCorrTimer", "fuelCorrLaunch", "fuelCorrAntiLag", "fuelCorrFlatShift",
         "fuelCorrNitrous", "fuelCorrLambdaGuard", "knockActionActive"});
    if (warmUp == WarmUp::counts) add({"fuelCorrAfterstart", "fuelCorrWarmup"});
}

bool AddedFuel::isIn(const eLogFrame& frame) const {
    return std::ranges::any_of(m_places,
                               [&](const Place& place) { return frame.bytes[place.byte] & place.bits; });
}
