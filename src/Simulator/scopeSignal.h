#pragma once

#include "Application/scope/scopeRecord.h"
#include "Simulator/calibration.h"

/// What the ECU's scope records at this speed of an engine that is as its settings say: the teeth of its
/// wheel, a tooth of each cam that it has, and the pulses of coils and injectors in the firing order.
///
/// Wheels with one gap have it; all others turn as evenly spaced teeth. An engine that stands gives no
/// sample.
eScopeCapture recordScope(const Calibration& settings, double rpm, double ignitionAngle, double dwell,
                          double pulseWidth);
