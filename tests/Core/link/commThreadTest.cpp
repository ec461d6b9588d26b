/*
 * Runs the communication thread against a simulated ECU. The test writes raw bytes into a pseudo
 * terminal, the worker reads them through a real serial converter, and the test collects the live
 * frames or waits for an answer. Each live frame is filled with one number, so its first byte
 * tells which one arrived. Reading happens on another thread, so results are polled or awaited
 * with a time limit.
 */
#include "Core/link/commThread.h"

#include "Core/converter/serialConverter.h"
#include "Core/link/wireFormat.h"
#include "Simulator/pseudoTerminal.h"

#include <gmock/gmock.h>

#include <thread>

using namespace std::chrono_literals;
using Bytes = std::vector<std::uint8_t>;

namespace {

constexpr int frameSize = 100;

// Takes the left side by value, so a moved vector is extended in place.
Bytes operator+(Bytes bytes, const Bytes& more) {
    bytes.insert(bytes.end(), more.begin(), more.end());
    return bytes;
}

/// A live frame that can be told from others.
Bytes liveFrame(std::uint8_t number) {
    return eWireFormat::encodeFrame(FrameType::live, Bytes(frameSize, number));
}

class CommThreadTest : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(ecu.open());
        ASSERT_TRUE(port.open({ecu.portName()}, 160000));
        worker.emplace(port);
        worker->startLive(frameSize);
    }

    // The terminal may take only a part of the bytes, so the rest is offered again after a short
    // pause that lets the worker read.
    void send(std::span<const std::uint8_t> bytes) {
        while (!bytes.empty()) {
            bytes = bytes.subspan(ecu.write(bytes));
            std::this_thread::sleep_for(100us);
        }
    }

    /// The numbers of so many live frames.
    Bytes receive(std::size_t count) {
        // Returns fewer numbers when 5 seconds run out, and may return more than asked for, since
        // the worker hands over all waiting frames at once. Either way a comparison with the exact
        // list fails.
        Bytes numbers;
        for (const auto end = eCommThread::Clock::now() + 5s;
             numbers.size() < count && eCommThread::Clock::now() < end; std::this_thread::sleep_for(1ms))
            for (const eLogFrame& frame : worker->takeLiveFrames())
                numbers.push_back(frame.bytes[0]);
        return numbers;
    }

    // The worker uses the port and the port the terminal. Members are destroyed in reverse order,
    // so the thread has to stay the last one.
    PseudoTerminal ecu{wxString()};
    eSerialConverter port;
    std::optional<eCommThread> worker;
};

} // namespace

TEST_F(CommThreadTest, GoodFramesSurviveWhateverStandsBetweenThem) {
    Bytes cut = liveFrame(99);
    cut.erase(cut.begin() + 50);
    // The length is 0x4000, low byte first. Only two frames of 108 bytes follow, so a reader that
    // waited for the promised bytes would never deliver them.
    const Bytes largeStart = {0xA5, 0x5A, 4, 0x00, 0x40}; // promises 16384 bytes
    Bytes startsOnly;
    for (int i = 0; i < 20000; ++i)
        startsOnly = std::move(startsOnly) + Bytes{0xA5, 0x5A};

    const std::pair<const char*, Bytes> cases[] = {
        {"nothing", {}},
        {"noise", {0x00, 0xA5, 0x11, 0xE7}},
        {"a frame that lacks a byte", cut},
        {"a false start that promises a large frame", largeStart},
        {"nothing but start bytes", startsOnly},
        {"no start at all", Bytes(200000, 0x33)},
    };
    for (const auto& [name, between] : cases) {
        SCOPED_TRACE(name);
        send(liveFrame(1) + between + liveFrame(2) + liveFrame(3));
        EXPECT_THAT(receive(3), testing::ElementsAre(1, 2, 3));
    }
}

TEST_F(CommThreadTest, FramesArriveInPiecesOfAnySize) {
    const Bytes frame = liveFrame(7);
    // A frame is 5 bytes of header, 100 of payload and 3 at the end, which makes 107 places to
    // cut. The pause gives the worker a chance to see the first piece alone.
    for (std::size_t cut = 1; cut < frame.size(); ++cut) {
        send(std::span(frame).first(cut));
        std::this_thread::sleep_for(200us);
        send(std::span(frame).subspan(cut));
    }
    EXPECT_EQ(receive(frame.size() - 1), Bytes(frame.size() - 1, 7));
}

TEST_F(CommThreadTest, OnlyReadableLiveFramesAreKept) {
    send(eWireFormat::encodeFrame(FrameType::live, Bytes(frameSize - 1, 1)) +
         eWireFormat::encodeFrame(FrameType::live, Bytes(frameSize + 10, 2)));
    // Waiting for the longer frame also makes sure that the short one before it has been dealt
    // with, so the counter can be read.
    ASSERT_EQ(receive(1), Bytes{2});
    EXPECT_EQ(worker->counters().shortLiveFrames, 1);
}

TEST_F(CommThreadTest, AWaitingRequestGetsItsAnswerOrLearnsThatTheEcuIsGone) {
    const Bytes record(32, 5);
    send(eWireFormat::encodeFrame(FrameType::logbook, record) +
         eWireFormat::encodeFrame(FrameType::firmware, record));
    // The answer may have come in before the wait begins and must still be found, behind a frame
    // of another type.
    const auto answer = worker->waitForAnswer(FrameType::firmware, 5s);
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->payload, record);

    // A wait that merely times out must not count as a lost ECU.
    EXPECT_FALSE(worker->waitForAnswer(FrameType::firmware, 20ms));
    EXPECT_FALSE(worker->isGone());
    // Closes the terminal while the main thread is waiting below. The jthread joins at the end of
    // the test, before the fixture goes.
    std::jthread unplug([this] {
        std::this_thread::sleep_for(20ms);
        ecu.close();
    });
    EXPECT_FALSE(worker->waitForAnswer(FrameType::firmware, 60s));
    EXPECT_TRUE(worker->isGone());
}
