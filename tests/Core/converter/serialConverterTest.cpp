/*
 * Tests the serial port against a pseudo terminal that plays the ECU, and the search for
 * converters against a directory tree built like the kernel's. In the port tests one side writes
 * and the other reads, or one side goes away. The search tests need no device: they plug in
 * made-up ones as files and links, then ask for them by name.
 */
#include "Core/converter/serialConverter.h"

#include "Core/converter/converterList.h"
#include "Simulator/pseudoTerminal.h"
#include "support/common/tempFolder.h"

#include <gmock/gmock.h>

#include <filesystem>

using testing::ElementsAre;
using Bytes = std::vector<std::uint8_t>;

namespace {

class SerialConverterTest : public testing::Test {
protected:
    void SetUp() override { ASSERT_TRUE(ecu.open()); }

    PseudoTerminal ecu{wxString()};
    eSerialConverter port;
};

} // namespace

TEST_F(SerialConverterTest, BytesPassUnchangedAtASpeedWithoutAName) {
    ASSERT_TRUE(port.open({ecu.portName()}, 160000)) << port.lastError();
    // Asked at the far end, so a port that quietly falls back to a standard speed fails here.
    EXPECT_EQ(ecu.baudRate(), 160000);

    // Every value counts, because a terminal that is not in raw mode alters or swallows some, such
    // as 13 (carriage return), 3 (interrupt) and 17 and 19 (flow control).
    const Bytes everyByte = [] {
        Bytes bytes(256);
        for (int i = 0; i < 256; ++i)
            bytes[i] = i;
        return bytes;
    }();
    ASSERT_TRUE(port.write(everyByte));
    EXPECT_EQ(ecu.read(), everyByte);

    ecu.write(everyByte);
    ASSERT_TRUE(port.waitForBytes(1000));
    // More room than there are bytes: read returns what has arrived and does not wait for the
    // rest. It leaves the size of the buffer alone, hence the resize before comparing.
    Bytes received(1000);
    ASSERT_EQ(port.read(received), 256);
    received.resize(256);
    EXPECT_EQ(received, everyByte);
    EXPECT_EQ(port.read(received), 0) << "nothing is there, but the ECU is";
}

TEST_F(SerialConverterTest, APortBelongsToOneClient) {
    ASSERT_TRUE(port.open({ecu.portName()}, 160000));
    eSerialConverter other;
    EXPECT_FALSE(other.open({ecu.portName()}, 160000));
    EXPECT_TRUE(other.lastError().EndsWith("Another program uses it")) << other.lastError();
    // Closing gives up the claim, and an object whose open has failed can be used again.
    port.close();
    EXPECT_TRUE(other.open({ecu.portName()}, 160000));
}

TEST_F(SerialConverterTest, AnEcuThatIsUnpluggedIsNoticed) {
    ASSERT_TRUE(port.open({ecu.portName()}, 160000));
    ecu.close();
    port.waitForBytes(1000);
    Bytes buffer(10);
    // -1 means the device is gone, as opposed to 0 for no bytes yet.
    EXPECT_EQ(port.read(buffer), -1);
}

TEST(SerialConverter, OpensOnlyTerminals) {
    eSerialConverter port;
    // /dev/null opens like any file, so it takes a check for a terminal to refuse it.
    EXPECT_FALSE(port.open({"/dev/null"}, 160000));
    EXPECT_FALSE(port.isOpen());
}

TEST(ConverterList, NamesOnlyWhatTheUserWants) {
    // The kernel's list: an ECU, a foreign device with a serial number of another kind, a port without a
    // device.
    namespace fs = std::filesystem;
    const TempFolder folder;
    const fs::path root = folder.path("").utf8_string();
    // The link in tty leads to device/1.0/port, so the serial number lies two directories above
    // its target. The files end in a line break, which must not show up in the result.
    const auto plugIn = [&](const char* port, const char* device, const char* serial) {
        fs::create_directories(root / device / "1.0" / port);
        fs::create_directories(root / "tty" / port);
        fs::create_directory_symlink(root / device / "1.0" / port, root / "tty" / port / "device");
        folder.write(wxString(device) + "/idVendor", "0403\n");
        folder.write(wxString(device) + "/serial", serial);
        folder.write(wxString(device) + "/product", "Qor\n");
    };
    plugIn("ttyUSB1", "usb1", "12345670\n");
    plugIn("ttyUSB0", "usb0", "A50285BI\n");
    fs::create_directories(root / "tty" / "tty0");
    folder.write("ecu", "");
    // A link to itself: resolving it fails, and the search has to pass over it.
    fs::create_symlink("loop", root / "loop");
    const wxString ecu = folder.path("ecu");

    const auto find = [&](const wxString& wanted) {
        std::vector<eConverterInfo> found = findConverters(wanted, root / "tty");
        // The time differs with every run and would spoil the comparison of whole entries.
        for (eConverterInfo& port : found)
            port.pluggedAt = 0;
        return found;
    };
    const eConverterInfo usb{"/dev/ttyUSB1", "12345670", "Qor"};
    EXPECT_THAT(find(""), ElementsAre());
    EXPECT_THAT(find("usb"), ElementsAre(usb));
    // Names that lead nowhere are dropped, the rest keep the order asked for. The file named twice
    // appears once, with the serial number from its first mention.
    EXPECT_THAT(find("/missing," + folder.path("loop") + "," + ecu + "=12345670," + ecu + ",usb"),
                ElementsAre(eConverterInfo{ecu, "12345670", ""}, usb));
}
