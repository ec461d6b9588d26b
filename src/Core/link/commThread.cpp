/*
 * Receives bytes on a thread of its own, cuts them into frames and hands these to callers under
 * one mutex. `run` loops over `receive`, which feeds the cutter and passes each finished frame to
 * `publish`; from there live frames go to one bounded queue and the rest to another. `publish`,
 * `queueLive` and `takeAnswer` do not lock and count on their caller to hold the mutex. Live
 * frames are counted but not kept until `startLive` sets a size.
 */
#include "Core/link/commThread.h"

#include "Core/converter/serialConverter.h"

#include <algorithm>
#include <ctime>

using namespace std::chrono_literals;

namespace {

constexpr std::size_t maxAnswers = 16;
constexpr std::size_t maxLiveFrames = 30 * 60 * logFrameRate;
constexpr auto longestFrame = 3s;
// After this much silence a half-received frame is given up, so that the next one is not taken for
// its rest.
constexpr auto stuckAfter = 200ms;

int secondsOfDay() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return local.tm_hour * 3600 + local.tm_min * 60 + local.tm_sec;
}

} // namespace

eCommThread::eCommThread(eSerialConverter& port)
    : m_port(port), m_lastBytes(Clock::now()), m_thread([this](const std::stop_token& stop) { run(stop); }) {}

eCommThread::~eCommThread() = default;

void eCommThread::run(const std::stop_token& stop) {
    while (!stop.stop_requested()) {
        // False from either call means that the port is gone: the thread ends for good and wakes
        // whoever waits for an answer, who then need not sit out the time limit.
        const bool open = m_port.waitForBytes(20) && receive();
        if (open) continue;
        const std::lock_guard lock(m_mutex);
        m_gone = true;
        m_answered.notify_all();
        return;
    }
}

bool eCommThread::receive() {
    std::array<std::uint8_t, 4096> bytes;
    const std::lock_guard lock(m_mutex);
    const int count = m_port.read(bytes);
    if (count > 0) {
        m_cutter.add(std::span(bytes).first(count));
        m_lastBytes = Clock::now();
        m_counters.anyBytes = true;
    } else if (Clock::now() - m_lastBytes > stuckAfter) {
        m_cutter.giveUpIncoming();
    }
    while (const auto frame = m_cutter.next())
        publish(*frame);
    // A negative count ends the thread, but frames that were already complete have been published
    // first; zero is mere silence.
    return count >= 0;
}

void eCommThread::publish(const FrameCutter::Frame& frame) {
    ++m_counters.goodFrames;
    if (frame.type == FrameType::live) return queueLive(frame.payload);
    if (m_answers.size() == maxAnswers) m_answers.pop_front();
    m_answers.push_back({frame.type, {frame.payload.begin(), frame.payload.end()}});
    m_answered.notify_all();
}

void eCommThread::queueLive(std::span<const std::uint8_t> payload) {
    ++m_counters.liveFrames;
    if (m_liveFrameSize == 0) return;
    if (payload.size() < static_cast<std::size_t>(m_liveFrameSize)) {
        ++m_counters.shortLiveFrames;
        return;
    }
    eLogFrame& frame = m_liveFrames.emplace_back();
    std::ranges::copy(payload.first(m_liveFrameSize), frame.bytes.begin());
    frame.setTimeOfDay(secondsOfDay());
    m_liveFrameCame.notify_all();
    if (m_liveFrames.size() > maxLiveFrames) {
        m_liveFrames.pop_front();
        ++m_counters.lostLiveFrames;
    }
}

bool eCommThread::isGone() const {
    const std::lock_guard lock(m_mutex);
    return m_gone;
}

eCommThread::Counters eCommThread::counters() const {
    const std::lock_guard lock(m_mutex);
    Counters counters = m_counters;
    counters.badFrames = m_cutter.badFrames();
    return counters;
}

void eCommThread::clearAnswers() {
    const std::lock_guard lock(m_mutex);
    // What looks like the start of a large answer would hold back everything behind it.
    if (m_cutter.incomingType() != FrameType::live) m_cutter.giveUpIncoming();
    // Draining the cutter before the queue is cleared also drops late answers that were still
    // uncut, while live frames among them reach their own queue.
    while (const auto frame = m_cutter.next())
        publish(*frame);
    m_answers.clear();
    m_counters.anyBytes = false;
}

std::optional<eCommThread::Answer> eCommThread::takeAnswer(FrameType type) {
    // Frames of other types are thrown away on the way to the match.
    while (!m_answers.empty()) {
        Answer answer = std::move(m_answers.front());
        m_answers.pop_front();
        if (answer.type == type || answer.type == FrameType::acknowledge) return answer;
    }
    return std::nullopt;
}

std::optional<eCommThread::Answer> eCommThread::waitForAnswer(FrameType type, Milliseconds time) {
    std::unique_lock lock(m_mutex);
    const auto last = Clock::now() + std::max<Clock::duration>(time, longestFrame);
    auto end = Clock::now() + time;
    while (true) {
        if (auto answer = takeAnswer(type)) return answer;
        if (m_gone || Clock::now() >= end) return std::nullopt;
        m_answered.wait_until(lock, end);
        // A wanted frame that is still arriving moves the end: with 500 ms to wait and its last
        // byte at 400 ms, the wait goes on to 900 ms, but not past `last`.
        if (m_cutter.incomingType() == type) end = std::min(m_lastBytes + time, last);
    }
}

void eCommThread::startLive(int frameSize) {
    const std::lock_guard lock(m_mutex);
    m_liveFrameSize = std::clamp(frameSize, 0, eLogFrame::maxDataSize);
    // Frames kept at the former size must not mix with the new ones.
    m_liveFrames.clear();
}

std::vector<eLogFrame> eCommThread::takeLiveFrames() {
    const std::lock_guard lock(m_mutex);
    std::vector<eLogFrame> frames(m_liveFrames.begin(), m_liveFrames.end());
    m_liveFrames.clear();
    return frames;
}

std::optional<eLogFrame> eCommThread::waitForLiveFrame(Milliseconds time) {
    std::unique_lock lock(m_mutex);
    const auto kept = [this] { return m_counters.liveFrames - m_counters.shortLiveFrames; };
    // With 10 frames kept so far the wait is for number 12, because number 11 may have left the
    // ECU before the call.
    const int wanted = kept() + 2; // the next one may be on its way already
    if (!m_liveFrameCame.wait_for(lock, time, [&] { return kept() >= wanted && !m_liveFrames.empty(); }))
        return std::nullopt;
    return m_liveFrames.back();
}
