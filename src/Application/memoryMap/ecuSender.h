#pragma once

#include "Application/memoryMap/memoryMapTable.h"
#include "Foundation/helpers/result.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <span>
#include <vector>

class EcuWriter;
class eMemoryMap;

/// Sends what an edit changed in the main memory map to the ECU. Only `editMap` hands one out.
///
/// The ECU hears of the edit when it is over and all of it is known, in the order of these calls: a running
/// engine does not take everything, and what it refuses is not half done.
///
/// Without a connection nothing is sent and all is well. A write that a connected ECU does not take is tried
/// once more; when that fails too, the screen and the ECU differ, and the result has the words for the user.
class EcuSender {
public:
    EcuSender(const EcuSender&) = delete;

    void sendVariable(const eMemoryMapEntry& variable);
    void sendVariableBytes(int byteOffset, int byteCount);
    void sendTable(const eMemoryMapTblEntry& table);
    void sendTableBytes(int byteOffset, int byteCount);
    /// Mask 0 asks for nothing and is not sent.
    void sendInitMask(std::uint32_t mask);
    /// The same when the edit is over, and the ECU has all that follows from it.
    void finishWithInitMask(std::uint32_t mask) { m_lastMask |= mask; }
    /// The same for all that differs from these images, but for what the edit has already started anew.
    void finishWithMasksSince(std::span<const std::uint8_t> variables, std::span<const std::uint8_t> tables);
    /// Brings an ECU that holds these images to the map's values: one range of each image, and then the init
    /// masks of what differs, so that nothing else starts anew. `reason` is for the status log.
    void sendDifferences(const char* reason, std::span<const std::uint8_t> variables,
                         std::span<const std::uint8_t> tables);

    /// For an edit whose caller sends the whole project. It still says here what it has written.
    void leaveToCaller() { m_ecu = nullptr; }
    /// Whether the edit has sent this variable or this whole table.
    bool hasSent(const eMemoryMapEntry& entry) const { return std::ranges::count(m_sent, &entry) > 0; }

private:
    friend Result<void> changeMap(eMemoryMap&, const std::function<void(EcuSender&)>&);
    friend Result<void> repairEcuImages(const eMemoryMap&, EcuWriter&);
    EcuSender(const eMemoryMap& map, EcuWriter* ecu);
    Result<void> finish();

    void sendChangedRanges(const char* reason, std::span<const std::uint8_t> variables,
                           std::span<const std::uint8_t> tables);
    void send(const char* what, std::function<bool()> write);

    const eMemoryMap& m_map;
    EcuWriter* m_ecu; ///< null without a connection
    std::vector<const eMemoryMapEntry*> m_sent;
    struct Write {
        const char* what;
        std::function<bool()> run;
    };
    std::vector<Write> m_writes;
    std::uint32_t m_sentMasks = 0;
    std::uint32_t m_lastMask = 0;
};

/// Brings an ECU that was just read (`ecuVariables`, `ecuTables`) to the map's values, as `sendDifferences`
/// does. One with another trigger runs another engine, though, and starts anew as a whole.
Result<void> repairEcuImages(const eMemoryMap& map, EcuWriter& ecu);
