#pragma once

#include <wx/string.h>

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

class EcuLine;
struct eFirmwareInfo;

/// What has to reach an ECU although the link to it broke: the requests that stop moving parts, and values
/// that must not stay as they are. They go out first when that same ECU answers again, before anything else
/// happens with it.
///
/// An ECU is known by its identity (`ecuIdentity`): converters of one make may all bear the same number.
/// One without an identity is owed nothing, since its debt could hit another.
class OwedRequests {
public:
    /// `ecu` is the identity of the one that it is meant for. With the offset of a variable, `onlyWhileSet`,
    /// the debt is settled when the ECU holds 0 there: it was reset, or another computer has set it up.
    void add(const wxString& ecu, int firmwareVersion, std::string_view letters,
             std::vector<std::uint8_t> block, std::optional<int> onlyWhileSet = std::nullopt);

    /// Sends what this ECU is owed, in order. False when a request was not confirmed: it stays owed with
    /// those behind it, and the caller tries again soon.
    ///
    /// What the ECU refuses is settled: it has locked itself by a reset, which has stopped everything. So has
    /// a change of its firmware.
    bool deliver(EcuLine& line, const eFirmwareInfo& ecu);

private:
    struct Request {
        wxString ecu;
        int firmwareVersion;
        std::string_view letters;
        std::vector<std::uint8_t> block;
        std::optional<int> onlyWhileSet;
    };
    bool dropSettled(EcuLine& line, const wxString& identity);

    std::vector<Request> m_requests;
};
