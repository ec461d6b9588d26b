#include "Core/link/owedRequests.h"

#include "Core/link/ecuLine.h"
#include "Core/link/firmwareInfo.h"

#include <algorithm>

void OwedRequests::add(const wxString& ecu, int firmwareVersion, std::string_view letters,
                       std::vector<std::uint8_t> block) {
    if (!ecu.empty()) m_requests.push_back({ecu, firmwareVersion, letters, std::move(block)});
}

bool OwedRequests::deliver(EcuLine& line, const eFirmwareInfo& ecu) {
    const wxString identity = line.identityOf(ecu);
    const auto isForIt = [&identity](const Request& request) { return request.ecu == identity; };
    for (auto next = m_requests.begin();
         (next = std::find_if(next, m_requests.end(), isForIt)) != m_requests.end();
         next = m_requests.erase(next)) {
        if (next->firmwareVersion != ecu.version) continue;
        const EcuReply reply = line.exchange(next->letters, next->block, 1);
        if (!reply && reply.outcome != EcuReply::Outcome::refused) return false;
    }
    return true;
}
