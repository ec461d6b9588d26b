#pragma once

#include <cstdint>
#include <span>
#include <vector>

class eFrameStore;
class eLogMap;
struct eLogFrame;

/// What strategies add to the fuel for a while: launch control, nitrous, protection against knock or a lean
/// mixture and the like. The sensor shows it, but it is no fault of the VE table. What a cold engine gets
/// does not count: it needs that to have its mixture.
class AddedFuel {
public:
    explicit AddedFuel(const eLogMap& channels);

    bool isIn(const eLogFrame& frame) const;
    /// Tells for each of the stored frames from `first` on.
    void find(const eFrameStore& frames, int first, std::span<bool> hasAddedFuel) const;

private:
    /// Eight bytes at a time, as most of these channels lie side by side.
    struct Word {
        int firstByte;
        std::uint64_t bits;
    };
    std::vector<Word> m_words;
};
