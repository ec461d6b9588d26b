#pragma once

#include "Application/scope/scopeRecord.h"
#include "Simulator/calibration.h"

/// What the ECU's scope records of an engine with a 60-2 wheel and four cylinders at this speed: teeth, a cam
/// tooth, and the pulses of coils and injectors where the settings want them.
eScopeCapture recordScope(const Calibration& settings, double rpm, double ignitionAngle, double dwell,
                          double pulseWidth);
