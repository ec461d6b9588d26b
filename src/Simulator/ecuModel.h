#pragma once

#include "Core/link/firmwareInfo.h"
#include "Core/link/wireFormat.h"
#include "Simulator/bootloader.h"
#include "Simulator/ecuHardware.h"
#include "Simulator/ecuMemory.h"
#include "Simulator/faults.h"
#include "Simulator/outputLine.h"
#include "Simulator/simTime.h"

#include <map>
#include <span>
#include <string>

/// The ECU's side of the wire format: takes commands and data blocks, and answers as the firmware does, or as
/// the faults want it.
///
/// An ECU waits for three letters, or for a command's data block, or carries a command out. A block is
/// applied only when it came whole, after a moment of silence that drops whatever stands behind it. A reset
/// brings the images of the flash back into RAM and locks the ECU again, if it has a password. What follows
/// unknown letters is ignored until the line is silent: it may be a block that came too late.
class EcuModel {
public:
    struct Identity {
        eFirmwareInfo record;      ///< version, flags and sizes are filled in from the memory
        bool readOnly = false;     ///< locked, whatever key comes
        bool inBootloader = false; ///< starts there
        int speed = 1;             ///< live frames come so many times faster
    };

    EcuModel(const Identity& identity, EcuMemory& memory, EcuHardware& hardware, Faults& faults,
             OutputLine& line);

    void receive(std::span<const std::uint8_t> bytes, SimTime now);
    /// Whatever time brings: answers, live frames, blocks that did not come whole.
    void advance(SimTime now);

    void reset(SimTime now);

    /// How often each command came, for tests: "gfv=1 wvr=3".
    std::string statistics() const;
    const EcuMemory& memory() const { return m_memory; }

private:
    enum class State { letters, ignoring, block, settling, working };

    /// What a command does. A command that is answered by a data frame sends it itself when it is accepted.
    struct Action {
        std::string_view letters;
        bool refusedWhenLocked;
        std::chrono::milliseconds duration;
        AckStatus (EcuModel::*carryOut)();
    };
    static const Action actions[];

    bool isLocked() { return m_identity.readOnly || (m_memory.hasPassword() && !m_unlocked); }
    eFirmwareInfo firmwareRecord();

    void takeByte(std::uint8_t byte, SimTime now);
    void beginCommand(SimTime now);
    void beginWork(SimTime now);
    void finishCommand(SimTime now);
    void sendLiveFrames(SimTime now);
    /// The command is accepted, whether or not a fault keeps the answer back.
    AckStatus answer(FrameType type, std::span<const std::uint8_t> payload);
    void acknowledge(AckStage stage, AckStatus status, std::uint16_t check = 0);

    AckStatus sendFirmwareRecord();
    AckStatus sendVariables() { return answer(FrameType::variables, m_memory.variables()); }
    AckStatus sendTables() { return answer(FrameType::tables, m_memory.tables()); }
    AckStatus sendScope() { return answer(FrameType::scope, m_hardware.scopeCapture().bytes); }
    AckStatus sendLogbook() { return answer(FrameType::logbook, m_memory.logbook); }
    AckStatus sendChecksums();
    AckStatus sendEepromPages();
    AckStatus writeVariables() { return writeImage(m_memory.variables()); }
    AckStatus writeTables() { return writeImage(m_memory.tables()); }
    AckStatus writeImage(std::span<std::uint8_t> image);
    AckStatus accept() { return AckStatus::accepted; }
    AckStatus customCommand();
    AckStatus writeEepromPage();
    AckStatus unlock();
    AckStatus makePermanent();
    AckStatus resetLogbook();
    AckStatus clearErrorCodes();
    AckStatus startScope();
    AckStatus calibrateWideband();
    AckStatus killEngine();
    AckStatus resetAfterAnswer();
    AckStatus enterBootloader();
    AckStatus beginFirmware();
    AckStatus takeFirmwareBlock() { return m_bootloader.takeBlock(m_block); }
    AckStatus finishFirmware();
    AckStatus stored();

    Identity m_identity;
    EcuMemory& m_memory;
    EcuHardware& m_hardware;
    Faults& m_faults;
    OutputLine& m_line;
    Bootloader m_bootloader;

    bool m_inBootloader;
    bool m_unlocked = false;

    State m_state = State::letters;
    std::string m_letters;
    const EcuCommand* m_command = nullptr;
    const Action* m_action = nullptr;
    std::vector<std::uint8_t> m_block;
    SimTime m_now;      ///< of the call that runs
    SimTime m_lastByte; ///< since when the line from the client is silent
    SimTime m_workDone;
    SimTime m_awake; ///< before it the ECU is starting up and hears nothing

    enum class AfterAnswer { nothing, reset, resetIntoBootloader, startNewFirmware };
    AfterAnswer m_afterAnswer = AfterAnswer::nothing;

    bool m_live = false; ///< live frames go out
    SimDuration m_framePeriod;
    SimTime m_nextFrame;
    SimTime m_silentUntil;
    int m_stamp = 0;
    std::map<std::string, int, std::less<>> m_counts;
};
