/*
 * Holds debts for several ECUs in one queue and pays those of the ECU that answers, oldest first.
 * Debts from another firmware version go unsent. The variables are asked for only when a
 * conditional debt comes to the front, and a request leaves the queue only after it was confirmed
 * or refused.
 */
#include "Core/link/owedRequests.h"

#include "Core/link/ecuLine.h"
#include "Core/link/firmwareInfo.h"

#include <algorithm>
#include <utility>

void OwedRequests::add(const wxString& ecu, int firmwareVersion, std::string_view letters,
                       std::vector<std::uint8_t> block, std::optional<int> onlyWhileSet) {
    if (!ecu.empty()) m_requests.push_back({ecu, firmwareVersion, letters, std::move(block), onlyWhileSet});
}

bool OwedRequests::deliver(EcuLine& line, const eFirmwareInfo& ecu) {
    const wxString identity = line.identityOf(ecu);
    std::erase_if(m_requests, [&](const Request& request) {
        return request.ecu == identity && request.firmwareVersion != ecu.version;
    });
    for (bool knowsVariables = false;;) {
        const auto next = std::ranges::find(m_requests, identity, &Request::ecu);
        if (next == m_requests.end()) return true;
        // The flag lets this question go out once per delivery. The search then starts afresh,
        // because the erasure may have removed `next`.
        if (next->onlyWhileSet && !std::exchange(knowsVariables, true)) {
            if (!dropSettled(line, identity)) return false;
            continue;
        }
        const EcuReply reply = line.exchange(next->letters, next->block, 1);
        if (!reply && reply.outcome != EcuReply::Outcome::refused) return false;
        m_requests.erase(next);
    }
}

/// False when the ECU did not tell what it holds.
bool OwedRequests::dropSettled(EcuLine& line, const wxString& identity) {
    const EcuReply variables = line.exchange("gvr");
    if (!variables && variables.outcome != EcuReply::Outcome::refused) return false;
    std::erase_if(m_requests, [&](const Request& request) {
        // With a 40-byte answer, offset 40 counts as settled, and the second test is not reached,
        // which would read past the end.
        return request.ecu == identity && request.onlyWhileSet &&
               (*request.onlyWhileSet >= std::ssize(variables.payload) ||
                variables.payload[*request.onlyWhileSet] == 0);
    });
    return true;
}
