#pragma once

#include "Application/liveData/logFrame.h"
#include "Application/memoryMap/ecuWriter.h"
#include "Core/link/firmwareInfo.h"
#include "Core/link/owedRequests.h"
#include "Core/link/wireFormat.h"
#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

#include <array>
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

class EcuLine;
class eMemoryMap;
struct EcuReply;

/// What the status bar says about the link.
enum class LinkState { offline, connecting, connected, logging };

/// The link to the one ECU: every read, write and command goes through here.
///
/// All requests run on the GUI thread and return when the ECU has answered, usually within milliseconds.
/// True means that the ECU confirmed it, never just that bytes were sent. False: not connected, locked,
/// refused or no answer; the reason stands in the status log.
///
/// After a write that was not confirmed, or that got damaged on its way, the ECU may hold other values than
/// the client. The link remembers it (`imagesInDoubt`); the connection's next tick compares both sides and
/// repairs the ECU, or ends the connection, so that the user is asked which side is right.
class eCommunication : public EcuWriter {
public:
    /// Works on the main memory map's images. `customMarker` is the byte by which the firmware knows custom
    /// commands.
    explicit eCommunication(eMemoryMap& map, std::uint8_t customMarker = customCommandMarkerDefault);
    ~eCommunication() override;

    // What is known about the link

    bool isConnected() const { return m_connected; } ///< identified, read, and the link is up
    LinkState state() const;
    /// Only live data come: the device password was not given. The open project has nothing to do with this
    /// ECU then.
    bool isLoggingMode() const { return m_loggingMode; }
    bool runsProject() const override { return m_connected && !m_loggingMode; }
    bool isLocked() const; ///< the connected ECU takes no changes
    bool imagesInDoubt() const { return m_imagesInDoubt; }

    /// The record last read; it outlives the connection. All zeros before any ECU has answered.
    const eFirmwareInfo& firmware() const { return m_firmware; }
    /// As the client before has read it.
    void recallFirmware(const eFirmwareInfo& ecu) { m_firmware = ecu; }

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

    // The images

    /// Sends a range of the live image, cut to the part in use.
    bool writeVariables(int byteOffset, int byteCount) override;
    bool writeTables(int byteOffset, int byteCount) override;
    /// A mask that fails stays pending: it goes with the next one, or by `repeatInitMasks`, also after a new
    /// connection. Until then the ECU holds settings that it does not apply.
    bool writeInitMask(std::uint32_t mask) override;
    void repeatInitMasks();
    static constexpr std::uint32_t allInitMasks = 0xFFFF;

    /// Sends both images and lets the ECU apply them. `progress` hears of the three steps, from 1 on.
    bool writeImages(const std::function<void(int step)>& progress = [](int) {});
    /// Reads both images into the map's copies of the ECU.
    bool receiveImages();
    /// Makes sure that the ECU holds what the client shows, by writing where it does not.
    bool verifyImages();

    // EEPROM pages of 32 bytes

    /// The bytes of all pages asked for, or nothing at all.
    std::optional<std::vector<std::uint8_t>> readEepromPages(int first, int count);
    /// A page number that is damaged on its way makes the ECU overwrite another page. That one is restored.
    bool writeEepromPage(int page, std::span<const std::uint8_t> bytes);
    /// True, once, after it could not be: the user has to hear of it.
    bool takeEepromDamage() { return std::exchange(m_eepromDamaged, false); }

    enum class PasswordChange { made, refused, uncertain };
    /// Sets the device password by its 16-byte key (`hexToKeyBytes`); an empty key removes it. The ECU stays
    /// open until its next reset.
    PasswordChange writePasswordPage(std::span<const std::uint8_t> key);

    enum class Unlocking { unlocked, wrongKey, noAnswer };
    Unlocking unlock(std::span<const std::uint8_t> key);

    // Commands

    /// Copies the ECU's images to its flash, and notes the date there. `makeMapsPermanent` does the rest.
    /// True only when the ECU still holds the client's images afterwards: one that has reset meanwhile stores
    /// its old ones, and says that all is well.
    bool storeInFlash();
    /// The ECU's logbook record.
    std::optional<std::array<std::uint8_t, 32>> receiveLogbook();
    bool resetLogbook();
    bool clearErrorCodes();
    bool killEngine();
    bool calibrateWbo();                                              ///< also in Logging mode
    bool sendClock();                                                 ///< also in Logging mode
    bool sendOutputTest(int output, int value, int time1, int time2); ///< times in ms
    bool sendActuatorTest(int a, int b, int c, int d);
    bool startScope();
    /// The capture record.
    std::optional<std::vector<std::uint8_t>> receiveScope();
    /// Restarts the ECU with the images of its flash; the connection is then made anew.
    bool resetEcu();

    /// A live frame that is newer than this call, also during a `Pause`; nothing when none comes in a second.
    std::optional<eLogFrame> awaitLiveFrame();

    // What must not get lost, see `OwedRequests`. Owing anything ends the connection.

    /// Owed when the ECU does not confirm them.
    void stopOutputTest();
    void stopActuatorTest();
    /// A short range of the live image, as it is now.
    void oweVariables(int byteOffset, int byteCount);
    void oweTables(int byteOffset, int byteCount);
    void oweInitMask(std::uint32_t mask);
    OwedRequests& owed() { return m_owed; }

    // For the connection, and for what goes on without one

    /// Takes over the line to an ECU whose record was read: requests work, windows still write nothing.
    void attach(std::unique_ptr<EcuLine> line, const eFirmwareInfo& ecu);
    void setConnected(bool loggingMode);
    /// Gives the connection up; the next tick makes it anew.
    void disconnect() { m_connected = false; }
    /// Closes the port.
    void detach();
    EcuLine* line() { return m_line.get(); }
    bool receiveFirmware();

private:
    bool mayChange() const { return m_connected && !isLocked(); }
    static constexpr int defaultAttempts = 3;
    EcuReply exchange(std::string_view letters, std::span<const std::uint8_t> block = {},
                      int attempts = defaultAttempts);
    bool writeRange(std::string_view letters, std::span<const std::uint8_t> image, int offset, int count);
    bool receiveImage(std::string_view letters, std::span<std::uint8_t> copy);
    bool holdsImages();
    EcuReply writePage(int page, std::span<const std::uint8_t> bytes);
    EcuReply sendPage(int page, std::span<const std::uint8_t> bytes);
    bool repairEeprom(int writtenPage, std::span<const std::uint8_t> written);
    bool sendCustom(CustomCode code, std::span<const std::uint8_t> parameters);
    std::vector<std::uint8_t> customBlock(CustomCode code, std::span<const std::uint8_t> parameters) const;
    void sendStop(CustomCode code, std::span<const std::uint8_t> parameters);
    void owe(std::string_view letters, std::vector<std::uint8_t> block);

    eMemoryMap& m_map;
    std::uint8_t m_customMarker;
    std::unique_ptr<EcuLine> m_line;
    eFirmwareInfo m_firmware;
    bool m_connected = false;
    bool m_loggingMode = false;
    bool m_imagesInDoubt = false;
    std::uint32_t m_pendingInitMasks = 0;
    std::chrono::steady_clock::time_point m_lastInitMask;
    std::vector<std::uint8_t> m_eeprom; ///< as the ECU should have it; read before the first write
    bool m_eepromDamaged = false;
    bool m_upgradeRunning = false;
    int m_pauses = 0;
    OwedRequests m_owed;
};

/// What the ECU is sent for an output test. Old firmware takes 8-bit values, newer one wants times in quarter
/// milliseconds.
std::array<std::uint8_t, 7> outputTestParameters(int firmwareVersion, int output, int value, int time1,
                                                 int time2);

/// The program's one link.
inline eCommunication& communication() {
    return ProgramObject<eCommunication>::get();
}
