#pragma once

#include <wx/string.h>

#include <cstdint>
#include <string_view>
#include <vector>

class EcuLine;

/// What has to reach an ECU although the link to it broke: the requests that stop moving parts, and the
/// outdated checksums of a failed "Make permanent". They go out first when that same ECU answers again,
/// before the user is asked anything.
class OwedRequests {
public:
    /// `line` leads to the ECU that they are meant for, which runs this firmware.
    void add(EcuLine& line, int firmwareVersion, std::string_view letters, std::vector<std::uint8_t> block);

    /// Sends what this ECU is owed, in order. What gets no answer stays owed. What it refuses does not: it
    /// has locked itself by a reset, which has stopped everything.
    void deliver(EcuLine& line, int firmwareVersion);

private:
    struct Request {
        wxString serial;
        int firmwareVersion;
        std::string_view letters;
        std::vector<std::uint8_t> block;
    };
    std::vector<Request> m_requests;
};
