#pragma once

#include "Application/memoryMap/runningEngine.h"

class eLogMap;
struct LiveData;
struct eLogFrame;

/// Whether the engine stands, by this live frame. Whatever must not happen to a running engine is
/// refused as well when the definition lacks the channel that would tell.
bool isEngineStopped(const eLogMap& channels, const eLogFrame& frame);
/// By the newest live frame, which is only recent while the connection is not paused.
bool isEngineStopped(const LiveData& live);

/// Whether it does more than idle. Cars idle at other speeds, so the ECU's target tells.
bool isEngineLoaded(const eLogMap& channels, const eLogFrame& frame);
bool isEngineLoaded(const LiveData& live);

/// Both in one. Before the first live frame it may do anything.
EngineState engineState(const eLogMap& channels, const eLogFrame& frame);
EngineState engineState(const LiveData& live);
