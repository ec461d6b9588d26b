/*
 * Queues what the ECU sends and releases it by time. Damage is done once, on entry to the queue,
 * so bytes that leave in several pieces do not change in between. The caller asks ready for bytes
 * of the first item, writes what it can and reports the number to taken, which removes the item
 * once it is used up.
 */
#include "Simulator/outputLine.h"

#include "Simulator/faults.h"

#include <algorithm>

OutputLine::OutputLine(const Faults& faults, int bytesPerSecond, unsigned seed)
    : m_faults(faults), m_byteTime(SimDuration(std::chrono::seconds(1)) / bytesPerSecond), m_random(seed) {}

void OutputLine::sendAnswer(std::vector<std::uint8_t> bytes, SimTime due) {
    constexpr int room = 8;
    if (std::ranges::count_if(m_queue, &Item::isAnswer) < room) enqueue({std::move(bytes), due, true});
}

void OutputLine::sendLiveFrame(std::vector<std::uint8_t> bytes, SimTime now) {
    constexpr auto patience = std::chrono::milliseconds(200);
    const bool stuck = !m_queue.empty() && m_queue.front().due < now - patience;
    if (!stuck && !isAnswering()) enqueue({std::move(bytes), now});
}

bool OutputLine::isAnswering() const {
    return std::ranges::any_of(m_queue, &Item::isAnswer);
}

void OutputLine::enqueue(Item item) {
    // The counter runs on across items: with flipEvery 3 and items of 2 bytes, the first byte of
    // the second item is hit.
    if (m_faults.flipEvery > 0)
        for (std::uint8_t& byte : item.bytes)
            if (++m_sentForFlip % m_faults.flipEvery == 0) byte ^= 1 << m_random() % 8;
    if (m_faults.dropEvery > 0)
        std::erase_if(item.bytes, [&](std::uint8_t) { return ++m_sentForDrop % m_faults.dropEvery == 0; });
    // An item that lost all its bytes would never be popped, because taken ignores a count of 0,
    // and would block the queue.
    if (!item.bytes.empty()) m_queue.push_back(std::move(item));
}

std::span<const std::uint8_t> OutputLine::ready(SimTime now) const {
    if (m_queue.empty() || now < m_queue.front().due) return {};
    const Item& item = m_queue.front();
    const std::span<const std::uint8_t> rest = std::span(item.bytes).subspan(item.done);
    if (!m_faults.pace) return rest;
    const SimTime start = std::max(m_free, item.due);
    // At 16000 bytes per second a byte takes 62.5 µs, so 16 bytes may leave 1 ms after start.
    // Before start the quotient is negative and becomes 0.
    const auto sendable = std::max<SimDuration::rep>((now - start) / m_byteTime, 0);
    return rest.first(std::min<std::size_t>(rest.size(), sendable));
}

void OutputLine::taken(std::size_t count, SimTime now) {
    if (count == 0) return;
    Item& item = m_queue.front();
    m_free = std::max(m_free, item.due) + count * m_byteTime;
    // A client that did not read for a while gets no faster line in return.
    if (now - m_free > std::chrono::milliseconds(50)) m_free = now;
    item.done += count;
    if (item.done == item.bytes.size()) m_queue.pop_front();
}
