#pragma once

#include "Core/logs/frameRecorder.h"

class eCommunication;
class eMemoryMap;
struct LiveData;

/// What a tool works on that moves real parts. It listens to the live frames for an engine that starts, and
/// for the end of the link.
struct ActuatorParts {
    eCommunication& link;
    eMemoryMap& map;
    LiveData& live;
    FrameRecorder& recorder;
};
