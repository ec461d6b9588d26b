#pragma once

#include "Application/memoryMap/ecuWriter.h"
#include "Core/link/firmwareInfo.h"
#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

class eCommThread;
class EcuRequests;
class eMemoryMap;
struct eConverterInfo;

/// What the status bar says about the link.
enum class LinkState { offline, connecting, connected, logging, makingPermanent };

/// The key that an ECU compares with the one in its password page.
using DeviceKey = std::array<std::uint8_t, 16>;

/// The link to the one ECU: every read, write and command goes through here.
///
/// All requests run on the GUI thread and return when the ECU has answered, usually within milliseconds.
/// True means that the ECU confirmed it, never just that bytes were sent. False: not connected, locked,
/// another request is running, refused, or no answer; the reason stands in the status log.
///
/// A write that was lost on its way may have changed other bytes than meant. The link remembers it
/// (`imagesInDoubt`); the connection's next tick compares both sides and repairs the ECU, or ends the
/// connection so that the user is asked which side is right.
class eCommunication : public EcuWriter {
public:
    /// Works on the main memory map's images.
    explicit eCommunication(eMemoryMap& map);
    ~eCommunication() override;

    // --- what is known about the link

    bool isConnected() const override { return m_connected; } ///< identified, and the link is up
    LinkState state() const;
    bool isLoggingMode() const { return m_loggingMode; } ///< read-only: the device password was not given
    bool isUnlocked() const { return m_unlocked; }       ///< the device password was accepted
    bool isLocked() const { return m_loggingMode || m_firmware.has(eFirmwareInfo::locked); }
    bool isBusy() const { return m_busy; } ///< a request is running
    bool imagesInDoubt() const { return m_imagesInDoubt; }

    /// The record last read; it outlives the connection. All zeros before any ECU has answered.
    const eFirmwareInfo& firmware() const { return m_firmware; }

    /// While one lives the connection does nothing by itself; requests still work. For modal work that
    /// replaces the project.
    class Pause {
    public:
        explicit Pause(eCommunication& link) : m_link(link) { ++m_link.m_pauses; }
        ~Pause() { --m_link.m_pauses; }
        Pause(const Pause&) = delete;
        Pause& operator=(const Pause&) = delete;

    private:
        eCommunication& m_link;
    };
    bool isPaused() const { return m_pauses > 0; }

    /// Set for the whole firmware upgrade.
    bool isUpgradeRunning() const { return m_upgradeRunning; }
    void setUpgradeRunning(bool running) { m_upgradeRunning = running; }

    // --- the images

    /// Sends a range of the live image; it is cut to the part in use.
    bool writeVariables(int byteOffset, int byteCount) override;
    bool writeTables(int byteOffset, int byteCount) override;
    bool writeInitMask(std::uint32_t mask) override;

    /// Stores the raw value and sends it when an ECU is connected. False: no such variable, or not confirmed.
    bool setVariableAndSend(const wxString& name, int rawValue);

    /// Read the whole image into the map's copy of the ECU.
    bool receiveVariables();
    bool receiveTables();

    /// Makes sure that both sides hold the same, writing to the ECU where they differ.
    bool verifyImages();

    // --- EEPROM pages of 32 bytes, unlocking

    std::optional<std::vector<std::uint8_t>> readEepromPages(int first, int count);
    bool writeEepromPage(int page, std::span<const std::uint8_t> bytes);

    /// Sets the device password, or removes it. The ECU stays open until its next reset.
    bool writePasswordPage(const DeviceKey& key);
    bool clearPasswordPage();

    enum class Unlocking { unlocked, wrongKey, noAnswer };
    Unlocking unlock(const DeviceKey& key);

    // --- commands

    /// The first 32 bytes of the ECU's logbook.
    std::optional<std::array<std::uint8_t, 32>> receiveLogbook();
    bool resetLogbook();
    bool clearErrorCodes();
    bool killEngine();
    bool calibrateWbo(); ///< also in Logging mode
    bool sendClock();    ///< also in Logging mode
    bool sendOutputTest(int output, int value, int milliseconds1, int milliseconds2);
    bool sendActuatorTest(int a, int b, int c, int d);
    bool startScope();
    std::optional<std::vector<std::uint8_t>> receiveScope(); ///< the capture record

    /// Restarts the ECU with the images of its flash; the connection is then made anew.
    bool resetEcu();

    /// Gives the connection up; it is made anew at once.
    void disconnect() { m_connected = false; }

private:
    eMemoryMap& m_map;
    eFirmwareInfo m_firmware;
    bool m_connected = false;
    bool m_loggingMode = false;
    bool m_unlocked = false;
    bool m_busy = false;
    bool m_imagesInDoubt = false;
    bool m_upgradeRunning = false;
    int m_pauses = 0;
};

/// The program's one link.
inline eCommunication& communication() {
    return ProgramObject<eCommunication>::get();
}
