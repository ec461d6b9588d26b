/*
 * Turns the command line into either a folder of firmware files or a running simulated ECU. For a
 * run, the saved or default state is loaded, the pseudo terminal is opened and its name printed,
 * and control then stays in the simulator's loop until a signal sets the stop flag or the loop
 * fails. Failures go to standard error with exit code 2.
 */
#include "Foundation/helpers/textHelpers.h"
#include "Project/files/fileCiphers.h"
#include "Simulator/ecuModel.h"
#include "Simulator/firmwareFiles.h"
#include "Simulator/options.h"
#include "Simulator/pseudoTerminal.h"
#include "Simulator/simulatedCar.h"
#include "Simulator/simulator.h"

#include <wx/init.h>

#include <algorithm>
#include <csignal>
#include <cstdio>

namespace {

constexpr int bitsPerByte = 10; ///< with start and stop bit

volatile std::sig_atomic_t stop = 0;

int complain(const wxString& text) {
    std::fprintf(stderr, "qor-ecu-sim: %s\n", text.utf8_str().data());
    return 2;
}

/// Brings the ECU into the state that the last run has left, or a new one.
Result<void> prepare(EcuMemory& memory, SimulatedCar& car, const SimulatorOptions& options) {
    const auto saved = memory.readSaved();
    if (!saved) return Failure{saved.error()};
    // A saved version wins over --firmware, because the saved content belongs to that firmware.
    // Installing brings in the defaults, so the restore has to come second.
    if (const auto installed = car.install(*saved ? (*saved)->firmwareVersion : options.firmware); !installed)
        return installed;
    if (*saved)
        if (const auto restored = memory.restore(**saved); !restored) return restored;
    // After the restore, so that a password from the command line replaces a saved one.
    if (!options.password.empty()) {
        const auto page = memory.eepromPage(EcuMemory::passwordPage);
        const auto key = hexToKeyBytes(options.password);
        std::copy_n(key.data(), EcuMemory::keySize, page.begin());
        page[EcuMemory::keySize] = EcuMemory::passwordMarker;
    }
    return {};
}

} // namespace

int main(int argc, char** argv) {
    learnAllLetters();
    const wxInitializer toolkit;
    auto parsed = SimulatorOptions::parse(argc, argv);
    if (!parsed) {
        std::fprintf(stderr, "%s\n", SimulatorOptions::usage().utf8_str().data());
        return complain(parsed.error());
    }
    SimulatorOptions& options = *parsed;

    if (!options.firmwareFolder.empty()) {
        const auto written = writeFirmwareFiles(options.xmlFolder, options.firmwareFolder);
        return written ? 0 : complain(written.error());
    }

    EcuMemory memory(options.stateFile);
    SimulatedCar car(options, memory);
    if (const auto ready = prepare(memory, car, options); !ready) return complain(ready.error());

    const Edition edition = options.record.edition == 0 ? Edition::nerox : Edition::vetrano;
    const Edition other = edition == Edition::nerox ? Edition::vetrano : Edition::nerox;
    OutputLine line(options.faults, linkBaudRate(edition) / bitsPerByte, options.seed);
    EcuModel ecu({options.record, options.readOnly, options.bootloader, options.speed}, memory, car,
                 options.faults, line);

    PseudoTerminal terminal(options.link);
    if (const auto opened = terminal.open(); !opened) return complain(opened.error());
    std::printf("%s\n", terminal.portName().utf8_str().data());
    // Standard output into a pipe is buffered, and a program that waits for the port name would
    // otherwise not get it.
    std::fflush(stdout);

    // The handler touches nothing but the flag, since a signal can arrive in the middle of other
    // work.
    for (int signal : {SIGINT, SIGTERM, SIGHUP})
        std::signal(signal, [](int) { stop = 1; });
    const auto ended = Simulator(options.faults, car, ecu, line, terminal, linkBaudRate(other)).run(stop);
    return ended ? 0 : complain(ended.error());
}
