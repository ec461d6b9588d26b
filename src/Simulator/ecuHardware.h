#pragma once

#include "Application/scope/scopeRecord.h"

#include <cstdint>
#include <vector>

/// What the firmware of the simulated ECU measures and drives: engine, car and outputs.
class EcuHardware {
public:
    virtual ~EcuHardware() = default;

    /// The channel data of the live frame after another 40 ms. `stamp` counts these periods.
    virtual std::vector<std::uint8_t> liveFrame(int stamp) = 0;

    virtual bool isEngineRunning() const = 0;
    virtual void killEngine() = 0;
    /// The ECU starts anew.
    virtual void reset() = 0;

    virtual void startScope() = 0;
    virtual const eScopeCapture& scopeCapture() const = 0;

    struct OutputTest {
        int output = 0; ///< 0 stops a test
        int cycles = 0;
        int onMilliseconds = 0;
        int offMilliseconds = 0;
    };
    virtual void testOutput(const OutputTest& test) = 0;

    /// The definition files of this firmware (version × 1000) are there.
    virtual bool canRun(int firmwareVersion) const = 0;
    /// Runs it from now on, with the defaults of its definition. When that fails the ECU stays without
    /// firmware.
    virtual void startFirmware(int firmwareVersion) = 0;
};
