#pragma once

class QorFrame;

/// The commands for the connected ECU itself. Each tells the user what came of it.

/// Sets, changes or removes the device password. The ECU's maps become permanent with it.
void changeDevicePassword(QorFrame& frame);

/// Sets the clock of the data logger at the ECU's serial port.
void setLoggerTime(QorFrame& frame);

/// Calibrates the circuit of the wideband lambda sensor.
void calibrateWbo(QorFrame& frame);

void killEngine(QorFrame& frame);
void resetEcu(QorFrame& frame);
