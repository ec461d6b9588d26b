#pragma once

#include "Core/actuators/actuatorParts.h"

/// One output, switched on and off so many times.
struct OutputPulses {
    int output = 0; ///< 0: none
    int cycles = 10;
    int onMilliseconds = 10;
    int offMilliseconds = 200;
};

/// The most that a test may ask for, and what it begins with: a relay is to be heard. Behind an injector lies
/// a cylinder that fills with fuel: together it opens for a second at most. A motor that pushes against its
/// stop gets short pulses first.
struct PulseLimits {
    int cycles = 2000;
    int onMilliseconds = 500;
    int firstOnMilliseconds = 200;
};
inline constexpr PulseLimits injectorLimits{50, 20, 10}, motorLimits{.firstOnMilliseconds = 10};

/// The ECU's own sequence that bleeds the oil circuit of the differential.
struct BleedCycles {
    int cycles = 5;
    double onSeconds = 1;
    double offSeconds = 2;
};

/// Lets the ECU work outputs while the engine stands. The stop command goes out when the engine starts, when
/// the link ends, and when the tester is destroyed.
class OutputTester : private eILogProcessor {
public:
    enum class Kind { pulses, bleed };

    OutputTester(const ActuatorParts& parts, Kind kind);
    ~OutputTester() override;

    // False when the ECU did not confirm the test. It may run all the same, and is stopped like any other.

    bool start(const OutputPulses& pulses);
    bool start(const BleedCycles& bleed);
    void stop();

private:
    void process(const eLogFrame& frame) override;
    void linkEnds() override;
    bool started(bool confirmed);

    ActuatorParts m_parts;
    Kind m_kind;
};
