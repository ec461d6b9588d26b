#include "Core/link/connection.h"

#include "Application/tables/fuelSettings.h"
#include "Core/link/commThread.h"
#include "Core/link/ecuLine.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/helpers/trace.h"
#include "Foundation/texts/textNames.h"

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

namespace {

constexpr auto whileConnected = 15ms; ///< live frames come every 40 ms, and are to be seen one by one
constexpr auto afterEnd = 200ms;
constexpr int failuresToTell = 3;
constexpr auto afterManyFailures = 5s;

constexpr auto longestSilence = 2s;
constexpr int silentTicks = longestSilence / whileConnected;

} // namespace

Connection::Connection(const ConnectionParts& parts, const wxString& wantedPorts)
    : m_parts(parts), m_search(wantedPorts) {}

Connection::~Connection() {
    closeLink();
}

wxString Connection::problem() const {
    if (m_parts.link.isEngineInSight()) return {};
    return m_failures >= failuresToTell ? localizedText(Text::ecuBreaksOff) : m_search.portProblem();
}

Connection::Milliseconds Connection::tick() {
    if (m_parts.link.holdsFrames()) return whileConnected;
    m_inTick = true;
    const Milliseconds pause = m_parts.link.isUpgradeRunning() ? followEngine() : step();
    m_parts.host.ticked();
    m_inTick = false;
    return pause;
}

/// Whoever replaces the firmware keeps the line, and hears by himself when it is lost.
Connection::Milliseconds Connection::followEngine() {
    if (m_parts.link.isEngineInSight()) takeLiveFrames();
    return whileConnected;
}

Connection::Milliseconds Connection::step() {
    eCommunication& link = m_parts.link;
    if (!link.isPaused() && link.eeprom().takeDamage()) m_parts.host.warn(localizedText(Text::eepromDamaged));
    if (!link.line()) {
        m_meeting.reset();
        const Milliseconds pause = m_search.step();
        const Milliseconds next = m_search.found() ? begin() : pause;
        m_hasLooked |= !m_search.isAsking() && !link.line();
        return next;
    }
    if (!isLinkAlive()) return endConnection();
    if (link.isEngineInSight()) takeLiveFrames();
    if (m_meeting) return meet();
    m_hasLooked = true;
    if (link.isPaused()) return whileConnected;
    if (link.imagesInDoubt()) link.verifyImages();
    link.repeatInitMasks();
    return whileConnected;
}

Connection::Milliseconds Connection::begin() {
    // What moves comes to rest first, whatever the user is asked or doing.
    if (!m_parts.link.owed().deliver(m_search.line(), *m_search.found())) return EcuSearch::afterFailure;
    const eFirmwareInfo ecu = *m_search.found();
    m_parts.link.attach(m_search.takeLine(), ecu);
    expectLiveFrames();
    m_meeting.emplace(m_parts);
    m_parts.host.linkChanged();
    return meet();
}

Connection::Milliseconds Connection::meet() {
    using enum Meeting::Step;
    const Meeting::Step step = m_meeting->advance();
    m_hasLooked |= m_meeting->watching() != Text::none;
    if (step == done || step == underWay) return whileConnected;
    m_meeting.reset();
    m_failures = step == failed ? m_failures + 1 : 0;
    if (step != connected) closeLink();
    if (step == refused) m_search.leaveAlone(localizedText(Text::ecuCannotBeServed));
    expectLiveFrames();
    m_parts.host.linkChanged();
    if (step == connected) return whileConnected;
    return m_failures < failuresToTell ? EcuSearch::afterFailure : afterManyFailures;
}

void Connection::expectLiveFrames() {
    m_liveFrames = m_ticksWithoutFrame = 0;
    m_lastFrame = Clock::now();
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
    const bool silent = ++m_ticksWithoutFrame > silentTicks && Clock::now() - m_lastFrame > longestSilence &&
                        !m_parts.link.firmware().has(eFirmwareInfo::bootloaderOnly);
    return (m_meeting || m_parts.link.isEngineInSight()) && !worker.isGone() && !silent;
}

Connection::Milliseconds Connection::endConnection() {
    m_meeting.reset();
    // An ECU that was reset still answers: half of a value would meet the other half from its flash.
    m_parts.link.disconnect();
    closeLink();
    m_parts.host.linkChanged();
    return afterEnd;
}

void Connection::takeLiveFrames() {
    const std::vector<eLogFrame> frames = m_parts.link.line()->worker().takeLiveFrames();
    if (!frames.empty()) m_parts.recorder.add(frames, fuelScaleOfEcu());
}

/// Edits that it has not confirmed do not count, nor those that stay in the client.
FuelScale Connection::fuelScaleOfEcu() const {
    if (m_meeting) return m_meeting->fuelScale();
    const eMemoryMap& map = m_parts.map;
    return m_parts.link.runsProject() ? fuelScaleOf(map, map.ecuVariables, map.ecuTables) : FuelScale();
}

void Connection::closeLink() {
    if (!m_parts.link.line()) return;
    takeLiveFrames();
    const auto counters = m_parts.link.line()->worker().counters();
    printfToFile("ECU: connection ends; damaged frames %d, short live frames %d, lost live frames %d\n",
                 counters.badFrames, counters.shortLiveFrames, counters.lostLiveFrames);
    if (eILogProcessor* const processor = m_parts.recorder.processor()) processor->linkEnds();
    m_parts.recorder.endLiveLog();
    m_parts.link.detach();
}
