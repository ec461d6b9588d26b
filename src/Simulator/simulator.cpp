/*
 * A single loop does all the work: each round waits briefly for bytes, obeys the complete lines
 * from standard input, carries out a hang-up if one is due, and then lets the ECU catch up with
 * the clock. One time stamp is taken per round and handed on, so both later steps agree on what
 * time it is.
 */
#include "Simulator/simulator.h"

#include "Simulator/ecuModel.h"
#include "Simulator/faults.h"
#include "Simulator/outputLine.h"
#include "Simulator/pseudoTerminal.h"
#include "Simulator/simulatedCar.h"

#include <poll.h>
#include <unistd.h>

#include <cstdio>
#include <utility>

Result<void> Simulator::run(const volatile std::sig_atomic_t& stop) {
    while (!stop) {
        // A negative descriptor is one that poll leaves out.
        pollfd sources[] = {{m_terminal.isOpen() ? m_terminal.descriptor() : -1, POLLIN, 0},
                            {m_inputEnded ? -1 : STDIN_FILENO, POLLIN, 0}};
        // The limit of 1 ms keeps the ECU's time moving when nothing arrives. With both
        // descriptors at -1 the call is a plain pause, so the loop does not spin.
        poll(sources, std::size(sources), 1);
        if (sources[1].revents != 0) readInput();

        const SimTime now = std::chrono::steady_clock::now();
        // Input was read just before, so a hang-up ordered there takes effect before the ECU is
        // served again.
        if (const auto back = hangUp(now); !back) return back;
        if (m_terminal.isOpen()) serveClient(now);
    }
    return {};
}

void Simulator::serveClient(SimTime now) {
    const std::vector<std::uint8_t> received = m_terminal.read();
    // Bytes sent at the foreign speed have been read all the same, and are dropped here.
    if (!received.empty() && m_terminal.baudRate() != m_foreignBaudRate) m_ecu.receive(received, now);
    m_ecu.advance(now);
    // Each write may take only a part. What was taken is reported to the line before it is asked
    // again, until a write takes nothing.
    for (;;) {
        const std::size_t taken = m_terminal.write(m_line.ready(now));
        if (taken == 0) return;
        m_line.taken(taken, now);
    }
}

Result<void> Simulator::hangUp(SimTime now) {
    // The exchange clears the request, so one order hangs up once.
    if (std::exchange(m_faults.hangUp, false)) {
        m_terminal.close();
        m_line.cut();
        m_terminalBack = now + m_faults.unplugged;
    }
    if (m_terminal.isOpen() || now < m_terminalBack) return {};
    return m_terminal.open();
}

void Simulator::readInput() {
    char bytes[256];
    const ssize_t count = read(STDIN_FILENO, bytes, sizeof bytes);
    // End of input and a read error both stop the reading for good, while the simulator runs on.
    m_inputEnded = count <= 0;
    for (ssize_t i = 0; i < count; ++i) {
        // A line may come in pieces: "sta" stays in m_input until a later read brings "t" and the
        // line end.
        if (bytes[i] != '\n')
            m_input += bytes[i];
        else
            obey(wxString::FromUTF8(std::exchange(m_input, {})));
    }
}

void Simulator::obey(const wxString& line) {
    wxString text;
    if (line == "stat") {
        std::printf("%s\n", m_ecu.statistics().c_str());
    } else if (line == "memory") {
        std::printf("%s\n", m_ecu.memory().dump().utf8_str().data());
    } else if (line.StartsWith("engine ", &text)) {
        // It has no value yet, so it is used only once the text was recognised.
        EngineMode mode;
        const bool isKnown = readEngineMode(text, mode);
        if (isKnown) m_car.setEngineMode(mode);
        std::printf("%s\n", isKnown ? "ok" : "unknown mode");
    } else if (line.StartsWith("fault ", &text)) {
        const auto set = m_faults.set(text);
        std::printf("%s\n", set ? "ok" : set.error().utf8_str().data());
    } else {
        std::printf("unknown line\n");
    }
    // Through a pipe, standard output is buffered in blocks; without this the other side would
    // wait for its answer.
    std::fflush(stdout);
}
