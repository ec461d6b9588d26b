#pragma once

#include "Application/liveData/logFrame.h"
#include "Core/link/frameCutter.h"

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

class eSerialConverter;

/// The worker that receives what the ECU sends, from its construction to its destruction.
///
/// It sleeps until bytes come, cuts them into frames and keeps them until the GUI thread takes them: live
/// frames in one queue, answers in another. Whoever waits for an answer is woken by it. The worker touches
/// nothing but the port's receiving side and what this class locks; sending is the GUI thread's alone.
class eCommThread {
public:
    using Clock = std::chrono::steady_clock;
    using Milliseconds = std::chrono::milliseconds;

    struct Answer {
        FrameType type;
        std::vector<std::uint8_t> payload;
    };

    struct Counters {
        bool anyBytes = false; ///< since `clearAnswers`
        int goodFrames = 0;
        int liveFrames = 0;      ///< those among the good ones
        int badFrames = 0;       ///< damaged on their way
        int shortLiveFrames = 0; ///< live, with less data than the definition says: nobody can read them
        int lostLiveFrames = 0;  ///< nobody took them for half an hour
    };

    /// The port is open, and stays so for the worker's life.
    explicit eCommThread(eSerialConverter& port);
    ~eCommThread();

    /// The port's other end has gone; nothing more will come.
    bool isGone() const;
    Counters counters() const;

    /// Forgets answers that nobody asked for, so that none serves the next request.
    void clearAnswers();
    /// The next frame of this type, or the next acknowledge, whichever comes first. A frame that is still
    /// coming in when the time is over is waited for, at most 3 s altogether.
    std::optional<Answer> waitForAnswer(FrameType type, Milliseconds time);

    /// From now on live frames are kept, with this many bytes of channel data.
    void startLive(int frameSize);
    std::vector<eLogFrame> takeLiveFrames();
    /// A live frame that the ECU sends after this call. It stays in the queue.
    std::optional<eLogFrame> waitForLiveFrame(Milliseconds time);

private:
    void run(const std::stop_token& stop);
    bool receive();
    void publish(const FrameCutter::Frame& frame);
    void queueLive(std::span<const std::uint8_t> payload);
    std::optional<Answer> takeAnswer(FrameType type);

    eSerialConverter& m_port;

    mutable std::mutex m_mutex; ///< guards everything below
    std::condition_variable m_answered;
    std::condition_variable m_liveFrameCame;
    FrameCutter m_cutter;
    std::deque<Answer> m_answers;
    std::deque<eLogFrame> m_liveFrames;
    int m_liveFrameSize = 0; ///< 0: live frames are not wanted yet
    Counters m_counters;
    Clock::time_point m_lastBytes;
    bool m_gone = false;

    std::jthread m_thread; ///< last, so that it ends before what it uses
};
