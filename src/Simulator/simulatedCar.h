#pragma once

#include "Application/configTree/configTree.h"
#include "Simulator/ecuHardware.h"
#include "Simulator/engineModel.h"
#include "Simulator/liveChannels.h"
#include "Simulator/options.h"
#include "Simulator/throttleModel.h"

#include <memory>

class EcuMemory;

/// The car around the simulated ECU, with the firmware that the definition files describe.
class SimulatedCar : public EcuHardware {
public:
    SimulatedCar(const SimulatorOptions& options, EcuMemory& memory) : m_options(options), m_memory(memory) {}

    /// Reads a firmware's definition files and installs it in the ECU's memory, with its defaults.
    Result<void> install(int firmwareVersion);

    void setEngineMode(EngineMode mode) { m_firmware->engine.setMode(mode); }

    std::vector<std::uint8_t> liveFrame(int stamp) override;
    bool isEngineRunning() const override { return m_firmware->engine.isRunning(); }
    void killEngine() override { m_firmware->engine.kill(); }
    void reset() override;
    void startScope() override;
    const eScopeCapture& scopeCapture() const override { return m_capture; }
    void testOutput(const OutputTest& test) override;
    bool canRun(int firmwareVersion) const override;
    void startFirmware(int firmwareVersion) override;

private:
    /// Everything that follows from the definition files.
    struct Firmware {
        Firmware(std::unique_ptr<eMemoryMap> memoryMap, std::unique_ptr<eConfigTreeStructure> configTree,
                 std::unique_ptr<eLogMap> logMap, const SimulatorOptions& options);

        std::unique_ptr<eMemoryMap> settings; ///< its images are the ECU's RAM
        std::unique_ptr<eConfigTreeStructure> tree;
        std::unique_ptr<eMemoryMap> built; ///< the engine as it is, by the defaults
        std::unique_ptr<eLogMap> logMap;
        LiveChannels channels;
        ThrottleModel throttle;
        EngineModel engine;
    };

    wxString definitionFile(const char* folder, int firmwareVersion) const;
    void recordScope();
    bool isTestedOutputOn();
    void keepLogbook();

    const SimulatorOptions& m_options;
    EcuMemory& m_memory;
    std::unique_ptr<Firmware> m_firmware;
    eScopeCapture m_capture;
    int m_scopePulses = 0;
    bool m_scopeRuns = false;
    OutputTest m_test;
    int m_testTime = 0;        ///< ms since the test began
    double m_fullThrottle = 0; ///< seconds that the logbook has not counted yet
};
