/*
 * Checks how frames, acknowledges, command blocks and firmware records are laid out in bytes, and
 * how frames are found again in a damaged stream. nextFrame() looks at the bytes without keeping
 * any state: it reports a frame, something to skip, or that more is needed, and the caller removes
 * the reported size. FrameCutter does this for bytes that arrive bit by bit and keeps the rest
 * between calls. The central rule is that damage before a good frame must never cost that frame.
 */
#include "Core/link/wireFormat.h"

#include "Core/link/firmwareInfo.h"
#include "Core/link/frameCutter.h"
#include "Foundation/helpers/crc16.h"

#include <gmock/gmock.h>

#include <random>

using Bytes = std::vector<std::uint8_t>;
using testing::ElementsAre;

namespace {

/// The payloads of all good frames in the bytes, as a reader gets them that takes off what is done with.
std::vector<Bytes> cutAll(std::span<const std::uint8_t> bytes) {
    std::vector<Bytes> payloads;
    for (;;) {
        const eWireFormat::Cut cut = eWireFormat::nextFrame(bytes);
        if (cut.kind == eWireFormat::Cut::Kind::moreNeeded) return payloads;
        if (cut.kind == eWireFormat::Cut::Kind::frame)
            payloads.emplace_back(cut.payload.begin(), cut.payload.end());
        // A cut of no size would repeat forever, and one beyond the end would make subspan()
        // undefined, so both end the loop with a failure.
        if (cut.size == 0 || cut.size > bytes.size()) {
            ADD_FAILURE() << "a cut of " << cut.size << " bytes";
            return payloads;
        }
        bytes = bytes.subspan(cut.size);
    }
}

Bytes joined(std::initializer_list<Bytes> parts) {
    Bytes all;
    for (const Bytes& part : parts)
        all.insert(all.end(), part.begin(), part.end());
    return all;
}

} // namespace

TEST(WireFormat, AcknowledgesLookAsOnTheWire) {
    // Two start bytes, the type 5, the length 8 with its low byte first, the payload, two check
    // bytes and the end byte E7. The payload starts with the letters wtb, followed by the stage.
    const Bytes ready{0xA5, 0x5A, 0x05, 0x08, 0x00, 0x77, 0x74, 0x62,
                      0x00, 0x00, 0x00, 0x00, 0x00, 0xAE, 0x25, 0xE7};
    // The last two bytes of the payload, 77 89, are the check of the block below with its low byte
    // first: 0x8977.
    const Bytes done{0xA5, 0x5A, 0x05, 0x08, 0x00, 0x77, 0x74, 0x62,
                     0x01, 0x00, 0x00, 0x77, 0x89, 0x90, 0x1E, 0xE7};
    const Bytes block{0x64, 0x00, 0x04, 0x00, 0x01, 0x02, 0x03, 0x04};

    EXPECT_EQ(eWireFormat::encodeFrame(FrameType::acknowledge,
                                       eWireFormat::encodeAck("wtb", AckStage::ready, AckStatus::accepted)),
              ready);
    EXPECT_EQ(eWireFormat::encodeFrame(
                  FrameType::acknowledge,
                  eWireFormat::encodeAck("wtb", AckStage::done, AckStatus::accepted, crc16Ccitt(block))),
              done);

    const eWireFormat::Cut cut = eWireFormat::nextFrame(done);
    ASSERT_EQ(cut.kind, eWireFormat::Cut::Kind::frame);
    const auto ack = eWireFormat::decodeAck(cut.payload);
    ASSERT_TRUE(ack);
    EXPECT_TRUE(ack->isFor("wtb"));
    EXPECT_EQ(ack->stage, AckStage::done);
    EXPECT_EQ(ack->check, 0x8977);
}

TEST(WireFormat, GoodFramesSurviveWhateverStandsBeforeThem) {
    const Bytes payload{0xA5, 0x5A, 0xE7, 0xA5, 0x5A}; // looks like frames, but is data
    const Bytes good = eWireFormat::encodeFrame(FrameType::live, payload);
    // Leaves out the second byte of the payload. The length still counts it, so the damaged frame
    // reaches into the first byte of the good one, and the search has to resume inside it.
    const Bytes shortened =
        joined({Bytes(good.begin(), good.begin() + 6), Bytes(good.begin() + 7, good.end())});
    Bytes flipped = good;
    flipped[7] ^= 0x10;

    const std::pair<const char*, Bytes> before[] = {
        {"nothing", {}},
        {"noise", {0x00, 0xA5, 0x11, 0xE7}},
        {"a first start byte", {0xA5}},
        {"a frame that lost a byte", shortened},
        {"a frame with a changed bit", flipped},
        {"an unknown type", {0xA5, 0x5A, 0x0A, 0x01, 0x00}},
        {"a length that its type cannot have", {0xA5, 0x5A, 0x05, 0x09, 0x00}},
    };
    for (const auto& [name, bytes] : before)
        EXPECT_THAT(cutAll(joined({bytes, good})), ElementsAre(payload)) << name;
}

TEST(WireFormat, AFrameWaitsForItsLastByte) {
    const Bytes frame = eWireFormat::encodeFrame(FrameType::variables, Bytes(300, 0xA5));
    for (std::size_t size = 0; size < frame.size(); ++size) {
        const auto cut = eWireFormat::nextFrame(std::span(frame).first(size));
        ASSERT_EQ(cut.kind, eWireFormat::Cut::Kind::moreNeeded) << size;
        // The type stands in the header of 5 bytes, so it is known as soon as these are there,
        // long before the frame is complete.
        ASSERT_EQ(cut.type, size < 5 ? FrameType::none : FrameType::variables) << size;
    }
}

TEST(FrameCutter, RandomBytesNeverHideTheFramesBetweenThem) {
    std::mt19937 random(20);
    const Bytes payload(452, 0x5A);
    const Bytes good = eWireFormat::encodeFrame(FrameType::live, payload);
    FrameCutter cutter;
    int found = 0;
    // Takes out all frames that are ready. One may be held back while a false start in the noise
    // before it waits for its promised length, so the count is only compared at the end.
    const auto receive = [&](const Bytes& bytes) {
        cutter.add(bytes);
        while (const auto frame = cutter.next()) {
            ASSERT_TRUE(std::ranges::equal(frame->payload, payload));
            ++found;
        }
    };
    constexpr int rounds = 5000;
    for (int round = 0; round < rounds; ++round) {
        Bytes noise(2000);
        // The generator goes in by reference. A copy would leave the original where it was, and
        // all rounds would get the same noise.
        std::ranges::generate(noise, std::ref(random));
        receive(noise);
        receive(good);
    }
    // What looks like the start of a long frame at the end is given up after a pause on the line.
    cutter.giveUpIncoming();
    // Adds nothing, but fetches the frames that were waiting behind the false start.
    receive({});
    EXPECT_EQ(found, rounds);
}

TEST(WireFormat, BlocksTellTheirSize) {
    const EcuCommand* write = eWireFormat::findCommand("wvr");
    ASSERT_TRUE(write);
    // The size stands in bytes 2 and 3, low byte first, so three bytes cannot tell it yet. With
    // the fourth it is 0x104 bytes of data after 4 of header.
    EXPECT_EQ(eWireFormat::blockSize(*write, Bytes{0x64, 0x00, 0x04}), std::nullopt);
    EXPECT_EQ(eWireFormat::blockSize(*write, Bytes{0x64, 0x00, 0x04, 0x01}), 4u + 0x104u);
    // These commands have a fixed size, which is known before the first byte.
    EXPECT_EQ(eWireFormat::blockSize(*eWireFormat::findCommand("wep"), {}), 33u);
    EXPECT_EQ(eWireFormat::blockSize(*eWireFormat::findCommand("mkp"), {}), 0u);
    EXPECT_EQ(eWireFormat::findCommand("xyz"), nullptr);
}

TEST(FirmwareInfo, RecordsAreReadBackAndBadOnesRefused) {
    eFirmwareInfo info;
    info.version = 3075;
    info.edition = 1;
    info.boardRevision = 'D';
    info.flags = eFirmwareInfo::passwordSet | eFirmwareInfo::locked;
    info.deviceId = {1, 2, 3};
    info.variablesSize = 4096;
    info.tablesSize = 16384;
    const auto record = info.encode();
    const auto read = eFirmwareInfo::decode(record);
    ASSERT_TRUE(read);
    // Comparing the encoded bytes covers all fields that the record carries.
    EXPECT_EQ(read->encode(), record);
    EXPECT_TRUE(read->has(eFirmwareInfo::locked));

    auto unknownEdition = record;
    unknownEdition[3] = 2;
    auto hugeTables = record;
    hugeTables[25] = 0x41;
    // One changed byte is enough to have a record refused, and so is a record cut to 31 bytes.
    EXPECT_FALSE(eFirmwareInfo::decode(unknownEdition));
    EXPECT_FALSE(eFirmwareInfo::decode(hugeTables));
    EXPECT_FALSE(eFirmwareInfo::decode(std::span(record).first(31)));
}
