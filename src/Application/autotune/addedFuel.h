#pragma once

#include <cstdint>
#include <vector>

class eLogMap;
struct eLogFrame;

/// What strategies add to the fuel for a while: launch control, nitrous, protection against knock or a lean
/// mixture and the like. The sensor shows it, but it is no fault of the VE table. What a
/// cold engine gets does not count: it needs that to have its mixture.
class AddedFuel {
public:
    explicit AddedFuel(const eLogMap& channels);

    bool isIn(const eLogFrame& frame) const;

private:
    struct Place {
        int byte;
        std::uint8_t bits;
    };
    std::vector<Place> m_places;
};
