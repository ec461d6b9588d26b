/*
 * Talks to the ECU model as a program on the other end of the line would, by three-letter
 * commands, data blocks and the frames that come back. The clock is a plain variable that wait()
 * moves on in steps of a millisecond, so timeouts and delays are tested without real waiting.
 * Bytes go in through send(), step() collects the output in received, and answers() turns that
 * into short texts. Most tests use ask(), which does all of this for one command.
 */
#include "Simulator/ecuModel.h"

#include "Foundation/helpers/crc16.h"
#include "Foundation/helpers/littleEndian.h"

#include <gmock/gmock.h>

#include <random>

using namespace std::chrono_literals;
using Bytes = std::vector<std::uint8_t>;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

// Hardware that does nothing by itself. It notes what it was told, such as the started version,
// and a test sets running to pretend that the engine turns.
class StillHardware : public EcuHardware {
public:
    std::vector<std::uint8_t> liveFrame(int stamp) override { return {static_cast<std::uint8_t>(stamp)}; }
    bool isEngineRunning() const override { return running; }
    void killEngine() override { running = false; }
    void reset() override {}
    void startScope() override {}
    const eScopeCapture& scopeCapture() const override { return capture; }
    void testOutput(const OutputTest& test) override { tested = test; }
    bool canRun(int version) const override { return version == 3075 || version == 3076; }
    void startFirmware(int version) override { started = version; }

    bool running = false;
    eScopeCapture capture;
    OutputTest tested;
    int started = 0;
};

} // namespace

/// An ECU whose clock the test moves on.
class EcuModelTest : public testing::Test {
protected:
    // The memory works on these two vectors themselves, which is why tests can look into variables
    // and tables to see what a command changed.
    EcuModelTest() { memory.install(3075, variables, tables); }

    void wait(SimDuration time) {
        for (const SimTime end = now + time; now < end; now += 1ms)
            step();
    }
    void step() {
        ecu.advance(now);
        // The line may hand out its bytes in several portions, so it is asked until nothing more
        // is ready at this moment. Each portion is reported as taken before the next question.
        for (auto bytes = line.ready(now); !bytes.empty(); bytes = line.ready(now)) {
            received.insert(received.end(), bytes.begin(), bytes.end());
            line.taken(bytes.size(), now);
        }
    }
    void send(std::string_view letters) { send(Bytes(letters.begin(), letters.end())); }
    void send(const Bytes& bytes) { ecu.receive(bytes, now); }

    /// What has come since the last time, without live frames: "gfv 32" for frames, "wtb done 0" for
    /// acknowledges.
    std::vector<std::string> answers() {
        std::vector<std::string> texts;
        std::span<const std::uint8_t> rest = received;
        for (auto cut = eWireFormat::nextFrame(rest); cut.size > 0; cut = eWireFormat::nextFrame(rest)) {
            rest = rest.subspan(cut.size);
            // Live frames come unasked at times that no test wants to predict, and pieces that are
            // no frame carry no answer, so both are left out.
            if (cut.kind != eWireFormat::Cut::Kind::frame || cut.type == FrameType::live) continue;
            // An acknowledge shows its letters, stage and status, while other frames show the
            // number of their type, as in "frame 9".
            const auto ack = eWireFormat::decodeAck(cut.payload);
            texts.push_back(ack ? std::string(ack->letters.data(), 3) +
                                      (ack->stage == AckStage::done ? " done " : " ready ") +
                                      std::to_string(static_cast<int>(ack->status))
                                : "frame " + std::to_string(static_cast<int>(cut.type)));
            // Kept because received is emptied below. After several answers it is the last one
            // that remains, and without an answer the older payload stays.
            payload.assign(cut.payload.begin(), cut.payload.end());
        }
        // An unfinished frame at the end is dropped too, so this must not be called while an
        // answer is still coming in that the test wants to see.
        received.clear();
        return texts;
    }
    std::vector<std::string> ask(std::string_view letters, const Bytes& block = {}) {
        send(letters);
        // Gives the ECU time to say that it is ready before the block follows. The longer wait
        // afterwards also covers the time after which it gives up on a block that came short.
        wait(5ms);
        if (!block.empty()) send(block);
        wait(700ms);
        return answers();
    }

    Bytes variables = Bytes(880, 1);
    Bytes tables = Bytes(9824, 2);
    EcuMemory memory;
    StillHardware hardware;
    Faults faults;
    // The rate is in bytes per second and takes effect with the fault "pace=1", as the test of the
    // faults shows.
    OutputLine line{faults, 16000, 1};
    // Takes the four members above, so it has to be declared after them.
    EcuModel ecu{{}, memory, hardware, faults, line};
    SimTime now{1h};
    Bytes received;
    Bytes payload; ///< of the last answer
};

TEST_F(EcuModelTest, AWriteIsAppliedWhenItsBlockCameWhole) {
    // A block starts with offset and size, both 16 bits with the low byte first: 100 and 4 here.
    // The bytes at 99 and 104 must therefore keep their 2.
    const Bytes block{0x64, 0x00, 0x04, 0x00, 0x01, 0x02, 0x03, 0x04};
    EXPECT_THAT(ask("wtb", block), ElementsAre("wtb ready 0", "wtb done 0"));
    EXPECT_EQ(eWireFormat::decodeAck(payload)->check, 0x8977);
    EXPECT_THAT(std::span(tables).subspan(99, 6), ElementsAre(2, 1, 2, 3, 4, 2));

    struct Case {
        const char* name;
        Bytes block;
        const char* answer;
    };
    // Offset 0x265E is 9822, so four bytes would end at 9826 in an image of 9824. In the last case
    // the letters are taken for the beginning of the block, which then stays incomplete.
    const Case refused[] = {
        {"a byte is missing", {0x64, 0x00, 0x04, 0x00, 9, 9, 9}, "wtb done 3"},
        {"beyond the image", {0x5E, 0x26, 0x04, 0x00, 9, 9, 9, 9}, "wtb done 2"},
        {"no bytes", {0x64, 0x00, 0x00, 0x00}, "wtb done 2"},
        {"the next command instead", {'w', 't', 'b'}, "wtb done 3"},
    };
    const Bytes before = tables;
    for (const Case& row : refused) {
        EXPECT_THAT(ask("wtb", row.block), ElementsAre("wtb ready 0", row.answer)) << row.name;
        EXPECT_EQ(tables, before) << row.name;
    }
    EXPECT_THAT(ask("xyz"), ElementsAre("xyz done 5"));
    EXPECT_THAT(ask("wt"), ElementsAre());
    // The two letters sent before must have been forgotten by now, or the ECU would read "wtg"
    // here.
    EXPECT_THAT(ask("gcr"), ElementsAre("frame 9"));
}

TEST_F(EcuModelTest, OnlyWhatWasMadePermanentOutlivesAReset) {
    const Bytes change{0, 0, 1, 0, 77};
    ask("wvr", change);
    EXPECT_EQ(variables[0], 77);
    // A reset brings back the permanent contents, so the 77 that was just written is lost until
    // mkp has stored it.
    ask("rde");
    EXPECT_EQ(variables[0], 1);

    ask("wvr", change);
    EXPECT_THAT(ask("mkp"), ElementsAre("mkp done 0"));
    ask("rde");
    EXPECT_EQ(variables[0], 77);
}

TEST_F(EcuModelTest, APasswordLocksFromTheNextResetOn) {
    // The page number is followed by the 32 bytes of the page: 16 for the password, then the
    // marker, then zeros.
    Bytes page(33);
    page[0] = EcuMemory::passwordPage;
    std::fill_n(page.begin() + 1, 16, 0xAB);
    page[17] = EcuMemory::passwordMarker;
    ask("wep", page);
    // Writing the password does not lock the running ECU, so reading still works until the reset.
    EXPECT_THAT(ask("gvr"), ElementsAre("frame 3"));

    ask("rde");
    // Commands that take a block are refused at once, without asking for it. The two below still
    // answer, so a program can find out that the ECU is locked.
    for (const char* refused : {"gvr", "gtb", "gep", "wvr", "mkp", "ebl"})
        EXPECT_THAT(ask(refused), ElementsAre(std::string(refused) + " done 1"));
    EXPECT_THAT(ask("glb"), ElementsAre("frame 7"));
    EXPECT_THAT(ask("gfv"), ElementsAre("frame 2"));
    EXPECT_TRUE(eFirmwareInfo::decode(payload)->has(eFirmwareInfo::locked));

    EXPECT_THAT(ask("upw", Bytes(16, 0xAC)), ElementsAre("upw ready 0", "upw done 7"));
    EXPECT_THAT(ask("upw", Bytes(16, 0xAB)), ElementsAre("upw ready 0", "upw done 0"));
    EXPECT_THAT(ask("gep", {EcuMemory::passwordPage, 1}), ElementsAre("gep ready 0", "frame 8"));
    // Even when unlocked, the ECU gives the password page back as zeros and not as the 0xAB that
    // was written.
    EXPECT_THAT(std::span(payload).subspan(2), testing::Each(0));
}

TEST_F(EcuModelTest, LiveFramesBeginWithTheFirstQuestionAndEndWithAReset) {
    wait(1s);
    EXPECT_TRUE(received.empty());
    send("gfv");
    wait(1s);
    const std::size_t second = received.size();
    // The answer to gfv takes 40 bytes, and 25 live frames of 9 bytes follow within the second.
    // One frame more or less is accepted.
    EXPECT_NEAR(second, 40 + 25 * 9, 9);
    ask("rde");
    wait(1s);
    EXPECT_TRUE(received.empty());
}

TEST_F(EcuModelTest, FaultsCanBeSwitchedWhileItRuns) {
    // The assertion leaves just this lambda when it fails. The test itself goes on.
    const auto set = [&](const char* fault) { ASSERT_TRUE(faults.set(fault)) << fault; };
    set("refuse=mkp:6");
    EXPECT_THAT(ask("mkp"), ElementsAre("mkp done 6"));
    set("refuse=");
    set("mute=mkp");
    EXPECT_THAT(ask("mkp"), ElementsAre());
    set("mute=");
    set("late=400");
    send("gcr");
    wait(390ms);
    EXPECT_THAT(answers(), ElementsAre());
    wait(50ms);
    EXPECT_THAT(answers(), ElementsAre("frame 9"));
    set("late=0");

    set("pace=1");
    send("gtb");
    wait(600ms);
    // At 16000 bytes per second 600 ms carry 9600 bytes. The 9824 bytes of the tables need a
    // little over 614 ms, so the frame is complete after the next wait.
    EXPECT_NEAR(received.size(), 9600, 100);
    wait(20ms);
    EXPECT_THAT(answers(), ElementsAre("frame 4"));
    set("pace=0");

    set("dropin=4");
    // The command still gets through, as the ready shows, but its block comes short and is
    // refused.
    EXPECT_THAT(ask("wim", {1, 2, 3, 4}), ElementsAre("wim ready 0", "wim done 3"));
    set("reset=wvr");
    // The ECU resets in the middle of the write, so no "done" comes and the variables stay as they
    // were.
    EXPECT_THAT(ask("wvr", {0, 0, 4, 0, 9, 9, 9, 9}), ElementsAre("wvr ready 0"));
    EXPECT_EQ(variables[0], 1);
    set("drop=5");
    // A lost or changed byte spoils the frame, so answers() finds none in what arrives.
    EXPECT_THAT(ask("gcr"), ElementsAre());
    set("drop=0");
    set("flip=5");
    EXPECT_THAT(ask("gcr"), ElementsAre());

    for (const char* wrong : {"drop=x", "late=-1", "nonsense=1", "refuse=mkp:300", ""})
        EXPECT_FALSE(faults.set(wrong));
}

TEST_F(EcuModelTest, ANewFirmwareRunsOnlyWhenItCameWhole) {
    Bytes image(600, 7);
    // The header carries the version at 6, the length at 8 and the checksum of the whole image at
    // 12.
    Bytes head(32);
    std::ranges::copy(std::string_view("QFW3"), head.begin());
    writeLittleEndian<std::uint16_t>(head, 6, 3076);
    writeLittleEndian<std::uint32_t>(head, 8, image.size());
    writeLittleEndian(head, 12, crc16Ccitt(image));
    const auto block = [&](int number) {
        Bytes bytes(4);
        // The last block is cut to what is left of the image. With blocks of 256 bytes, say, the
        // three would hold 256, 256 and 88.
        const int size = std::min<int>(firmwareBlockSize, image.size() - number * firmwareBlockSize);
        writeLittleEndian<std::uint16_t>(bytes, 0, number);
        writeLittleEndian<std::uint16_t>(bytes, 2, size);
        bytes.insert(bytes.end(), size, 7);
        return bytes;
    };

    hardware.running = true;
    EXPECT_THAT(ask("ebl"), ElementsAre("ebl done 4"));
    hardware.running = false;
    EXPECT_THAT(ask("wfh"), ElementsAre("wfh done 5"));
    EXPECT_THAT(ask("ebl"), ElementsAre("ebl done 0"));
    // Once the bootloader runs, the commands of the firmware are unknown to it, just as wfh was
    // unknown before.
    EXPECT_THAT(ask("gvr"), ElementsAre("gvr done 5"));
    EXPECT_THAT(ask("wfh", head), ElementsAre("wfh ready 0", "wfh done 0"));
    ask("wfb", block(0));
    // Block 1 is left out on purpose, so finishing must fail and the bootloader is all that runs
    // after the reset.
    ask("wfb", block(2));
    EXPECT_THAT(ask("efw"), ElementsAre("efw done 3"));
    ask("rde");
    ask("gfv");
    EXPECT_TRUE(eFirmwareInfo::decode(payload)->has(eFirmwareInfo::bootloaderOnly));
    // A new header starts the transfer from the beginning, so block 0 has to be sent again.
    ask("wfh", head);
    for (int number : {0, 1, 2})
        EXPECT_THAT(ask("wfb", block(number)), ElementsAre("wfb ready 0", "wfb done 0"));
    EXPECT_THAT(ask("efw"), ElementsAre("efw done 0"));
    EXPECT_EQ(hardware.started, 3076);
}

TEST_F(EcuModelTest, RandomBytesChangeNothing) {
    std::mt19937 random(5);
    const Bytes variablesBefore = variables;
    const Bytes tablesBefore = tables;
    for (int i = 0; i < 20'000; ++i) {
        Bytes noise(random() % 100);
        // The reference makes the generator itself advance. A copy would repeat the same bytes in
        // every round.
        std::ranges::generate(noise, std::ref(random));
        send(noise);
        wait(std::chrono::milliseconds(random() % 4));
        received.clear();
    }
    EXPECT_EQ(variables, variablesBefore);
    EXPECT_EQ(tables, tablesBefore);
    // The noise may have ended inside a command, and the silence lets the ECU give that up before
    // the real question.
    wait(200ms);
    received.clear();
    EXPECT_THAT(ask("gcr"), ElementsAre("frame 9"));
}

TEST_F(EcuModelTest, IgnoresWhatFollowsUnknownLettersUntilTheLineIsSilent) {
    send("harfkl");
    wait(10ms);
    // Ten milliseconds are too short a silence, so these letters still count as the rest of the
    // unknown command. After 25 ms the same letters are accepted.
    send("fkl");
    wait(25ms);
    EXPECT_THAT(answers(), ElementsAre("har done 5"));
    send("fkl");
    wait(5ms);
    EXPECT_THAT(answers(), ElementsAre("fkl done 0"));
}
