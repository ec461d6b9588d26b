#pragma once

#include "Core/converter/serialConverter.h"
#include "Core/link/firmwareInfo.h"

#include <wx/string.h>

#include <chrono>
#include <memory>
#include <optional>
#include <set>
#include <vector>

class EcuLine;

/// Finds out on which of the wanted ports an ECU is, one port after the other.
///
/// A port gets no byte but the question for the firmware record until it has answered it. An ECU without
/// power is silent, one that is being switched on answers in the end. Whoever answers every question in
/// another language is none, and is not asked again until it was unplugged. Where an ECU has answered before,
/// it is interference, and the port is asked for ever.
class EcuSearch {
public:
    using Milliseconds = std::chrono::milliseconds;
    static constexpr Milliseconds afterFailure{1000}; ///< a port that failed gets so much time

    /// `wantedPorts`: see Core/converter/converterList.h.
    explicit EcuSearch(const wxString& wantedPorts);
    ~EcuSearch();

    /// Does what is due, and returns how long to wait until the next step.
    Milliseconds step();

    /// The record of the ECU that was found. Its port stays open until the line is taken or the ECU has gone.
    const std::optional<eFirmwareInfo>& found() const { return m_found; }
    EcuLine& line() { return *m_line; }
    std::unique_ptr<EcuLine> takeLine();
    /// Leaves the port that was taken last alone until it was unplugged. So long `why` is its problem.
    void leaveAlone(const wxString& why);
    /// A port is open, and has not answered yet or waits to be taken.
    bool isAsking() const { return m_line != nullptr; }

    /// What is wrong with the last port, in words for the user; mostly empty.
    wxString portProblem() const;

private:
    struct LeftPort {
        eConverterInfo port;
        wxString why;
    };

    Milliseconds openNextPort();
    Milliseconds askForRecord();
    void reportPort(const wxString& problem);

    wxString m_wantedPorts;
    std::vector<LeftPort> m_leftAlone;
    std::set<wxString> m_ecuPorts; ///< where one has answered
    eConverterInfo m_port;         ///< opened last; the search goes on behind it
    wxString m_portProblem;
    std::set<wxString> m_reportedProblems; ///< each stands once in the log

    std::unique_ptr<EcuLine> m_line; ///< of the port that is being asked
    std::optional<eFirmwareInfo> m_found;
    int m_questions = 0;
    int m_strangeAnswers = 0; ///< something came, but never a frame
    std::chrono::steady_clock::time_point m_lastQuestion;
};
