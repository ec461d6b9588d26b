/*
 * Goes round the wanted ports, opens one at a time and asks it for the firmware record until a
 * valid one comes. Each step does one piece of this and returns the pause before the next, so
 * nothing here sleeps. An open line means that a port is being asked or waits to be taken, and a
 * found record belongs to that line: both go together when the line is taken.
 */
#include "Core/link/ecuSearch.h"

#include "Core/converter/converterList.h"
#include "Core/link/commThread.h"
#include "Core/link/ecuLine.h"
#include "Foundation/helpers/runMode.h"

#include <wx/log.h>

#include <algorithm>

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

namespace {

constexpr auto whileAsking = 100ms;
constexpr auto whileNothingIsThere = 500ms;

constexpr auto answerTime = 500ms;
constexpr int questionsAtOwnSpeed = 3;
constexpr int questionsInAll = 5;

Edition otherEdition() {
    return isVetrano() ? Edition::nerox : Edition::vetrano;
}

/// A converter inside an ECU is known by its serial number, any other port only while it stays plugged in.
wxString identityOf(const eConverterInfo& port) {
    return port.serial.empty() ? port.path + " " + std::to_string(port.pluggedAt) : port.serial;
}

} // namespace

EcuSearch::EcuSearch(const wxString& wantedPorts) : m_wantedPorts(wantedPorts) {}

EcuSearch::~EcuSearch() = default;

EcuSearch::Milliseconds EcuSearch::step() {
    if (!m_line) return openNextPort();
    if (m_line->worker().isGone()) {
        // The line that is handed back is dropped at once, which destroys it and its port. The
        // next step then opens another one.
        takeLine();
        return afterFailure;
    }
    return m_found ? 0ms : askForRecord();
}

std::unique_ptr<EcuLine> EcuSearch::takeLine() {
    m_found.reset();
    return std::move(m_line);
}

EcuSearch::Milliseconds EcuSearch::openNextPort() {
    std::vector<eConverterInfo> ports = findConverters(m_wantedPorts);
    // A port that is missing from the list once is forgotten here, so it is tried anew when it
    // comes back.
    std::erase_if(m_leftAlone,
                  [&ports](const LeftPort& left) { return !std::ranges::count(ports, left.port); });
    for (const LeftPort& left : m_leftAlone)
        std::erase(ports, left.port);
    if (ports.empty()) return whileNothingIsThere;

    // With ports A, B and C and B opened last, C is next and then A. When the last one has
    // vanished, the round begins at the front.
    auto next = std::ranges::find(ports, m_port.path, &eConverterInfo::path);
    if (next == ports.end() || ++next == ports.end()) next = ports.begin();
    // Noted before opening, so that a port that cannot be opened does not hold up those behind it.
    m_port = *next;

    auto port = std::make_unique<eSerialConverter>();
    if (!port->open(*next, linkBaudRate(runMode().edition))) {
        reportPort(port->lastError());
        return afterFailure;
    }
    m_portProblem.clear();
    m_line = std::make_unique<EcuLine>(std::move(port));
    m_questions = m_strangeAnswers = 0;
    return askForRecord();
}

EcuSearch::Milliseconds EcuSearch::askForRecord() {
    if (m_questions > 0) {
        m_found = eFirmwareInfo::decode(m_line->lookForReply("gfv").payload);
        if (m_found) {
            m_ecuPorts.insert(identityOf(m_port));
            return 0ms;
        }
        if (Clock::now() - m_lastQuestion < answerTime) return whileAsking;
        const auto heard = m_line->worker().counters();
        if (heard.anyBytes && heard.goodFrames == 0) ++m_strangeAnswers;
    }
    if (m_questions == questionsInAll) {
        // All five questions must have met bytes without a good frame. A single silent one is
        // enough to have the port asked again in a later round.
        if (m_strangeAnswers == questionsInAll && !m_ecuPorts.contains(identityOf(m_port)))
            leaveAlone(m_port.path + ": what answers there is no ECU. Unplug it to have it tried again.");
        m_line.reset();
        return afterFailure;
    }
    // Three questions go out at the speed of the running edition and the last two at that of the
    // other, so an ECU of either edition can answer.
    if (m_questions == questionsAtOwnSpeed) m_line->port().setBaudRate(linkBaudRate(otherEdition()));
    m_line->ask("gfv");
    ++m_questions;
    m_lastQuestion = Clock::now();
    return whileAsking;
}

void EcuSearch::leaveAlone(const wxString& why) {
    m_leftAlone.push_back({m_port, why});
    wxLogStatus("%s", why);
}

wxString EcuSearch::portProblem() const {
    return m_portProblem.empty() && !m_leftAlone.empty() ? m_leftAlone.front().why : m_portProblem;
}

void EcuSearch::reportPort(const wxString& problem) {
    m_portProblem = problem;
    if (m_reportedProblems.insert(problem).second) wxLogStatus("%s", problem);
}
