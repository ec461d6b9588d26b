/*
 * Runs the engine, throttle and measuring side of the ECU from a set of definition files. install
 * has to succeed before the engine is used, because m_firmware is followed without a check. A live
 * frame then advances the models by 40 ms in two samples and moves the scope, an output test and
 * the logbook along, so these progress with frames and not with the clock.
 */
#include "Simulator/simulatedCar.h"

#include "Foundation/files/programPaths.h"
#include "Foundation/helpers/littleEndian.h"
#include "Simulator/ecuMemory.h"
#include "Simulator/scopeSignal.h"

#include <wx/filename.h>
#include <wx/log.h>

#include <algorithm>

namespace {

constexpr double framePeriod = 0.04;
constexpr int samplesPerFrame = 2;
constexpr int scopePulsesPerFrame = 4; ///< so a capture of 255 pulses takes less than 3 s

} // namespace

// Members are built in the order of their declaration, so the channels and models can refer to
// maps that already exist. built is a copy taken while settings still holds the defaults; later
// changes to the settings leave the simulated engine itself as it was.
SimulatedCar::Firmware::Firmware(std::unique_ptr<eMemoryMap> memoryMap,
                                 std::unique_ptr<eConfigTreeStructure> configTree,
                                 std::unique_ptr<eLogMap> liveMap, const SimulatorOptions& options)
    : settings(std::move(memoryMap)), tree(std::move(configTree)),
      built(std::make_unique<eMemoryMap>(*settings)), logMap(std::move(liveMap)),
      channels(*logMap, *settings), throttle(*settings),
      engine(*built, *settings, options.engine, options.seed, tree.get()) {}

wxString SimulatedCar::definitionFile(const char* folder, int firmwareVersion) const {
    return m_options.xmlFolder + "/" + folder + "/" + ProgramPaths::versionFile(firmwareVersion);
}

bool SimulatedCar::canRun(int firmwareVersion) const {
    return wxFileName::FileExists(definitionFile("project", firmwareVersion)) &&
           wxFileName::FileExists(definitionFile("log", firmwareVersion));
}

Result<void> SimulatedCar::install(int firmwareVersion) {
    // Everything is parsed into locals first, so a definition file that fails to load leaves the
    // firmware before it in place.
    auto settings = std::make_unique<eMemoryMap>(eMemoryMap::Use::scratch);
    if (const auto read = settings->parseXMLFile(definitionFile("project", firmwareVersion), firmwareVersion);
        !read)
        return read;
    auto tree = std::make_unique<eConfigTreeStructure>();
    if (const auto read = tree->parseXMLFile(definitionFile("project", firmwareVersion), *settings); !read)
        return read;
    auto logMap = std::make_unique<eLogMap>();
    if (const auto read = logMap->parseXMLFile(definitionFile("log", firmwareVersion)); !read) return read;

    settings->updateChecksums();
    m_firmware =
        std::make_unique<Firmware>(std::move(settings), std::move(tree), std::move(logMap), m_options);
    eMemoryMap& map = *m_firmware->settings;
    // The spans point into images that m_firmware owns, and these last until the next install
    // replaces it.
    m_memory.install(firmwareVersion, std::span(map.variablesImage).first(map.variableSize()),
                     std::span(map.tablesImage).first(map.tablesSize()));
    return {};
}

void SimulatedCar::startFirmware(int firmwareVersion) {
    if (const auto installed = install(firmwareVersion); !installed) wxLogError("%s", installed.error());
}

void SimulatedCar::reset() {
    m_firmware->engine.restart();
    m_scopeRuns = false;
    m_test = {};
}

std::vector<std::uint8_t> SimulatedCar::liveFrame(int stamp) {
    Firmware& firmware = *m_firmware;
    if (m_scopeRuns && firmware.engine.car.rpm > 0) {
        // At 0 no pulse has been counted yet, so the record is taken anew now that the engine
        // turns; the one from startScope may have been made while it stood.
        if (m_scopePulses == 0) recordScope();
        m_scopePulses = std::min(255, m_scopePulses + scopePulsesPerFrame);
    }
    Measurements now{firmware.engine, firmware.throttle};
    now.frameStamp = stamp;
    now.scopePulses = m_scopePulses;
    // Asked once per frame and not per sample, as the call also advances the test by 40 ms.
    now.testedOutputOn = isTestedOutputOn();
    now.testedOutput = m_test.output;
    now.firmwareVersion = m_memory.firmwareVersion();
    for (int sample = 0; sample < samplesPerFrame; ++sample) {
        firmware.engine.run(framePeriod / samplesPerFrame);
        firmware.throttle.update(firmware.engine.car.throttle, framePeriod / samplesPerFrame);
        firmware.channels.write(now, sample, samplesPerFrame);
    }
    keepLogbook();
    return firmware.channels.data();
}

/// The record's maxima stand in its first 16 bytes: RPM, IAT, CLT, seconds on full throttle, MAP, errors,
/// EGT, speed.
void SimulatedCar::keepLogbook() {
    const CarState& car = m_firmware->engine.car;
    const auto raise = [&](int offset, double value) {
        const auto old = readLittleEndian<std::int16_t>(m_memory.logbook, offset);
        writeLittleEndian(m_memory.logbook, offset, std::max(old, static_cast<std::int16_t>(value)));
    };
    raise(0, car.rpm);
    raise(2, car.iat);
    raise(4, car.clt);
    raise(8, car.map);
    raise(12, car.egt);
    raise(14, car.speed);
    if (car.throttle > 95) m_fullThrottle += framePeriod;
    if (m_fullThrottle < 1) return;
    // Keeps the rest beyond a full second; about 25 frames of 0.04 s make up one count.
    m_fullThrottle -= 1;
    raise(6, readLittleEndian<std::int16_t>(m_memory.logbook, 6) + 1);
}

void SimulatedCar::startScope() {
    recordScope();
    m_scopePulses = 0;
    m_scopeRuns = true;
}

void SimulatedCar::recordScope() {
    const EngineModel& engine = m_firmware->engine;
    // A width of at least 2 ms keeps the injector pulses in the record even while no fuel is
    // injected.
    m_capture =
        ::recordScope(Calibration(*m_firmware->settings), engine.car.rpm, engine.control.ignition.angle, 3,
                      std::max(engine.control.fuel.pulseWidth, 2.0));
}

void SimulatedCar::testOutput(const OutputTest& test) {
    m_test = test;
    m_testTime = 0;
}

bool SimulatedCar::isTestedOutputOn() {
    const int cycle = m_test.onMilliseconds + m_test.offMilliseconds;
    if (m_test.output == 0 || cycle <= 0 || m_testTime >= m_test.cycles * cycle) {
        m_test = {};
        return false;
    }
    // With 100 ms on, 100 ms off and 3 cycles, the frames at 0, 40 and 80 are on, those at 120 and
    // 160 off, and at 600, after 15 frames, the test is cleared.
    const bool on = m_testTime % cycle < m_test.onMilliseconds;
    m_testTime += static_cast<int>(1000 * framePeriod);
    return on;
}
