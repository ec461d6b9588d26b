#pragma once

#include "Simulator/simTime.h"

#include <cstdint>
#include <deque>
#include <random>
#include <span>
#include <vector>

struct Faults;

/// The ECU's way to the client: what it sends leaves in order, no earlier than it is due, no faster than a
/// serial line allows, and damaged as the faults ask.
class OutputLine {
public:
    /// `bytesPerSecond` is the speed of a real link, which counts while `Faults::pace` is set.
    OutputLine(const Faults& faults, int bytesPerSecond, unsigned seed);

    /// An ECU has room for a few answers; what a client asks for beyond them is lost.
    void sendAnswer(std::vector<std::uint8_t> bytes, SimTime due);
    /// Left out while an answer is on its way, and when nobody has taken the frames before.
    void sendLiveFrame(std::vector<std::uint8_t> bytes, SimTime now);

    /// Drops what has not left yet, as a reset does.
    void cut() { m_queue.clear(); }
    bool isAnswering() const; ///< an answer is on its way

    /// The bytes that may leave now; `taken` says how many of them did.
    std::span<const std::uint8_t> ready(SimTime now) const;
    void taken(std::size_t count, SimTime now);

private:
    struct Item {
        std::vector<std::uint8_t> bytes;
        SimTime due;
        bool isAnswer = false;
        std::size_t done = 0;
    };

    void enqueue(Item item); ///< with the damage that the faults ask for

    const Faults& m_faults;
    SimDuration m_byteTime;
    std::mt19937 m_random;
    std::deque<Item> m_queue;
    SimTime m_free; ///< when the last byte has left the line
    unsigned m_sentForDrop = 0;
    unsigned m_sentForFlip = 0;
};
