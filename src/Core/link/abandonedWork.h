#pragma once

#include "Application/memoryMap/runningEngine.h"

class ConnectionHost;
class eCommunication;
class eMemoryMap;

/// Nothing moves without a client. One that was killed, or closed with the cable pulled, may have left the
/// ECU at work; whoever connects it next ends that before he asks anything, and tells the user. This goes by
/// the definitions of the ECU's own firmware, whatever the program has loaded. False when the ECU did not
/// confirm.

/// Ends the tests that work outputs. Only the output test shows in the live frames, so the bleeding of the
/// differential is stopped in any case, as its dialog does when it closes.
bool endAbandonedTests(eCommunication& link, ConnectionHost& host);

/// Lets go of a throttle that is being calibrated. `ecu` holds the variables as they were just read, and they
/// follow.
bool endAbandonedCalibration(eCommunication& link, eMemoryMap& ecu, ConnectionHost& host);

/// What the engine does, by the next live frame, also while the connection is being made. An ECU that sends
/// none runs no engine, unless it is connected: then the frame is late, and the engine may do anything.
EngineState engineOfEcu(eCommunication& link);
