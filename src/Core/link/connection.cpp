#include "Core/link/connection.h"

#include "Application/liveData/engineState.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/commThread.h"
#include "Core/link/ecuLine.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/helpers/trace.h"
#include "Foundation/texts/textNames.h"

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

namespace {

constexpr auto whileConnected = 15ms; ///< live frames come every 40 ms, and are to be seen one by one
constexpr auto whileUserIsBusy = 200ms;
constexpr auto afterEnd = 200ms;

constexpr auto longestSilence = 2s;
constexpr int silentTicks = longestSilence / whileConnected;
constexpr int maxFailures = 3;

} // namespace

Connection::Connection(const ConnectionParts& parts, const wxString& wantedPorts)
    : m_parts(parts), m_search(wantedPorts) {}

Connection::~Connection() {
    closeLink();
}

Connection::Milliseconds Connection::tick() {
    const bool isPaused = m_parts.link.isPaused();
    if (isPaused ? m_parts.link.holdsFrames() : m_inTick) return whileConnected;
    const bool isWithinTick = std::exchange(m_inTick, true);
    const bool onlyFollows = isWithinTick || (isPaused && m_parts.link.isEngineInSight());
    const Milliseconds pause = onlyFollows ? followEngine(isWithinTick) : step();
    m_parts.host.ticked();
    m_inTick = isWithinTick;
    return pause;
}

/// Behind modal work, and behind the connection's own questions: gauges and alarms go on, and tell when the
/// link is lost.
Connection::Milliseconds Connection::followEngine(bool isBehindQuestion) {
    if (!m_parts.link.isEngineInSight()) return whileConnected;
    takeLiveFrames();
    if (!isLinkAlive()) {
        m_parts.link.disconnect();
        m_parts.host.linkChanged();
        if (isBehindQuestion) m_parts.host.dropQuestion();
    }
    return whileConnected;
}

/// Nothing may be asked, written or replaced; the engine may be watched.
bool Connection::isUserBusy() const {
    return m_parts.link.isPaused() || m_parts.host.isUserBusy();
}

Connection::Milliseconds Connection::step() {
    if (!isUserBusy() && m_parts.link.eeprom().takeDamage())
        m_parts.host.warn(localizedText(Text::eepromDamaged));
    if (m_parts.link.line()) return isLinkAlive() ? stayConnected() : endConnection();
    const Milliseconds pause = m_search.step();
    const Milliseconds next = m_search.found() ? begin() : pause;
    m_hasLooked |= !m_search.isAsking();
    return next;
}

Connection::Milliseconds Connection::begin() {
    // What moves comes to rest first, whatever the user is asked or doing.
    if (!m_parts.link.owed().deliver(m_search.line(), *m_search.found())) return EcuSearch::afterFailure;
    const eFirmwareInfo ecu = *m_search.found();
    m_waitsForEngine = false;
    m_isWatching = isUserBusy();
    if (m_isWatching && !mayWatch(ecu)) return whileUserIsBusy;
    m_parts.link.attach(m_search.takeLine(), ecu);
    if (!m_isWatching) return getInStep();
    showEngine(m_parts);
    expectLiveFrames();
    return whileConnected;
}

/// A driver at full load presses no OK, and has to see his engine all the same. Only the ECU that was there
/// before shows it at once, and not while somebody types.
bool Connection::mayWatch(const eFirmwareInfo& ecu) {
    const wxString& last = m_parts.link.identity();
    return !last.empty() && m_search.line().identityOf(ecu) == last && !m_parts.host.isUserTyping() &&
           !m_parts.host.needsDefinitionSwitch(ecu.version);
}

Connection::Milliseconds Connection::getInStep() {
    m_parts.host.linkChanged();
    std::optional<CarriedProject> carried;
    const SyncResult result = synchronise(m_parts, carried);
    m_failures = result == SyncResult::failed ? m_failures + 1 : 0;
    if (result == SyncResult::refused || m_failures == maxFailures) {
        m_search.leaveAlone(localizedText(result == SyncResult::refused ? Text::ecuLeftAloneAfterRefusal
                                                                        : Text::ecuLeftAloneAfterFailures));
        m_failures = 0;
    }
    m_isWatching = m_waitsForEngine = result == SyncResult::waiting;
    if (m_isWatching) {
        showEngine(m_parts);
    } else if (result != SyncResult::connected) {
        closeLink();
        if (carried) {
            m_parts.host.setFirmwareVersion(carried->firmwareVersion());
            carried->putBack(m_parts.map);
        }
    }
    expectLiveFrames();
    m_parts.host.linkChanged();
    return m_parts.link.isEngineInSight() ? whileConnected : EcuSearch::afterFailure;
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
    const bool silent = ++m_ticksWithoutFrame > silentTicks && Clock::now() - m_lastFrame > longestSilence;
    return m_parts.link.isEngineInSight() && !worker.isGone() && !silent;
}

Connection::Milliseconds Connection::stayConnected() {
    takeLiveFrames();
    if (m_isWatching) {
        m_waitsForEngine = m_waitsForEngine && !isEngineStopped(m_parts.recorder.live());
        m_isWatching = m_waitsForEngine || isUserBusy();
        if (m_isWatching) return whileConnected;
        m_parts.link.disconnect();
        return getInStep();
    }
    if (m_parts.link.imagesInDoubt()) m_parts.link.verifyImages();
    m_parts.link.repeatInitMasks();
    return whileConnected;
}

Connection::Milliseconds Connection::endConnection() {
    // An ECU that was reset still answers: half of a value would meet the other half from its flash.
    m_parts.link.disconnect();
    closeLink();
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
    if (eILogProcessor* const processor = m_parts.recorder.processor()) processor->linkEnds();
    m_parts.recorder.endLiveLog();
    m_parts.link.detach();
}
