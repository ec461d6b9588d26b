#pragma once

#include "Foundation/helpers/result.h"
#include "Simulator/simTime.h"

#include <wx/string.h>

#include <csignal>
#include <string>

class EcuModel;
class OutputLine;
class PseudoTerminal;
class SimulatedCar;
struct Faults;

/// Joins the ECU to its port and to standard input, and lets time pass.
class Simulator {
public:
    /// An ECU hears nothing but noise from a client that talks at the other edition's speed.
    Simulator(Faults& faults, SimulatedCar& car, EcuModel& ecu, OutputLine& line, PseudoTerminal& terminal,
              int foreignBaudRate)
        : m_faults(faults), m_car(car), m_ecu(ecu), m_line(line), m_terminal(terminal),
          m_foreignBaudRate(foreignBaudRate) {}

    /// Runs until the flag is set. Fails when the port cannot be opened again after a hang-up.
    Result<void> run(const volatile std::sig_atomic_t& stop);

private:
    void serveClient(SimTime now);
    void readInput();
    void obey(const wxString& line);
    Result<void> hangUp(SimTime now);

    Faults& m_faults;
    SimulatedCar& m_car;
    EcuModel& m_ecu;
    OutputLine& m_line;
    PseudoTerminal& m_terminal;
    int m_foreignBaudRate;
    SimTime m_terminalBack; ///< when a port that hung up returns
    std::string m_input;    ///< the line that is coming in
    bool m_inputEnded = false;
};
