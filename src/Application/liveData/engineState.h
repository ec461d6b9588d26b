#pragma once

struct LiveData;

/// Whether the engine stands, by the newest live frame. Whatever must not happen to a running engine is
/// refused as well when the definition lacks the channel that would tell.
bool isEngineStopped(LiveData& live);
