#pragma once

class ConnectionHost;
class eCommunication;
class eLogMap;
class eMemoryMap;

/// Nothing moves without a client. One that was killed, or closed with the cable pulled, may have left the
/// ECU at work; whoever connects it next ends that before he asks anything, and tells the user. Both
/// functions return false when the ECU did not confirm.

/// Ends the tests that work outputs. Only the output test shows in the live frames, so the bleeding of the
/// differential is stopped in any case, as its dialog does when it closes.
bool endAbandonedTests(eCommunication& link, const eLogMap& channels, ConnectionHost& host);

/// Lets go of a throttle that is being calibrated, by the images that were just read. A project that was
/// saved meanwhile drives none either.
bool endAbandonedCalibration(eCommunication& link, eMemoryMap& map, ConnectionHost& host);
