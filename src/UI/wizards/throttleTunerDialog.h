#pragma once

class wxWindow;

/// The dialog that starts and watches the calibration of an electronic throttle: see `ThrottleTuner`. A run
/// that fails tells why, and closes it.
void calibrateThrottle(wxWindow* parent);
