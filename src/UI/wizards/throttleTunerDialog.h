#pragma once

class wxWindow;

/// The dialog that starts and watches the calibration of an electronic throttle: see `ThrottleTuner`. A run
/// that fails tells why, and closes it.
void calibrateThrottle(wxWindow* parent);

/// For an ECU that has just been connected. A client that crashed, or was closed with the cable pulled, may
/// have left it in the middle of a run: the motor is let go, and the user hears of the half-learnt values.
void endAbandonedThrottleCalibration(wxWindow* parent);
