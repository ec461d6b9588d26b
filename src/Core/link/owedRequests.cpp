#include "Core/link/owedRequests.h"

#include "Core/converter/serialConverter.h"
#include "Core/link/ecuLine.h"

void OwedRequests::add(EcuLine& line, int firmwareVersion, std::string_view letters,
                       std::vector<std::uint8_t> block) {
    m_requests.push_back({line.port().info().serial, firmwareVersion, letters, std::move(block)});
}

void OwedRequests::deliver(EcuLine& line, int firmwareVersion) {
    for (auto request = m_requests.begin(); request != m_requests.end();) {
        if (request->serial != line.port().info().serial || request->firmwareVersion != firmwareVersion) {
            ++request;
            continue;
        }
        const EcuReply reply = line.exchange(request->letters, request->block);
        if (!reply && reply.outcome != EcuReply::Outcome::refused) return;
        request = m_requests.erase(request);
    }
}
