#pragma once

#include "Application/liveData/frameStore.h"

#include <vector>

/// Frames that can be told apart by the number in their first bytes.
inline std::vector<eLogFrame> numberedFrames(int count, int first = 0) {
    std::vector<eLogFrame> frames(count);
    for (int i = 0; i < count; ++i) {
        writeLittleEndian(frames[i].bytes, 0, first + i);
        frames[i].setTimeOfDay(first + i);
    }
    return frames;
}

inline std::vector<int> numbersIn(eFrameStore& store) {
    std::vector<int> numbers;
    for (int i = 0; i < store.storedFrameCount(); ++i)
        numbers.push_back(readLittleEndian<int>(store.getLogFrame(i).bytes, 0));
    return numbers;
}
