#pragma once

#include "Core/logs/frameRecorder.h"

class eCommunication;
class eConfigTreeStructure;
class eMemoryMap;
struct LiveData;

/// What a tool works on that moves real parts. It listens to the live frames for an engine that starts, and
/// for the end of the link. The tree tells where the user finds what is missing.
struct ActuatorParts {
    eCommunication& link;
    eMemoryMap& map;
    const eConfigTreeStructure& tree;
    LiveData& live;
    FrameRecorder& recorder;
};
