#pragma once

#include "Core/actuators/actuatorParts.h"

#include <functional>

/// The program's link, map and live data.
ActuatorParts actuatorParts();

/// While one lives, a signal that ends the program (a shutdown, a closed terminal) first lets `stop` bring
/// the moving parts to rest.
class StopBeforeSignals {
public:
    explicit StopBeforeSignals(std::function<void()> stop);
    ~StopBeforeSignals();

private:
    static void onSignal(int signal);

    std::function<void()> m_stop;
    ProgramObject<StopBeforeSignals> m_installed{*this};
};
