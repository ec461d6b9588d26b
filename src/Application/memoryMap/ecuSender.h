#pragma once

#include "Application/memoryMap/memoryMapTable.h"
#include "Foundation/helpers/result.h"

#include <cstdint>
#include <functional>

class EcuWriter;
class eMemoryMap;

/// Sends what an edit changed in the main memory map to the ECU. Only `editMap` hands one out.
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

private:
    friend Result<void> editMap(eMemoryMap&, const std::optional<wxString>&,
                                const std::function<void(EcuSender&)>&);
    explicit EcuSender(const eMemoryMap& map);
    Result<void> result() const;

    template <typename Write>
    void send(const char* what, const Write& write);

    EcuWriter* m_ecu; ///< null without a connection
    bool m_sentAll = true;
};
