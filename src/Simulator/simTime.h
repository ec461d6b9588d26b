#pragma once

#include <chrono>

/// The simulated ECU's clock. Everything gets the time handed in, so that tests need not wait.
using SimTime = std::chrono::steady_clock::time_point;
using SimDuration = std::chrono::steady_clock::duration;
