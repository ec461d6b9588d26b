#pragma once

#include <span>

class eFrameStore;
class eLogMapEntry;

/// Reads one channel from many frames: for everything that draws, computes or searches over a log.
///
/// `samples` is filled with the channel's values from frame `firstFrame` on, `channel.elementCount` of them
/// for each frame; its size is a multiple of that. They are exactly those of `valueIn`, at the speed at which
/// the memory delivers frames. The provisional frame counts as the last one. Frames that the store lacks,
/// before its start or behind its end, read as not a number.
///
///     std::vector<float> speeds(frameCount * rpm.elementCount);
///     readSamples(frames, rpm, firstFrame, speeds, false);
///
/// `convert` asks for the units that the user chose.
void readSamples(const eFrameStore& frames, const eLogMapEntry& channel, int firstFrame,
                 std::span<float> samples, bool convert);
