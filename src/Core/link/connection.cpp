#include "Core/link/connection.h"

#include "Application/memoryMap/memoryMap.h"
#include "Core/converter/converterList.h"
#include "Core/link/commThread.h"
#include "Core/link/ecuLine.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/helpers/runMode.h"
#include "Foundation/helpers/trace.h"

#include <wx/log.h>

#include <algorithm>

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

namespace {

constexpr auto whileConnected = 50ms;
constexpr auto whileAsking = 100ms;
constexpr auto whileUserIsBusy = 200ms;
constexpr auto afterEnd = 200ms;
constexpr auto whileSearching = 500ms;
constexpr auto afterFailure = 1000ms;

constexpr auto answerTime = 500ms;
constexpr int questionsAtOwnSpeed = 3;
constexpr int questionsInAll = 5;
constexpr auto longestSilence = 2s;
constexpr int silentTicks = longestSilence / whileConnected;
constexpr int maxFailures = 3;

std::pair<int, int> checksumsOf(const eMemoryMap& map) {
    return {map.variablesChecksum(), map.tablesChecksum()};
}

Edition otherEdition() {
    return isVetrano() ? Edition::nerox : Edition::vetrano;
}

} // namespace

Connection::Connection(const ConnectionParts& parts, const wxString& wantedPorts)
    : m_parts(parts), m_wantedPorts(wantedPorts) {}

Connection::~Connection() {
    closeLink();
}

Connection::Milliseconds Connection::tick() {
    if (m_inTick || m_parts.link.isPaused() || m_parts.link.isUpgradeRunning()) return whileConnected;
    m_inTick = true;
    const Milliseconds pause = step();
    m_parts.host.ticked();
    m_inTick = false;
    return pause;
}

Connection::Milliseconds Connection::step() {
    if (m_parts.link.line()) return isLinkAlive() ? stayConnected() : endConnection();
    if (!m_candidate) return search();
    if (m_candidate->worker().isGone()) {
        m_candidate.reset();
        return afterFailure;
    }
    return m_identified ? getInStep() : identify();
}

Connection::Milliseconds Connection::search() {
    std::vector<eConverterInfo> ports = findConverters(m_wantedPorts);
    std::erase_if(m_leftAlone, [&ports](const wxString& path) {
        return std::ranges::find(ports, path, &eConverterInfo::path) == ports.end();
    });
    std::erase_if(ports, [this](const eConverterInfo& port) { return m_leftAlone.contains(port.path); });
    if (ports.empty()) return whileSearching;

    auto next = std::ranges::find(ports, m_lastPort, &eConverterInfo::path);
    if (next == ports.end() || ++next == ports.end()) next = ports.begin();
    m_lastPort = next->path;

    auto port = std::make_unique<eSerialConverter>();
    if (!port->open(*next, linkBaudRate(runMode().edition))) {
        reportPort(port->lastError());
        return afterFailure;
    }
    m_portProblem.clear();
    m_candidate = std::make_unique<EcuLine>(std::move(port));
    m_identified.reset();
    m_questions = m_strangeAnswers = 0;
    return identify();
}

void Connection::reportPort(const wxString& problem) {
    m_portProblem = problem;
    if (m_reportedProblems.insert(problem).second) wxLogStatus("%s", problem);
}

Connection::Milliseconds Connection::identify() {
    if (m_questions > 0) {
        m_identified = eFirmwareInfo::decode(m_candidate->lookForReply("gfv").payload);
        if (m_identified) return getInStep();
        if (Clock::now() - m_lastQuestion < answerTime) return whileAsking;
        const auto heard = m_candidate->worker().counters();
        if (heard.anyBytes && heard.goodFrames == 0) ++m_strangeAnswers;
    }
    if (m_questions == questionsInAll) {
        // An ECU without power is silent, one that is being switched on answers in the end. Whoever answers
        // every question in another language is none, and is not asked again.
        if (m_strangeAnswers == questionsInAll) {
            m_leftAlone.insert(m_lastPort);
            reportPort(m_lastPort + ": what answers there is no ECU. Unplug it to have it tried again.");
        }
        m_candidate.reset();
        return afterFailure;
    }
    if (m_questions == questionsAtOwnSpeed) m_candidate->port().setBaudRate(linkBaudRate(otherEdition()));
    m_candidate->ask("gfv");
    ++m_questions;
    m_lastQuestion = Clock::now();
    return whileAsking;
}

Connection::Milliseconds Connection::getInStep() {
    if (m_parts.host.isUserBusy()) return whileUserIsBusy;
    m_parts.link.attach(std::move(m_candidate), *m_identified);
    m_parts.host.linkChanged();

    const SyncResult result = synchronise(m_parts, m_carried);
    m_failures = result == SyncResult::failed ? m_failures + 1 : 0;
    if (result == SyncResult::refused || m_failures == maxFailures) {
        m_leftAlone.insert(m_lastPort);
        m_failures = 0;
    }
    if (result != SyncResult::connected) {
        m_parts.link.detach();
        putProjectBack();
    }
    m_valuesAtStart = checksumsOf(m_parts.map);
    m_liveFrames = m_ticksWithoutFrame = 0;
    m_lastFrame = Clock::now();
    m_parts.host.linkChanged();
    return result == SyncResult::connected ? whileConnected : afterFailure;
}

/// An ECU that has reset answers as before, with other values, but sends no live frames until it is asked
/// anew. It also leaves them out during requests, in which no tick comes: so both ticks and time have to
/// pass.
bool Connection::isLinkAlive() {
    const eCommThread& worker = m_parts.link.line()->worker();
    const int liveFrames = worker.counters().liveFrames;
    if (std::exchange(m_liveFrames, liveFrames) != liveFrames) {
        m_ticksWithoutFrame = 0;
        m_lastFrame = Clock::now();
    }
    const bool silent = ++m_ticksWithoutFrame > silentTicks && Clock::now() - m_lastFrame > longestSilence;
    return m_parts.link.isConnected() && !worker.isGone() && !silent;
}

Connection::Milliseconds Connection::stayConnected() {
    takeLiveFrames();
    if (m_parts.link.imagesInDoubt()) m_parts.link.verifyImages();
    return whileConnected;
}

Connection::Milliseconds Connection::endConnection() {
    closeLink();
    // While a locked ECU was connected the user may have opened another project.
    if (checksumsOf(m_parts.map) != m_valuesAtStart) m_carried.reset();
    putProjectBack();
    m_parts.host.linkChanged();
    return afterEnd;
}

void Connection::takeLiveFrames() {
    m_parts.recorder.add(m_parts.link.line()->worker().takeLiveFrames());
}

void Connection::closeLink() {
    if (!m_parts.link.line()) return;
    takeLiveFrames();
    const auto counters = m_parts.link.line()->worker().counters();
    printfToFile("ECU: connection ends; damaged frames %d, short live frames %d, lost live frames %d\n",
                 counters.badFrames, counters.shortLiveFrames, counters.lostLiveFrames);
    m_parts.recorder.endLiveLog();
    m_parts.link.detach();
}

void Connection::putProjectBack() {
    if (!m_carried) return;
    m_parts.host.setFirmwareVersion(m_carried->firmwareVersion());
    m_carried->putInto(m_parts.map);
    m_carried.reset();
}
