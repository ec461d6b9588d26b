#pragma once

#include "Application/liveData/logFrame.h"
#include "Application/memoryMap/ecuWriter.h"
#include "Core/link/ecuEeprom.h"
#include "Core/link/firmwareInfo.h"
#include "Core/link/owedRequests.h"
#include "Core/link/wireFormat.h"
#include "Foundation/helpers/programObject.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

class EcuLine;
class eMemoryMap;
struct EcuReply;

/// What the status bar says about the link.
enum class LinkState { offline, connecting, connected, logging };

/// The link to the one ECU: its state, and the way of every request. It also keeps the ECU's images in step
/// with the memory map; what else an ECU can do stands in ecuCommands.h and ecuEeprom.h.
///
/// All requests run on the GUI thread and return when the ECU has answered, usually within milliseconds.
/// True means that the ECU confirmed it, never just that bytes were sent. False: not connected, locked,
/// refused or no answer; the reason stands in the status log.
///
/// After a write that was not confirmed, or that got damaged on its way, the ECU may hold other values than
/// the client. The link remembers it (`imagesInDoubt`); the connection's next tick compares both sides and
/// repairs the ECU, or ends the connection, so that it is read anew.
class eCommunication : public EcuWriter {
public:
    /// Works on the main memory map's images. `customMarker` is the byte by which the firmware knows custom
    /// commands.
    explicit eCommunication(eMemoryMap& map, std::uint8_t customMarker = customCommandMarkerDefault);
    ~eCommunication() override;

    // What is known about the link

    bool isConnected() const { return m_access >= Access::logging; } ///< identified, read, and the link is up
    /// Live data come: also while the connection is not made yet, since it waits for the user.
    bool isEngineInSight() const { return m_access != Access::none; }
    bool isOnlyWatched() const { return isEngineInSight() && !isConnected(); } ///< edits stay in the client
    LinkState state() const;
    /// Only live data come: the device password was not given. The open project has nothing to do with this
    /// ECU then.
    bool isLoggingMode() const { return m_access == Access::logging; }
    bool runsProject() const override { return m_access == Access::whole; }
    std::optional<wxString> carInSight() const override {
        return isEngineInSight() ? std::optional(m_identity) : std::nullopt;
    }
    bool isEngineRunning() override;
    bool isLocked() const; ///< the connected ECU takes no changes
    bool mayChange() const { return isConnected() && !isLocked(); }
    bool imagesInDoubt() const { return m_imagesInDoubt; }
    std::uint8_t customMarker() const { return m_customMarker; }

    /// Of the ECU that was attached last: see `ecuIdentity`.
    const wxString& identity() const { return m_identity; }
    /// The record last read; it outlives the connection. All zeros before any ECU has answered.
    const eFirmwareInfo& firmware() const { return m_firmware; }

    /// While one lives the connection writes nothing by itself; requests still work. For modal work that
    /// replaces the project. The engine runs on behind its dialogs, so live frames go on as well, unless the
    /// work is on the stored frames. For an upgrade the line stays open, too, whatever becomes of the ECU.
    class Pause {
    public:
        enum class For { project, log, upgrade };
        explicit Pause(eCommunication& link, For work = For::project)
            : m_count(link.m_pauses[static_cast<int>(work)]) {
            ++m_count;
        }
        ~Pause() { --m_count; }
        Pause(const Pause&) = delete;
        Pause& operator=(const Pause&) = delete;

    private:
        int& m_count;
    };
    bool isPaused() const { return m_pauses != Pauses(); }
    bool holdsFrames() const { return isPausedFor(Pause::For::log); } ///< until the pause ends
    bool isUpgradeRunning() const { return isPausedFor(Pause::For::upgrade); }

    // Requests

    static constexpr int defaultAttempts = 3;
    /// Sends a command of the wire format's list, whatever state the link is in. Without any answer to all of
    /// the usual attempts the connection ends.
    EcuReply request(std::string_view letters, std::span<const std::uint8_t> block = {},
                     int attempts = defaultAttempts);
    /// Ends the connection, and sends this ECU the request as soon as it answers again: see `OwedRequests`.
    void owe(std::string_view letters, std::vector<std::uint8_t> block,
             std::optional<int> onlyWhileSet = std::nullopt);
    OwedRequests& owed() { return m_owed; }

    /// A live frame that is newer than this call, also during a `Pause`; nothing when none comes in a second.
    std::optional<eLogFrame> awaitLiveFrame();

    EcuEeprom& eeprom() { return m_eeprom; }

    // The images

    /// Sends a range of the live image, cut to the part in use.
    bool writeVariables(int byteOffset, int byteCount) override;
    bool writeTables(int byteOffset, int byteCount) override;
    /// A mask that fails stays pending: it goes with the next one, or by `repeatInitMasks`, also after a new
    /// connection. Until then the ECU holds settings that it does not apply.
    bool writeInitMask(std::uint32_t mask) override;
    void repeatInitMasks();

    /// Brings the ECU to another project, and lets it apply that. An engine that runs on most of it goes on:
    /// see `repairEcuImages`. Nothing is sent to one that runs on other hardware (runningEngine.h).
    /// `progress` hears of the three steps, from 1 on.
    bool writeImages(const std::function<void(int step)>& progress = [](int) {});
    /// Reads both images into the map's copies of the ECU.
    bool receiveImages();
    /// Makes sure that the ECU holds what the client shows. Only what differs is written and starts anew, so
    /// a damaged line costs a running engine nothing.
    bool verifyImages();
    /// Copies the ECU's images to its flash; `makeMapsPermanent` does the rest. True only when the ECU still
    /// holds the client's images afterwards: one that has reset meanwhile stores its old ones, and says that
    /// all is well.
    bool storeInFlash();

    // For the connection, and for what goes on without one

    /// Takes over the line to an ECU whose record was read: requests work, windows still write nothing.
    void attach(std::unique_ptr<EcuLine> line, const eFirmwareInfo& ecu);
    void setConnected(bool loggingMode);
    void setEngineInSight() { m_access = m_line ? std::max(m_access, Access::watching) : Access::none; }
    /// Gives the connection up; the next tick makes it anew.
    void disconnect() { m_access = Access::none; }
    /// Closes the port.
    void detach();
    EcuLine* line() { return m_line.get(); }
    bool receiveFirmware();

private:
    bool isPausedFor(Pause::For work) const { return m_pauses[static_cast<int>(work)] > 0; }
    bool writeRange(std::string_view letters, std::span<const std::uint8_t> image,
                    std::span<std::uint8_t> ecu, int offset, int count);
    bool receiveImage(std::string_view letters, std::span<std::uint8_t> copy);
    std::optional<bool> holdsImages();

    eMemoryMap& m_map;
    std::uint8_t m_customMarker;
    std::unique_ptr<EcuLine> m_line;
    eFirmwareInfo m_firmware;
    wxString m_identity;
    /// How far the ECU lets the client in.
    enum class Access { none, watching, logging, whole };
    Access m_access = Access::none;
    bool m_imagesInDoubt = false;
    std::uint32_t m_pendingInitMasks = 0;
    std::chrono::steady_clock::time_point m_lastInitMask;
    using Pauses = std::array<int, 3>;
    Pauses m_pauses{}; ///< for each kind of work
    EcuEeprom m_eeprom{*this};
    OwedRequests m_owed;
};

/// The program's one link.
inline eCommunication& communication() {
    return ProgramObject<eCommunication>::get();
}
